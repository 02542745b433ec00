// Tests which screen follows a level, and the popup over the win screen.
#include <gmock/gmock.h>

#include "core/settings/profiles.h"
#include "game/flow/end/are_you_sure_controller.h"
#include "game/flow/end/game_end_controller.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/kinds/base_game_strategy.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "platform/ads/ad_module_screen_provider.h"
#include "tests/support/played_level.h"

namespace game::tests {
namespace {

using base::GameMode;
using base::GameType;
using base::LevelDifficulty;
using testing::ElementsAre;

using Log = std::vector<std::string>;

struct FakeEvent final : ILiveEvents {
  bool OpenEventScreen(const std::string&) override { return isRunning; }
  unsigned LastRequestedEventType() const override { return type; }
  bool isRunning = true;
  unsigned type = EventsLevelInfo::TeamRace;
};

class LeaveLevelTest : public test::PlayedLevel {
 protected:
  void SetUp() override { StartInMenu(); }
  // Leaves a level for the main screen. Returns the id of the window that the player then sees, or
  // `ScreenOfFeature` if a feature opens its own screen, which has no window in these tests.
  std::string LeaveLevel(const std::string& from, const std::shared_ptr<ILevelMetaInfo>& info = {}) {
    auto& windows = Get<ui::WindowsManager>();
    windows.CloseAll();
    Get<CrossSceneData>().From = from;
    Get<GameTypeController>().LoadMainScreen(windows, from, info);
    const std::string window = TopScreen();
    return window.empty() ? ScreenOfFeature : window;
  }

  static constexpr const char* ScreenOfFeature = "screen of the feature";
};

TEST_F(LeaveLevelTest, LevelOfARunningTeamRaceLeadsToTheEventScreen) {
  struct Case {
    std::string leftScreen = "st_game";
    std::string startScreen = "events_core_screen";  // from which the level was started
    unsigned eventType = EventsLevelInfo::TeamRace;
    bool isEventRunning = true;
    std::string shownScreen = "start";
  };
  const Case cases[] = {{.shownScreen = ScreenOfFeature},
                        {.leftScreen = "st_win"},
                        {.startScreen = "start"},
                        {.eventType = EventsLevelInfo::CrocoQuest},
                        {.isEventRunning = false}};
  FakeEvent event;
  Bind<ILiveEvents>(event);
  for (const auto& [leftScreen, startScreen, eventType, isEventRunning, shownScreen] : cases) {
    Get<CrossSceneData>().StartingGameWindowId = startScreen;
    event.type = eventType;
    event.isRunning = isEventRunning;
    EXPECT_EQ(LeaveLevel(leftScreen), shownScreen)
        << leftScreen << ", " << startScreen << ", event " << eventType << ", running " << isEventRunning;
  }
}

// Simulates the rules for seasonal levels, which lead to the season's own screen instead of the menu. These
// tests have no such screen, so nothing is opened.
struct SeasonStrategy final : BaseGameStrategy {
  void LoadMainScreen(ui::WindowsManager&, const std::string&, const ILevelMetaInfo*) override {}
  void LoadMainScreenOnForceQuit(ui::WindowsManager&, const ILevelMetaInfo*) override {}
};

class LeaveSeasonalLevelTest : public LeaveLevelTest {
 protected:
  void SetUp() override {
    LeaveLevelTest::SetUp();
    auto& games = Get<GameTypeController>();
    _seasonGames = games.AddGameType(GameType::LiveOps, [] { return std::make_unique<SeasonStrategy>(); });
    games.RequestGameStart({}, nullptr, _seasonalLevel);
  }
  void TearDown() override {
    _seasonGames.Dispose();  // while the game still exists
    LeaveLevelTest::TearDown();
  }
  const std::shared_ptr<LiveOpsLevelInfo> _seasonalLevel = std::make_shared<LiveOpsLevelInfo>();

 private:
  base::Subscription _seasonGames;
};

TEST_F(LeaveSeasonalLevelTest, SeasonalLevelLeadsToItsScreenButTheMathPuzzleToTheMenu) {
  EXPECT_EQ(LeaveLevel("st_win", _seasonalLevel), ScreenOfFeature);
  EXPECT_EQ(LeaveLevel("force_quit", _seasonalLevel), ScreenOfFeature);
  const std::string menu = "start";
  EXPECT_EQ(LeaveLevel("math_start", _seasonalLevel), menu);
  EXPECT_EQ(LeaveLevel("math_win", _seasonalLevel), menu);
}

TEST_F(LeaveSeasonalLevelTest, FeaturesAreNotifiedWhenTheMainScreenIsLoadedAndUnloaded) {
  std::vector<const ui::WindowsManager*> notifications;
  const auto subscription = Get<SceneHelper>().MenuWindowsChanged.Subscribe(
      [&](const ui::WindowsManager* windows) { notifications.push_back(windows); });
  for (const char* leftScreen : {"st_win", "force_quit", "math_win"}) LeaveLevel(leftScreen, _seasonalLevel);
  Get<GameTypeController>().OnUnloadMainScreen();
  const ui::WindowsManager* menuWindows = &Get<ui::WindowsManager>();
  EXPECT_THAT(notifications, ElementsAre(menuWindows, menuWindows, menuWindows, nullptr))
      << "null means that the main screen was unloaded";
}

struct FakeWinPopups final : IWinScreenPopupResolver {
  explicit FakeWinPopups(Log& sharedCalls) : calls(sharedCalls) {}
  void SetGameType(GameType type) override { calls.emplace_back(base::NameOf(type)); }
  void ShowPopup() override { calls.emplace_back("popup"); }
  void UpdateValues() override { calls.emplace_back("update"); }
  Log& calls;
};

class WinPopupTest : public LeaveLevelTest {
 protected:
  GameEndController::Services FindServices(base::GlobalSignals& signals) {
    return {.GameOver = {Get<ui::WindowsManager>(), Get<platform::AdModuleScreenProvider>(),
                         Get<platform::RewardedManager>(), Get<StartLevelController>(),
                         Get<AreYouSureController>()},
            .Input = _engine.GetInput(),
            .Profile = Get<core::GameProfileManager>(),
            .Signals = signals};
  }
};

TEST_F(WinPopupTest, FeatureCanShowAPopupOverTheWinScreen) {
  for (const GameType type : {GameType::Default, GameType::LiveOps}) {
    Log calls;
    base::GlobalSignals signals;
    GameEndController end(FindServices(signals), std::make_unique<FakeWinPopups>(calls));
    const GameEndController::Action closeBoard, hideBanner;
    end.Win(type, std::make_shared<WinScreenSettings>(), closeBoard, hideBanner);
    signals.GameViewShown.Invoke();
    EXPECT_THAT(calls, ElementsAre(base::NameOf(type), "popup", "update"));
  }
}

}  // namespace
}  // namespace game::tests
