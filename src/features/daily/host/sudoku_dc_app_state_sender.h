// Connects the calendar with the rest of the game. Its main task is to start the level of a day. This is the
// saved game if there is one, otherwise the level that was already chosen for this day, otherwise a new level
// whose difficulty suits the player.
#pragma once

#include "base/scope.h"
#include "core/settings/global_settings.h"
#include "features/daily/host/level_locker.h"
#include "features/daily/rules/app_state_sender.h"
#include "game/core/play/level_services.h"
#include "game/flow/hooks/feature_scenes.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/next_level_providers.h"
#include "game/levels/user_level_resolver.h"
#include "menu/tab_bar_tabs_provider.h"
#include "platform/services/vard_app_controller.h"
#include "platform/services/vard_utils.h"
#include "ui/themes/game_theme_manager.h"

namespace daily {

class SudokuDcAppStateSender final : public IDailyChallengeAppStateSender,
                                     public game::ISudokuDcAppStateSender {
 public:
  struct Services {
    const game::UserLevelServices& UserLevel;
    game::ILevelProvider& Levels;  // the levels of the daily challenge
    game::IDcSaveManager& Saves;
    game::ILastGameResultStore& LastResult;
    game::StartLevelController& Start;
    core::IDataProvider& Store;
    const core::GlobalSettings& Settings;
    platform::VardAppController& App;
    platform::VardUtils& Device;
    const ui::GameThemeManager& Themes;
    menu::TabBarTabsProvider& Tabs;
    ui::WindowsManager& ClientWindows;  // its windows open over the calendar
  };
  explicit SudokuDcAppStateSender(const Services& services);

  void RequestLevelStart(base::DateTime date, float progress, PlayClickSource source, bool isLocal) override;
  // For testing. Starts the given level as today's challenge.
  void RequestLevelStartDebug(int id, base::LevelDifficulty difficulty);
  // These three functions only log an error. They shouldn't be called, because the puzzles are part of the
  // game and needn't be downloaded.
  void RequestLevelStartError(base::DateTime date, const ui::VardPopupData& popup,
                              const core::IFallbackData* failure, ui::WindowsManager* windows) override;
  void ShowLoadingScreen(std::function<void()> onLoadingScreenClosed) override;
  void CloseLoadingScreen() override;

  void OnMonthProgressChanged(base::DateTime, int) override {}
  void OnCompletedMonth(base::DateTime date) override { MonthCompleted.Invoke(date); }
  void CloseProjectUI() override { CloseProjectUi.Invoke(); }
  void OnTabBarClick(base::TabBarButtonType type) override { NavBarClick.Invoke(type); }
  void OnBackEscape() override;
  // With StatusBarStyle::Default, the status bar gets the style of the current theme.
  void SetStatusBarState(platform::StatusBarStyle style, bool isEnabled) override;
  std::vector<base::TabBarButtonType> GetTabBarButtons() const override { return _services.Tabs.GetTabs(); }

  int SessionNumber() const override { return _services.App.SessionNumber(); }
  bool IsSound() const override { return _services.Settings.GetValue(base::SettingsItemType::Sound); }
  std::string UserLevel() override;
  std::string LevelId() const override { return _levelId; }
  void SetLevelId(std::string gameId) override { _levelId = std::move(gameId); }

  base::Signal<> CloseProjectUi;
  base::Signal<base::TabBarButtonType> NavBarClick;
  base::Signal<base::DateTime> MonthCompleted;
  // Finds the calendar's Play button. On tablets, the popup that offers to continue a saved game points at
  // it.
  std::function<engine::Node*()> FindPlayButton;

 private:
  std::optional<game::LevelConfig> ChooseLevel(base::DateTime date);
  void AskWhetherToContinue(const game::LevelProgress& saved, const game::DcLevelInfo& day);
  void StartGame(const game::LevelProgress& game, const game::DcLevelInfo& day, std::string_view startScreen);

  Services _services;
  game::SudokuDcLevelDifficultyResolver _difficulties;
  game::SequentialLevelProvider _levels;
  SudokuDcLevelLocker _locker;
  std::string _levelId;
  base::Scope _scope;
};

}  // namespace daily
