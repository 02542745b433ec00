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

struct Event final : IEventsCoreWrapper {
  bool OpenEventScreen(const std::string&) override { return isRunning; }
  unsigned LastRequestedEventType() const override { return type; }
  bool isRunning = true;
  unsigned type = EventsLevelInfo::TeamRace;
};

class WayBackTest : public test::PlayedLevel {
 protected:
  void SetUp() override { StartInMenu(); }
  // Returns the id of the window that the player sees. It is empty if a feature has opened its own screen.
  std::string ComeBack(const std::string& from, const std::shared_ptr<ILevelMetaInfo>& info = {}) {
    auto& windows = Get<ui::WindowsManager>();
    windows.CloseAll();
    Get<CrossSceneData>().From = from;
    Get<GameTypeController>().LoadMainScreen(windows, from, info);
    return TopScreen();
  }
};

TEST_F(WayBackTest, LeadsFromALeftRaceToItsScreen) {
  Event race;
  Bind<IEventsCoreWrapper>(race);
  struct Case {
    std::string from, startedFrom;
    unsigned event = EventsLevelInfo::TeamRace;
    bool isRunning = true;
    std::string lands = "start";
  };
  for (const auto& [from, startedFrom, event, isRunning, lands] :
       {Case{.from = "st_game", .startedFrom = "events_core_screen", .lands = ""},
        {.from = "st_win", .startedFrom = "events_core_screen"},
        {.from = "st_game", .startedFrom = "start"},
        {.from = "st_game", .startedFrom = "events_core_screen", .event = EventsLevelInfo::CrocoQuest},
        {.from = "st_game", .startedFrom = "events_core_screen", .isRunning = false}}) {
    Get<CrossSceneData>().StartingGameWindowId = startedFrom;
    race.type = event;
    race.isRunning = isRunning;
    EXPECT_EQ(ComeBack(from), lands) << from << " " << startedFrom << " " << event << isRunning;
  }
}

TEST_F(WayBackTest, LeadsToTheScreenOfItsKindOfGameButFromTheMathPuzzleToTheMenu) {
  struct Season final : BaseGameStrategy {
    void LoadMainScreen(ui::WindowsManager&, const std::string&, const ILevelMetaInfo*) override {}
    void LoadMainScreenOnForceQuit(ui::WindowsManager&, const ILevelMetaInfo*) override {}
  };
  auto& games = Get<GameTypeController>();
  const auto kind = games.AddGameType(GameType::LiveOps, [] { return std::make_unique<Season>(); });
  const auto level = std::make_shared<LiveOpsLevelInfo>();
  games.RequestGameStart({}, nullptr, level);
  std::vector<const ui::WindowsManager*> told;
  const auto listening = Get<SceneHelper>().MenuWindowsChanged.Subscribe(
      [&](const ui::WindowsManager* windows) { told.push_back(windows); });
  for (const auto& [from, lands] :
       {std::pair{"st_win", ""}, {"force_quit", ""}, {"math_start", "start"}, {"math_win", "start"}}) {
    EXPECT_EQ(ComeBack(from, level), lands) << from;
    EXPECT_THAT(std::exchange(told, {}), ElementsAre(&Get<ui::WindowsManager>()));
  }
  games.OnUnloadMainScreen();
  EXPECT_THAT(told, ElementsAre(nullptr));
}

struct WinPopups final : IWinScreenPopupResolver {
  explicit WinPopups(Log& heard) : log(heard) {}
  void SetGameType(GameType type) override { log.emplace_back(base::NameOf(type)); }
  void ShowPopup() override { log.emplace_back("popup"); }
  void UpdateValues() override { log.emplace_back("update"); }
  Log& log;
};

TEST_F(WayBackTest, PassesTheWinScreenWhereOneFeatureMaySpeak) {
  Log log;
  const auto win = [&](GameType type) {
    base::GlobalSignals signals;
    GameEndController end(
        {{Get<ui::WindowsManager>(), Get<platform::AdModuleScreenProvider>(),
          Get<platform::RewardedManager>(), Get<StartLevelController>(), Get<AreYouSureController>()},
         _engine.GetInput(),
         Get<core::GameProfileManager>(),
         signals},
        std::make_unique<WinPopups>(log));
    end.Win(type, std::make_shared<WinScreenSettings>(), {}, {});
    signals.GameViewShown.Invoke();
    return std::exchange(log, {});
  };
  EXPECT_THAT(win(GameType::Default), ElementsAre("Default", "popup", "update"));
  EXPECT_THAT(win(GameType::LiveOps), ElementsAre("LiveOps", "popup", "update"));
}

}  // namespace
}  // namespace game::tests
