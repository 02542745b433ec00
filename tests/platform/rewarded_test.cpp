/*
 * Requests rewards from RewardedManager with simulated ads and checks the reported states and the
 * analytics. The fixture is both the caller and the user interface: RequestReward collects the
 * reports in _reports, and the manager calls OpenPopup when it needs a popup. The request then
 * waits until the test calls ShowReward, ShowBySpecial or CloseAction. Videos progress with
 * RunFrames, while the popup reacts at once.
 */
#include "engine/controls/button.h"
#include "engine/scene/layout.h"
#include "platform/ads/rewarded_manager.h"
#include "tests/support/plain_ads.h"
#include "tests/support/platform_test.h"
#include "tests/support/test_config.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class RewardedTest : public test::PlatformTest, public IRewardedUiAdapter {
 protected:
  // With 0 seconds, a video doesn't have to run for a while before it counts as watched. The three
  // items share one placement, so analytics name "rewarded_hint" for each of them. The events of
  // the set-up are discarded at the end, so that tests see only their own.
  RewardedTest() {
    _native.Script().Ads.RewardedSeconds = 0;
    RewardedItem hint;
    hint.Key = hint.Placement = "rewarded_hint";
    hint.CountRewards = 2;
    RewardedItem offered = hint;
    offered.Key = "offered";
    offered.ShowPopup = true;
    offered.SpecialCountReward = 5;
    RewardedItem free = hint;
    free.Key = "free";
    free.FreeAfter = 1;
    _rewarded.SetSettings({7, {hint, offered, free}});
    RunFrames(1);
    test::TakeEvents();
  }
  void RequestReward(std::string_view key) {
    _reports.clear();
    _rewarded.GetReward(key, [this](const RewardReport& report) {
      // The number of the state is the index, so the order must match the enum, and at() throws
      // for a state beyond the list. A full entry reads, for example, "CompletedAd 2 free".
      static constexpr std::array Names{"SceneLoaded",   "PopupShown",  "ShownAd",
                                        "CompletedAd",   "ClosedAd",    "ClosedPopup",
                                        "SceneUnloaded", "FinallyDone", "Error"};
      _reports.push_back(Names.at(static_cast<std::size_t>(report.State)));
      if (report.Count > 0) _reports.back() += " " + std::to_string(report.Count);
      if (report.IsFreeAfter) _reports.back() += " free";
      if (report.Fallback) _reports.back() += " " + report.Fallback->ToString();
    });
  }

  // Requests a reward that is offered in a popup, watches the video, and returns the states of the ad.
  std::vector<AdState> AcceptOfferAndWatchVideo() {
    RequestReward("offered");
    std::vector<AdState> states;
    _rewarded.SendAnalyticsPopupAction(RewardedManager::AnalyticsAction::action);
    const bool isPopupOpen = true;
    // The callback refers to the local list of states, so the video has to finish within the three
    // frames below. Closing the popup once the ad is closed leads to the reports "ClosedPopup" and
    // "FinallyDone".
    _rewarded.ShowReward(isPopupOpen, [&](AdState state) {
      states.push_back(state);
      if (state == AdState::closed) _popup.CloseAction();
    });
    RunFrames(3);
    return states;
  }

  // Simulates the popup. Calls the manager in the same way as the real popup does.
  void OpenPopup(const RewardedPopupVcSettings& settings) override {
    // The settings are kept because they contain CloseAction, which the tests call later.
    _popup = settings;
    _rewarded.SendAnalyticsPopupOpen();
    _rewarded.InvokePopupShown();
  }
  void PopupClose() override {
    _rewarded.InvokePopupClosed();
    _rewarded.InvokeFinallyDone();
  }
  void PopupBack() override {}

  std::vector<std::string> _reports;
  RewardedPopupVcSettings _popup;
  test::TestConfig _config;
  // Declared last because it uses _config. It is also destroyed first, while the members that its
  // callbacks use still exist.
  RewardedManager _rewarded{Bind<AdsManager>(std::make_unique<test::PlainAds>()), _config, *this, {}};
};

TEST_F(RewardedTest, GivesTheRewardForAWatchedVideo) {
  RequestReward("rewarded_hint");
  RunFrames(3);
  EXPECT_THAT(_reports, ElementsAre("ShownAd", "CompletedAd 2", "ClosedAd", "FinallyDone"))
      << "the reward is two hints";
  EXPECT_THAT(
      test::TakeEvents(),
      ElementsAre(
          R"(rewarded_popup_status {"placement":"rewarded_hint","type":"no_popup","state":1,"attempt":1})"))
      << "state 1 means that the player got the reward";
}

TEST_F(RewardedTest, GivesNoRewardForAVideoThatIsClosedEarly) {
  // The close button is clicked before the 5 seconds are over, so "CompletedAd" is missing and the
  // status has state 0.
  _native.Script().Ads.RewardedSeconds = 5;
  RequestReward("rewarded_hint");
  RunFrames(3);
  _root.FindDeep("close")->Get<engine::Button>()->Click();
  RunFrames(2);
  EXPECT_THAT(_reports, ElementsAre("ShownAd", "ClosedAd", "FinallyDone"));
  EXPECT_THAT(test::TakeEvents(), ElementsAre(HasSubstr(R"("state":0,"attempt":1)")));
}

TEST_F(RewardedTest, GivesAFreeRewardIfNoVideoIsAvailable) {
  // FreeAfter is 1, so the first request without a video already gives the reward, before any
  // frame has run.
  _native.Script().Ads.Rewarded = false;
  RequestReward("free");
  EXPECT_THAT(_reports, ElementsAre("CompletedAd 2 free", "FinallyDone"));
  EXPECT_THAT(test::TakeEvents(), ElementsAre(HasSubstr(R"("state":1,"attempt":1)")));
}

// "ClosedAd" comes before "ClosedPopup" because the popup is closed in the callback for the closed
// ad.
TEST_F(RewardedTest, OffersAVideoInAPopup) {
  const std::vector<AdState> states = AcceptOfferAndWatchVideo();
  EXPECT_THAT(states, ElementsAre(AdState::shown, AdState::completed, AdState::closed));
  EXPECT_THAT(_reports, ElementsAre("PopupShown", "ShownAd", "CompletedAd 2", "ClosedAd", "ClosedPopup",
                                    "FinallyDone"));
}

TEST_F(RewardedTest, SendsAnalyticsAboutAVideoThatWasOfferedInAPopup) {
  AcceptOfferAndWatchVideo();
  EXPECT_THAT(
      test::TakeEvents(),
      ElementsAre(
          R"(rewarded_popup_open {"reason":"success","placement":"rewarded_hint","is_ready":1,"type":"text_based"})",
          R"(rewarded_popup_action {"action":"action","attempt":1,"reason":"success","placement":"rewarded_hint",)"
          R"("is_ready":1,"type":"text_based"})",
          R"(rewarded_popup_status {"placement":"rewarded_hint","type":"text_based","state":1,"attempt":1})"));
}

TEST_F(RewardedTest, ThePopupCanGiveASpecialRewardWithoutAVideo) {
  RequestReward("offered");
  // The reward is SpecialCountReward, 5, and not CountRewards, 2. State 2 distinguishes it from a
  // reward for a video.
  _rewarded.ShowBySpecial([&](AdState state) {
    if (state == AdState::closed) _popup.CloseAction();
  });
  EXPECT_THAT(_reports, ElementsAre("PopupShown", "CompletedAd 5", "ClosedAd", "ClosedPopup", "FinallyDone"));
  EXPECT_THAT(test::TakeEvents().back(), HasSubstr(R"("state":2)"));
}

TEST_F(RewardedTest, OpensThePopupIfNoVideoIsAvailable) {
  // This item doesn't ask for a popup, but gets one if there is no video and no free reward.
  // Closing it gives nothing, so the state is 0.
  _native.Script().Ads.Rewarded = false;
  RequestReward("rewarded_hint");
  EXPECT_EQ(_rewarded.Reason(), RewardedManager::OpenReason::no_ads);
  _popup.CloseAction();
  EXPECT_THAT(_reports, ElementsAre("PopupShown", "ClosedPopup", "FinallyDone"));
  EXPECT_THAT(
      test::TakeEvents(),
      ElementsAre(HasSubstr(R"("reason":"no_ads","placement":"rewarded_hint","is_ready":0,"type":"no_ads")"),
                  HasSubstr(R"("type":"no_ads","state":0,"attempt":1)")));
}

TEST_F(RewardedTest, ReportsNothingAfterAnAbort) {
  _native.Script().Ads.RewardedSeconds = 0.1f;
  RequestReward("rewarded_hint");
  // After two frames, the video is shown but not finished. The frames after the abort give it time
  // to go on, which must not be reported.
  RunFrames(2);
  _rewarded.Abort();
  RunFrames(30);
  EXPECT_THAT(_reports, ElementsAre("ShownAd"));
}

TEST_F(RewardedTest, ReportsAnErrorForAnUnknownReward) {
  RequestReward("unknown");
  EXPECT_THAT(_reports,
              ElementsAre(HasSubstr(R"(Error {"Code": 10004,"Message":"[Rewarded] reward key "unknown")")));
}

TEST_F(RewardedTest, AllShippedConfigurationsContainEveryReward) {
  for (const char* config :
       {"config/rewarded", "config/rewarded_are_you_sure", "config/rewarded_new_wording"}) {
    const auto settings = engine::LoadRecord<RewardedManagerSettings>(_engine, config);
    std::vector<std::string> keys;
    for (const RewardedItem& item : settings.Items) {
      keys.push_back(item.Key);
      EXPECT_EQ(item.Placement, item.Key);
      EXPECT_GT(item.CountRewards, 0);
      // An item with neither custom content nor a graphic popup has the type "text_based" in
      // analytics.
      const bool isTextBased = !item.CustomContent.IsSet() && !item.IsGraphicPopup;
      EXPECT_EQ(isTextBased, item.Key == "rewarded_hint") << "analytics would report another type of popup";
    }
    EXPECT_THAT(keys,
                testing::UnorderedElementsAre("rewarded_hint", "rewarded_gameover", "rewarded_gameover_dc",
                                              "rewarded_gameover_liveops", "rewarded_gameover_sotd",
                                              "rewarded_croco_quest_mistakes"));
  }
}

}  // namespace
}  // namespace platform
