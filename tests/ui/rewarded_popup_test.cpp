#include <gmock/gmock.h>

#include "core/config_controller.h"
#include "platform/native/native_setup.h"
#include "platform/platform_types.h"
#include "tests/support/windows_test.h"
#include "ui/views/rewarded/rewarded_popup.h"

namespace ui {
namespace {

using platform::RewardedManager;
using platform::RewardedState;

struct Ads final : platform::AdsManager {
  void OnInitialized() override {
    AdsManager::OnInitialized();
    SetRewardedEnable(true);
  }
};

struct NoConfiguration final : core::IConfigController {
  bool IsConfigLoaded() const override { return true; }
  std::string GetParamDictionaryJson() const override { return {}; }
  const core::Json* FindValue(std::string_view) const override { return nullptr; }
  void ReportUnreadable(std::string_view) const override {}
};

class RewardedPopupTest : public test::WindowsUiTest {
 protected:
  RewardedPopupTest() {
    platform::RegisterPlatformTypes(_engine.GetTypes());
    _native.Script().Ads.RewardedSeconds = 0.1f;
    _services.Initialize();
    _services.BindExisting(_rewarded);
    RunFrames(1);
  }
  void Ask(std::string_view key) {
    _rewarded.GetReward(key, [this](const platform::RewardReport& report) {
      if (report.State == RewardedState::CompletedAd) _granted = report.IsFreeAfter ? "free" : "for a video";
      _isOver = _isOver || report.State == RewardedState::FinallyDone;
    });
    RunSeconds(0.5f);
  }
  engine::Node& Find(std::string_view name) { return *_windows.GetTop()->GetView()->FindDeep(name); }
  const std::string& LabelOf(std::string_view slot) {
    return Find(slot).FindDeep("label")->Get<engine::Text>()->GetText();
  }

  core::ContextBase& _services = _texts.project.Services();
  platform::NativeStandIn& _native = platform::BindNativeStandIn(_services, _engine);
  platform::AdsManager& _ads = _services.Bind<platform::AdsManager>(std::make_unique<Ads>());
  RewardedUiAdapter _adapter{[this] { return &_windows; }};
  NoConfiguration _configuration;
  RewardedManager _rewarded{
      _ads, _configuration, _adapter,
      engine::LoadRecord<platform::RewardedManagerSettings>(_engine, "config/rewarded")};
  std::string _granted;
  bool _isOver = false;
};

TEST_F(RewardedPopupTest, GrantsAWatchedVideo) {
  Ask("rewarded_gameover");
  Shoot("rewarded");
  EXPECT_EQ(Find("text").Get<engine::Text>()->GetText(),
            "You have made 3 mistakes. Watch a short video and play on from here.");
  _windows.BackClick();
  EXPECT_TRUE(_windows.IsOpened<RewardedPopupVc>());
  Tap(*Find("adSlot").FindDeep("button"));
  RunSeconds(1);
  EXPECT_EQ(_granted, "for a video");
  EXPECT_TRUE(_isOver);
  EXPECT_FALSE(_windows.IsOpened<RewardedPopupVc>());
}

TEST_F(RewardedPopupTest, GrantsItFreeAfterWaitingInVain) {
  _native.Script().Ads.Rewarded = false;
  Ask("rewarded_gameover");
  // An offer first; it waits when it is accepted, and then once more for each tap.
  for (const int tries : {1, 2, 3}) {
    EXPECT_EQ(_granted, "");
    Tap(*Find("adSlot").FindDeep("button"));
    EXPECT_EQ(Find("seconds").Get<engine::Text>()->GetText(), "7") << tries;
    RunSeconds(3);
    EXPECT_EQ(Find("seconds").Get<engine::Text>()->GetText(), "4") << tries;
    if (tries == 1) Shoot("rewarded-waiting");
    RunSeconds(4.1f);
  }
  EXPECT_EQ(_granted, "free");
  RunSeconds(0.5f);
  EXPECT_TRUE(_isOver);
}

TEST_F(RewardedPopupTest, WaitsForTheConnection) {
  _engine.GetDevice().reachability = engine::Reachability::None;
  Ask("rewarded_gameover");
  Shoot("rewarded-offline");
  auto& button = *Find("adSlot").GetInChildren<VardButton>();
  EXPECT_FALSE(button.IsInteractable());
  _engine.GetDevice().reachability = engine::Reachability::Carrier;
  RunSeconds(1.1f);
  EXPECT_TRUE(button.IsInteractable());
}

TEST_F(RewardedPopupTest, MeasuresItself) {
  engine::Node& page = Make(R"(<node size="400 800"><node name="card">
      <RewardedUiConfigurator root="#root" content="#card" title="#title">
        <slot value="#special"/><slot value="#ad"/><slot value="#cancel"/></RewardedUiConfigurator>
      <node name="title"/><node name="content"/><node name="special"/><node name="ad"/><node name="cancel"/>
    </node><node name="root" anchors="fill"/></node>)");
  engine::Node& card = *page.Find("card");
  auto& configurator = *card.Get<RewardedUiConfigurator>();
  for (const auto& [screen, width] : {std::pair{400.0f, 327.0f}, {320.0f, 288.0f}}) {
    page.SetSize({screen, 800});
    configurator.ConfigureWidth();
    EXPECT_EQ(card.Size().x, width);
  }
  const auto insetOf = [&](const char* name) { return -card.Find(name)->UpperRightOffset().y; };
  configurator.ConfigureHeight(*card.Find("content"), 134, false, 20);
  EXPECT_EQ(card.Size().y, 320);
  EXPECT_EQ(insetOf("ad"), 194);
  EXPECT_EQ(insetOf("cancel"), 254);
  configurator.ConfigureHeight(*card.Find("content"), 134, true, 56);
  EXPECT_EQ(card.Size().y, 408);
  EXPECT_EQ(insetOf("special"), 222);
}

}  // namespace
}  // namespace ui
