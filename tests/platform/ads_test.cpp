#include "platform/ads/ads_rules.h"

#include "core/saves/data_provider.h"
#include "core/saves/preferences.h"
#include "core/settings/profiles.h"
#include "engine/content/assets.h"
#include "engine/controls/button.h"
#include "engine/draw/camera.h"
#include "engine/input/input.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/services/vard_app_controller.h"
#include "platform/services/vard_utils.h"
#include "tests/support/plain_ads.h"
#include "tests/support/platform_test.h"

namespace platform {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class AdsTest : public test::PlatformTest {
 protected:
  AdsTest() {
    _native.Script().Ads.RewardedSeconds = 0.5f;
    RunFrames(1);
    _listening = _ads.RewardedStateChanged.Subscribe([this](AdState state) { _states.push_back(state); });
  }
  engine::Node* FindCard() const {
    for (const auto& scene : _engine.GetScenes().All())
      if (auto* card = scene->Root().FindDeep("advertisement")) return card;
    return _root.FindDeep("advertisement");
  }
  std::vector<AdState> TakeStates() { return std::exchange(_states, {}); }

  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
  core::UserProfileManager _profile{_folder / "user_profile.dat", _store};
  VardAppController& _app = Bind(std::make_unique<VardAppController>());
  AdsSudokuManager& _ads = Bind<AdsManager>(std::make_unique<AdsSudokuManager>(_profile, _app));
  std::vector<AdState> _states;
  base::Subscription _listening;
};

TEST_F(AdsTest, SwitchesEverythingOnWhenTheModuleIsReady) {
  EXPECT_TRUE(_ads.IsInitialized());
  EXPECT_THAT(TakeCalls("Ads."), ElementsAre("Ads.AdsInit({\"logs\":False})", "Ads.EnableBanner()",
                                             "Ads.EnableInterstitial()", "Ads.EnableRewarded()"));
  for (const bool isOn : {false, false, true, true}) _ads.SetRewardedEnable(isOn);
  for (const bool isOn : {false, true, false, true}) _ads.SetCrossPromoEnable(isOn);
  EXPECT_THAT(TakeCalls(""), ElementsAre("Ads.DisableRewarded()", "Ads.EnableRewarded()"));
  SendDeviceMessage("EASdkInitialized");  // the second message changes nothing
  EXPECT_THAT(TakeCalls(""), IsEmpty());
}

TEST_F(AdsTest, TheBackKeyThatBringsAnAdvertisementDoesNotCloseIt) {
  _native.Script().Ads.Interstitial = true;
  const auto press = [this] {
    _engine.GetInput().PressKey(engine::Key::Back);
    RunFrames(1);
  };
  struct Leaves final : engine::Component {
    void OnUpdate() override {
      if (engine().GetInput().WasPressed(engine::Key::Back)) ads->ShowInterstitial("start_level");
    }
    AdsManager* ads = nullptr;
  };
  _root.AddChild("pause").Add<Leaves>().ads = &_ads;
  press();
  RunFrames(3);
  ASSERT_TRUE(FindCard());
  _root.Find("pause")->SetActive(false);
  press();
  RunFrames(1);
  EXPECT_FALSE(FindCard());
}

TEST_F(AdsTest, RewardsAVideoThatIsWatched) {
  std::vector<AdState> answered;
  const auto answer = [&](AdState state) { answered.push_back(state); };
  for (int time = 0; time < 2; ++time) {
    _ads.ShowRewardedVideo("rewarded_hint", answer);
    EXPECT_THAT(TakeStates(), ElementsAre(AdState::showing));
    RunFrames(10);
    EXPECT_THAT(TakeStates(), ElementsAre(AdState::shown));
    EXPECT_TRUE(_ads.IsRewardedShown() && FindCard());
    EXPECT_FALSE(_ads.IsRewardedReady("rewarded_hint"));
    RunFrames(30);
    EXPECT_THAT(TakeStates(), ElementsAre(AdState::completed, AdState::closed));
    EXPECT_FALSE(_ads.IsRewardedShown() || FindCard());
    EXPECT_THAT(std::exchange(answered, {}),
                ElementsAre(AdState::showing, AdState::shown, AdState::completed, AdState::closed));
  }
}

TEST_F(AdsTest, GivesNothingForAVideoThatIsClosedEarlyOrTakenAway) {
  _root.Add<engine::Camera>();
  _engine.GetAssets().AddText("scenes/Game", "<node name='game'/>");
  _engine.GetAssets().AddText("scenes/Menu", "<node name='menu'/>");
  _engine.GetScenes().Load("Game");
  RunFrames(1);
  const auto close = [this] { FindCard()->FindDeep("close")->Get<engine::Button>()->Click(); };
  const auto changeScene = [this] { _engine.GetScenes().Load("Menu"); };
  for (const std::function<void()>& end :
       {std::function<void()>(close), std::function<void()>(changeScene)}) {
    EXPECT_TRUE(_ads.ShowRewardedVideo("rewarded_hint"));
    RunFrames(5);
    ASSERT_TRUE(FindCard());
    end();
    RunFrames(60);
    EXPECT_FALSE(FindCard());
    EXPECT_THAT(TakeStates(), ElementsAre(AdState::showing, AdState::shown, AdState::closed));
  }
  EXPECT_TRUE(_ads.ShowRewardedVideo("rewarded_hint"));
}

TEST_F(AdsTest, AnswersAtOnceWhenThereIsNoneOrAnotherOneRuns) {
  std::vector<AdState> first, second;
  const auto hear = [](std::vector<AdState>& states) {
    return [&states](AdState state) { states.push_back(state); };
  };
  _native.Script().Ads.Rewarded = false;
  EXPECT_FALSE(_ads.IsRewardedReady("rewarded_hint"));
  _ads.ShowRewardedVideo("rewarded_hint", hear(first));
  EXPECT_THAT(std::exchange(first, {}), ElementsAre(AdState::noads));

  EXPECT_FALSE(_ads.ShowInterstitial("start_level"));
  _native.Script().Ads = {.Rewarded = true, .Interstitial = true};
  EXPECT_FALSE(_ads.ShowInterstitial(AdsPlacements::GameInterNotReady));
  _ads.ShowInterstitial("start_level", hear(first));
  _ads.ShowRewardedVideo("rewarded_hint", hear(second));
  EXPECT_THAT(second, ElementsAre(AdState::noads));
  EXPECT_TRUE(_ads.IsInterstitialShown());
  RunFrames(300);  // the ad stays until the player closes it
  EXPECT_THAT(first, ElementsAre(AdState::showing, AdState::shown));
  SendDeviceMessage("EAInterstitialStateChanged", R"({"state":"Closed"})");
  EXPECT_TRUE(_ads.IsInterstitialShown());
  FindCard()->FindDeep("close")->Get<engine::Button>()->Click();
  RunFrames(1);
  EXPECT_EQ(first.back(), AdState::closed);
  EXPECT_FALSE(_ads.IsInterstitialShown());
}

TEST_F(AdsTest, ShowsNoneAfterAPauseInTheFirstTwoWeeks) {
  _native.Script().Ads.Interstitial = true;
  const auto show = [this](std::string_view placement) {
    TakeCalls("");
    _ads.ShowInterstitial(placement);
    return TakeCalls("Ads.ShowInterstitial").size() == 1;
  };
  auto& clock = static_cast<base::SimulatedClock&>(*_engine.GetRuntime().clock);
  EXPECT_TRUE(show("start_level"));
  EXPECT_FALSE(show("pause_level"));
  clock.Advance((13 * 24 + 23) * 3600);
  EXPECT_FALSE(show("pause_level"));
  clock.Advance(3660);
  EXPECT_TRUE(show("pause_level"));
}

TEST_F(AdsTest, CountsLevelAttemptsInTheProfile) {
  _profile.SetLevelAttempt(41);
  TakeCalls("");
  _ads.AddLevelAttempt();
  EXPECT_THAT(TakeCalls(""), ElementsAre("Ads.SetLevelAttempt(42)"));
  EXPECT_EQ(_profile.LevelAttempt(), 42);
}

TEST_F(AdsTest, PutsABannerWhereItIsWanted) {
  EXPECT_EQ(_ads.GetBannerHeight(), 0);
  _native.Script().Ads.Banner = true;
  TakeCalls("");
  _ads.SetBannerNormalizedRect({0, 0.9f, 1, 0.0787037f});  // 170 of 2160 pixels
  EXPECT_EQ(_ads.GetBannerHeight(), 170);
  _ads.ShowBanner(VardBannerPosition::bottom, AdsPlacements::Banner);
  EXPECT_THAT(TakeCalls("Ads."),
              ElementsAre("Ads.GetBannerHeight(170)", "Ads.ShowBanner(banner_b_num2, BOTTOM, 40)"));
  const engine::Node* strip = _root.FindDeep("strip");
  ASSERT_TRUE(strip);
  const base::Vec2 lower = engine::WorldToScreen(_engine, strip->WorldCorners()[0]);
  const base::Vec2 upper = engine::WorldToScreen(_engine, strip->WorldCorners()[2]);
  EXPECT_NEAR(lower.y, 40, 0.1);  // above the area that the system uses for gestures
  EXPECT_NEAR(upper.y, 210, 0.1);
  _ads.HideBanner();
  _ads.HideBanner();
  EXPECT_THAT(TakeCalls("Ads."), ElementsAre("Ads.HideBanner()"));
  EXPECT_FALSE(_root.FindDeep("strip"));
}

TEST_F(AdsTest, MeasuresARectangleInFractionsOfTheScreen) {
  engine::Node& canvas = _root.AddChild("canvas");
  canvas.Add<engine::Canvas>();
  engine::Node& node = canvas.AddChild("banner");
  node.SetAnchors({{0.6f, 0.1f}, {1, 0.2f}});
  const base::Rect place = GetNativeAdPos(node);
  EXPECT_FLOAT_EQ(place.x, 0);
  EXPECT_FLOAT_EQ(place.y, 0.8f);
  EXPECT_FLOAT_EQ(place.width, 1);
  EXPECT_FLOAT_EQ(place.height, 0.1f);
}

TEST_F(AdsTest, MakesRoomForAdvertisements) {
  Bind(std::make_unique<VardUtils>());
  Bind(std::make_unique<AdsStateChangedController>());
  _ads.ShowRewardedVideo("rewarded_hint");
  EXPECT_THAT(TakeCalls("EnginePlugin.HideStatusBar").size(), 1u);
  RunFrames(60);
  EXPECT_THAT(TakeCalls("EnginePlugin.ShowStatusBar").size(), 1u);
}

TEST_F(AdsTest, AnnouncesOnlyAnAdvertisementThatIsThere) {
  bool knowsTheGame = false;
  std::string log;
  const AdWarningController warning(_ads, {[&](base::GameMode) { return knowsTheGame; },
                                           [&](const std::function<void()>& whenClosed) {
                                             log += "opened ";
                                             whenClosed();
                                           }});
  const auto isOpened = [&] {
    return warning.TryShowAdWarning(
        "start_level", [&] { log += "closed"; }, [&] { log += "started "; });
  };
  _native.Script().Ads.Interstitial = true;
  EXPECT_FALSE(isOpened());
  knowsTheGame = true;
  _native.Script().Ads.Interstitial = false;
  EXPECT_FALSE(isOpened());
  EXPECT_EQ(log, "");
  _native.Script().Ads.Interstitial = true;
  EXPECT_TRUE(isOpened());
  EXPECT_EQ(log, "started opened closed");
}

using PlainAdsTest = test::PlatformTest;

TEST_F(PlainAdsTest, TellTheScreenRotatorFirst) {
  struct Rotator final : IAdsScreenRotator {
    void BeforeShowCall() override { log += "turn "; }
    void OnAdsStateChanged(AdState state) override { log += std::string(base::NameOf(state)) + " "; }
    std::string log;
  } rotator;
  _native.Script().Ads.RewardedSeconds = 0;
  test::PlainAds ads(&rotator);
  ads.Initialize();
  EXPECT_FALSE(ads.ShowRewardedVideo("rewarded_hint"));  // rewarded videos haven't been enabled yet
  RunFrames(1);
  ads.ShowRewardedVideo("rewarded_hint", [&](AdState) { rotator.log += "/ "; });
  RunFrames(3);
  EXPECT_EQ(rotator.log, "turn showing / shown / completed / closed / ");
}

TEST_F(PlainAdsTest, OfferTheOtherGameOnceAtTheStartThenWithEachSession) {
  using enum MainCrossPromoController::Placement;
  _native.Script().Delays["EASdkInitialized"] = -1;
  MainCrossPromoController promo(Bind<AdsManager>(std::make_unique<test::PlainAds>()));
  const auto offers = [this] { return TakeCalls("CrossPromo.CrossPromoShow").size(); };
  promo.ShowCrossPromo(Session);
  promo.ShowCrossPromo(Menu);
  RunFrames(100);
  EXPECT_EQ(offers(), 0u);
  SendDeviceMessage("EASdkInitialized");
  // Only the offer for the menu is shown. An offer for a session is ignored until another offer has been
  // shown.
  EXPECT_EQ(offers(), 1u);
  promo.ShowCrossPromo(Game);
  promo.ShowCrossPromo(Menu);
  EXPECT_EQ(offers(), 0u);
  promo.ShowCrossPromo(Session);
  EXPECT_EQ(offers(), 1u);
}

}  // namespace
}  // namespace platform
