// Lets the daily challenge's calendar start levels and use other parts of the game.
#pragma once

#include "base/scope.h"
#include "core/settings/global_settings.h"
#include "features/daily/host.h"
#include "features/daily/host/level_locker.h"
#include "game/core/play/level_services.h"
#include "game/flow/hooks/feature_scenes.h"
#include "game/flow/start/start_level_controller.h"
#include "game/levels/difficulty/user_level_resolver.h"
#include "game/levels/selection/next_level_providers.h"
#include "menu/tab_bar_tabs_provider.h"
#include "platform/services/vard_app_controller.h"
#include "platform/services/vard_utils.h"
#include "ui/themes/game_theme_manager.h"

namespace daily {

class SudokuDcAppStateSender final : public IDailyChallengeAppStateSender,
                                     public game::IDailyChallengeAnalytics {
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
    ui::WindowsManager& ClientWindows;  // for popups over the calendar
  };
  explicit SudokuDcAppStateSender(const Services& services);

  void RequestLevelStart(base::DateTime date, float progress, PlayClickSource source, bool isLocal) override;
  // For testing: starts the given level as today's challenge.
  void RequestLevelStartDebug(int id, base::LevelDifficulty difficulty);
  // Only logs an error, because this game contains all puzzles and never has to download them.
  void RequestLevelStartError(base::DateTime date, const ui::VardPopupData& popup,
                              const core::IFallbackData* failure, ui::WindowsManager* windows) override;
  void ShowLoadingScreen(std::function<void()> onLoadingScreenClosed) override;
  void CloseLoadingScreen() override;

  void OnMonthProgressChanged(base::DateTime, int) override {}
  void OnCompletedMonth(base::DateTime date) override { MonthCompleted.Invoke(date); }
  void CloseProjectUI() override { CloseProjectUi.Invoke(); }
  void OnTabBarClick(base::TabBarButtonType type) override { NavBarClick.Invoke(type); }
  void OnBackEscape() override;
  // StatusBarStyle::Default selects the style of the current theme.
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
  // Returns the calendar's Play button. On tablets, a popup points to it.
  std::function<engine::Node*()> FindPlayButton;

 private:
  std::optional<game::LevelConfig> ChooseLevel(base::DateTime date);
  void StartSavedOrNewGame(const std::optional<game::LevelProgress>& savedGame,
                           const game::DcLevelInfo& levelInfo);
  void AskToContinueOrRestart(const game::LevelProgress& savedGame, const game::DcLevelInfo& levelInfo);
  void RestartLevel(const game::LevelConfig& level, const game::DcLevelInfo& levelInfo);
  void ContinueLevel(const game::LevelProgress& savedGame, const game::DcLevelInfo& levelInfo);
  void StartGame(const game::LevelProgress& levelProgress, const game::DcLevelInfo& levelInfo,
                 std::string_view startScreen);

  Services _services;
  game::SudokuDcLevelDifficultyResolver _difficultyResolver;
  game::SequentialLevelProvider _levelProvider;
  SudokuDcLevelLocker _locker;
  std::string _levelId;
  base::Scope _scope;
};

}  // namespace daily
