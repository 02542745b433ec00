#include <gmock/gmock.h>

#include "engine/content/assets.h"
#include "platform/native/native_setup.h"
#include "platform/platform_types.h"
#include "tests/support/plain_ads.h"
#include "tests/support/test_config.h"
#include "tests/support/windows_test.h"
#include "ui/views/rewarded/rewarded_popup.h"

namespace ui {
namespace {

using platform::RewardedManager;
using platform::RewardedState;

class RewardedPopupTest : public test::WindowsUiTest {
 protected:
  explicit RewardedPopupTest(const test::Player& player = {})
      : WindowsUiTest(player.screen, player.isLandscape) {
    _themes.SetTheme(player.theme);
    _texts.localization.SetLanguage(player.language);
    platform::RegisterPlatformTypes(_engine.GetTypes());
    _native.Script().Ads.RewardedSeconds = 0.1f;
    _services.Initialize();
    _services.BindExisting(_rewarded);
    RunFrames(1);
  }
  // Adds rewards with options that the game's own rewards don't use.
  void UseOtherItems() {
    _engine.GetAssets().AddText("layouts/special", R"(<use layout="layouts/controls/quiet_button">
      <RewardedSpecialButtonSample button="#button" text="#label"/></use>)");
    const std::string offer = R"(showPopup="true" title="rewarded_hint_title" ok="rewarded_hint_ok"
      cancel="common_cancel" isGraphic="true" sprite="illustrations/tip-hint")";
    _engine.GetAssets().AddText("config/rewarded", R"(<RewardedManagerSettings>
      <item key="at_once" freeAfter="3"/> <item key="never_free"/>
      <item key="picture" )" + offer + R"(/>
      <item key="special" withCounter="true" countRewards="3" specialButton="layouts/special"
            specialCountReward="5" specialPrice="20" )" +
                                                       offer + "/></RewardedManagerSettings>");
    _rewarded.SetSettings(engine::LoadRecord<platform::RewardedManagerSettings>(_engine, "config/rewarded"));
  }
  void Ask(std::string_view key) {
    _granted.clear();
    _isOver = false;
    _rewarded.GetReward(key, [this](const platform::RewardReport& report) {
      if (report.State == RewardedState::CompletedAd) _granted = report.IsFreeAfter ? "free" : "for a video";
      _count += report.Count;
      _isOver = _isOver || report.State == RewardedState::FinallyDone;
    });
    RunSeconds(0.5f);
  }
  engine::Node& Find(std::string_view name) { return *_windows.GetTop()->GetView()->FindDeep(name); }
  const std::string& LabelOf(std::string_view slot) {
    return Find(slot).FindDeep("label")->Get<engine::Text>()->GetText();
  }
  VardButton& ButtonOf(std::string_view slot) { return *Find(slot).GetInChildren<VardButton>(); }
  void CloseTheVideo() {
    _root.FindDeep("advertisement")->FindDeep("close")->Get<engine::Button>()->Click();
    RunSeconds(0.5f);
  }
  std::vector<std::string> TakeEventNames() {
    std::vector<std::string> names;
    for (const platform::NativeCall& call : _native.TakeCalls())
      if (call.method == "Analytics.AnalyticsSendEvent")
        names.push_back(std::get<std::string>(call.arguments[0]));
    return names;
  }

  core::ContextBase& _services = _texts.project.Services();
  platform::SimulatedDevice& _native = platform::BindSimulatedDevice(_services, _engine);
  platform::AdsManager& _ads = _services.Bind<platform::AdsManager>(std::make_unique<test::PlainAds>());
  RewardedUiAdapter _adapter{[this] { return &_windows; }};
  test::TestConfig _configuration;
  RewardedManager _rewarded{
      _ads, _configuration, _adapter,
      engine::LoadRecord<platform::RewardedManagerSettings>(_engine, "config/rewarded")};
  std::string _granted;
  int _count = 0;
  bool _isOver = false;
};

TEST_F(RewardedPopupTest, GrantsAWatchedVideo) {
  Ask("rewarded_gameover");
  EXPECT_EQ(Find("text").Get<engine::Text>()->GetText(),
            "You’ve made 3 mistakes. Watch a short video to keep playing.");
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
  // The first tap accepts the offer. After each of the three taps, the popup waits seven seconds for a video.
  for (const int tries : {1, 2, 3}) {
    EXPECT_EQ(_granted, "");
    Tap(*Find("adSlot").FindDeep("button"));
    EXPECT_EQ(Find("seconds").Get<engine::Text>()->GetText(), "7") << tries;
    RunSeconds(3);
    EXPECT_EQ(Find("seconds").Get<engine::Text>()->GetText(), "4") << tries;
    RunSeconds(4.1f);
  }
  EXPECT_EQ(_granted, "free");
  RunSeconds(0.5f);
  EXPECT_TRUE(_isOver);
}

TEST_F(RewardedPopupTest, WaitsForTheConnection) {
  _engine.GetDevice().reachability = engine::Reachability::None;
  Ask("rewarded_gameover");
  const VardButton& button = ButtonOf("adSlot");
  EXPECT_FALSE(button.IsInteractable());
  _engine.GetDevice().reachability = engine::Reachability::Carrier;
  RunSeconds(1.1f);
  EXPECT_TRUE(button.IsInteractable());
}

TEST_F(RewardedPopupTest, CanBeLeftWhenTheVideoNeverComes) {
  _native.Script().Delays["EARewardedStateChanged"] = -1;
  Ask("rewarded_gameover");
  Tap(ButtonOf("adSlot").node());
  RunSeconds(5);
  Tap(ButtonOf("cancelSlot").node());
  RunSeconds(0.5f);
  EXPECT_TRUE(_isOver);
}

TEST_F(RewardedPopupTest, CountsAVideoThatComesLateWhenItHasBeenAskedForAgain) {
  _native.Script().Delays["EARewardedStateChanged"] = 7;
  Ask("rewarded_gameover");
  Tap(ButtonOf("adSlot").node());
  RunSeconds(5);
  Tap(ButtonOf("cancelSlot").node());
  RunSeconds(0.5f);
  Ask("rewarded_gameover");
  EXPECT_EQ(_granted, "");
  RunSeconds(2);
  EXPECT_EQ(_granted, "for a video");
  EXPECT_TRUE(_isOver);
  EXPECT_FALSE(_windows.IsOpened<RewardedPopupVc>());
}

TEST_F(RewardedPopupTest, TakenDownItMakesNoChoice) {
  Ask("rewarded_gameover");
  _windows.CloseAll();
  RunSeconds(0.5f);
  EXPECT_FALSE(_isOver);
}

TEST_F(RewardedPopupTest, CountsTheMissingVideoAsTheFirstTry) {
  UseOtherItems();
  _native.Script().Ads.Rewarded = false;
  for (const bool isFree : {true, false}) {
    Ask(isFree ? "at_once" : "never_free");
    EXPECT_EQ(LabelOf("adSlot"), "Loading…");
    EXPECT_FALSE(ButtonOf("adSlot").IsInteractable());
    RunSeconds(7);
    EXPECT_EQ(LabelOf("adSlot"), "Try again");
    Tap(ButtonOf("adSlot").node());
    RunSeconds(7.6f);
    EXPECT_EQ(_granted, isFree ? "free" : "");
    EXPECT_EQ(_isOver, isFree);
  }
  EXPECT_TRUE(ButtonOf("adSlot").IsInteractable());
}

TEST_F(RewardedPopupTest, PlaysAVideoThatComesWhileItWaits) {
  UseOtherItems();
  _native.Script().Ads.Rewarded = false;
  Ask("never_free");
  RunSeconds(2);
  _native.Script().Ads.Rewarded = true;
  RunSeconds(1.5f);
  EXPECT_EQ(_granted, "for a video");
  EXPECT_TRUE(_isOver);
}

TEST_F(RewardedPopupTest, StaysAfterAVideoClosedEarlyOnlyAsAnOffer) {
  UseOtherItems();
  _native.Script().Ads = {.Rewarded = false, .RewardedSeconds = 30};
  Ask("never_free");
  _native.Script().Ads.Rewarded = true;
  RunSeconds(1);
  CloseTheVideo();
  EXPECT_TRUE(_isOver);

  Ask("picture");
  Tap(ButtonOf("adSlot").node());
  RunFrames(2);
  EXPECT_FALSE(ButtonOf("adSlot").IsInteractable() || ButtonOf("cancelSlot").IsInteractable());
  CloseTheVideo();
  EXPECT_TRUE(ButtonOf("adSlot").IsInteractable());
  EXPECT_FALSE(_isOver);
  Tap(ButtonOf("cancelSlot").node());
  RunSeconds(0.5f);
  EXPECT_TRUE(_isOver);
  EXPECT_EQ(_count, 0);
}

TEST_F(RewardedPopupTest, StartsByItselfWhenTheConnectionIsBackWhereThatIsSet) {
  UseOtherItems();
  _configuration.SetOnlyValue("immediate_cash_attempt", 1);
  _engine.GetDevice().reachability = engine::Reachability::None;
  _native.Script().Ads.Rewarded = false;
  Ask("never_free");
  _engine.GetDevice().reachability = engine::Reachability::Carrier;
  _native.Script().Ads.Rewarded = true;
  RunSeconds(2);
  EXPECT_EQ(_granted, "for a video");
  EXPECT_THAT(TakeEventNames(), testing::ElementsAre("rewarded_popup_open", "rewarded_popup_status"));
}

TEST_F(RewardedPopupTest, GrantsItsOwnCountByTheSpecialButton) {
  UseOtherItems();
  Ask("special");
  EXPECT_EQ(LabelOf("specialSlot"), "Price: 20 for 5");
  EXPECT_EQ(LabelOf("badge"), "+3");
  Tap(ButtonOf("specialSlot").node());
  RunSeconds(0.5f);
  EXPECT_EQ(_count, 5);
  EXPECT_TRUE(_isOver);
}

TEST_F(RewardedPopupTest, ClosesWithoutAWordWhenAborted) {
  UseOtherItems();
  _native.Script().Ads.Rewarded = false;
  Ask("at_once");
  _rewarded.Abort();
  RunSeconds(20);
  EXPECT_FALSE(_windows.IsOpened<RewardedPopupVc>());
  EXPECT_FALSE(_isOver);
  EXPECT_EQ(_count, 0);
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

class RewardedPopupLookTest : public RewardedPopupTest, public testing::WithParamInterface<test::Player> {
 protected:
  RewardedPopupLookTest() : RewardedPopupTest(GetParam()) {}

  void ExpectAllInItsPlace(const std::string& state) {
    SCOPED_TRACE(state);
    SaveScreenshot("rewarded-" + GetParam().name + "-" + state);
    const auto bottomOf = [](const engine::Node& node) { return node.WorldCorners()[0].y; };
    const auto topOf = [](const engine::Node& node) { return node.WorldCorners()[2].y; };
    EXPECT_LT(topOf(Find("card")), engine::ViewHeight / 2);
    EXPECT_GT(bottomOf(Find("cancelSlot")), bottomOf(Find("card")));
    const engine::Node* words = Find("card").Find("content/text");
    if (!words) return;
    const float height = words->Get<engine::Text>()->PreferredHeight();
    EXPECT_GT(words->WorldTransform().Apply({0, words->LocalRect().Max().y - height}).y,
              topOf(Find("adSlot")));
  }
  void Abort() {
    _rewarded.Abort();
    RunSeconds(0.5f);
  }
};

INSTANTIATE_TEST_SUITE_P(, RewardedPopupLookTest, testing::ValuesIn(test::Players),
                         testing::PrintToStringParamName());

TEST_P(RewardedPopupLookTest, HoldsItsContentInEveryState) {
  _native.Script().Ads.Rewarded = false;
  Ask("rewarded_gameover");
  ExpectAllInItsPlace("offer");
  Tap(ButtonOf("adSlot").node());
  RunSeconds(1.3f);
  ExpectAllInItsPlace("loading");
  Abort();
  _engine.GetDevice().reachability = engine::Reachability::None;
  Ask("rewarded_hint");
  ExpectAllInItsPlace("offline");
  Abort();
  _engine.GetDevice().reachability = engine::Reachability::Carrier;
  UseOtherItems();
  Ask("at_once");
  ExpectAllInItsPlace("no-video");
  RunSeconds(7);
  ExpectAllInItsPlace("try-again");
  for (const char* key : {"picture", "special"}) {
    Abort();
    Ask(key);
    ExpectAllInItsPlace(key);
  }
}

}  // namespace
}  // namespace ui
