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

struct FakeEvent final : IEventsCoreWrapper {
  bool OpenEventScreen(const std::string&) override { return isRunning; }
  unsigned LastRequestedEventType() const override { return type; }
  bool isRunning = true;
  unsigned type = EventsLevelInfo::TeamRace;
};

class WayBackTest : public test::PlayedLevel {
 protected:
  void SetUp() override { StartInMenu(); }
  // Leaves a level for the main screen. Returns the id of the window that the player then sees, or an empty
  // string if a feature has opened its own screen.
  std::string LeaveLevel(const std::string& from, const std::shared_ptr<ILevelMetaInfo>& info = {}) {
    auto& windows = Get<ui::WindowsManager>();
    windows.CloseAll();
    Get<CrossSceneData>().From = from;
    Get<GameTypeController>().LoadMainScreen(windows, from, info);
    return TopScreen();
  }
};

TEST_F(WayBackTest, LevelOfARunningTeamRaceLeadsToTheEventScreen) {
  struct Case {
    std::string leftScreen = "st_game";
    std::string startScreen = "events_core_screen";  // from which the level was started
    unsigned eventType = EventsLevelInfo::TeamRace;
    bool isEventRunning = true;
    std::string shownScreen = "start";
  };
  const std::string eventScreen;  // has no window in this test
  const Case cases[] = {{.shownScreen = eventScreen},
                        {.leftScreen = "st_win"},
                        {.startScreen = "start"},
                        {.eventType = EventsLevelInfo::CrocoQuest},
                        {.isEventRunning = false}};
  FakeEvent event;
  Bind<IEventsCoreWrapper>(event);
  for (const auto& [leftScreen, startScreen, eventType, isEventRunning, shownScreen] : cases) {
    Get<CrossSceneData>().StartingGameWindowId = startScreen;
    event.type = eventType;
    event.isRunning = isEventRunning;
    EXPECT_EQ(LeaveLevel(leftScreen), shownScreen)
        << leftScreen << ", " << startScreen << ", event " << eventType << ", running " << isEventRunning;
  }
}

TEST_F(WayBackTest, SeasonalLevelLeadsToItsScreenButTheMathPuzzleToTheMenu) {
  struct SeasonStrategy final : BaseGameStrategy {
    void LoadMainScreen(ui::WindowsManager&, const std::string&, const ILevelMetaInfo*) override {}
    void LoadMainScreenOnForceQuit(ui::WindowsManager&, const ILevelMetaInfo*) override {}
  };
  auto& games = Get<GameTypeController>();
  const auto registration =
      games.AddGameType(GameType::LiveOps, [] { return std::make_unique<SeasonStrategy>(); });
  const auto seasonalLevel = std::make_shared<LiveOpsLevelInfo>();
  games.RequestGameStart({}, nullptr, seasonalLevel);
  std::vector<const ui::WindowsManager*> reportedWindows;
  const auto subscription = Get<SceneHelper>().MenuWindowsChanged.Subscribe(
      [&](const ui::WindowsManager* windows) { reportedWindows.push_back(windows); });

  const std::string seasonScreen, menu = "start";  // the season's screen has no window in this test
  const std::pair<std::string, std::string> shownScreens[] = {
      {"st_win", seasonScreen}, {"force_quit", seasonScreen}, {"math_start", menu}, {"math_win", menu}};
  for (const auto& [leftScreen, shownScreen] : shownScreens) {
    reportedWindows.clear();
    EXPECT_EQ(LeaveLevel(leftScreen, seasonalLevel), shownScreen) << leftScreen;
    EXPECT_THAT(reportedWindows, ElementsAre(&Get<ui::WindowsManager>()));
  }
  reportedWindows.clear();
  games.OnUnloadMainScreen();
  EXPECT_THAT(reportedWindows, ElementsAre(nullptr));
}

struct FakeWinPopups final : IWinScreenPopupResolver {
  explicit FakeWinPopups(Log& sharedCalls) : calls(sharedCalls) {}
  void SetGameType(GameType type) override { calls.emplace_back(base::NameOf(type)); }
  void ShowPopup() override { calls.emplace_back("popup"); }
  void UpdateValues() override { calls.emplace_back("update"); }
  Log& calls;
};

TEST_F(WayBackTest, FeatureCanShowAPopupOverTheWinScreen) {
  for (const GameType type : {GameType::Default, GameType::LiveOps}) {
    Log calls;
    base::GlobalSignals signals;
    GameEndController end(
        {{Get<ui::WindowsManager>(), Get<platform::AdModuleScreenProvider>(),
          Get<platform::RewardedManager>(), Get<StartLevelController>(), Get<AreYouSureController>()},
         _engine.GetInput(),
         Get<core::GameProfileManager>(),
         signals},
        std::make_unique<FakeWinPopups>(calls));
    end.Win(type, std::make_shared<WinScreenSettings>(), {}, {});
    signals.GameViewShown.Invoke();
    EXPECT_THAT(calls, ElementsAre(base::NameOf(type), "popup", "update"));
  }
}

}  // namespace
}  // namespace game::tests
