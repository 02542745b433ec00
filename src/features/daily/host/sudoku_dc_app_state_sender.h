// Gives the daily challenge access to the game's levels, tabs, status bar and settings.
#pragma once

#include "core/settings/global_settings.h"
#include "features/daily/host.h"
#include "features/daily/host/daily_level_starter.h"
#include "game/flow/hooks/feature_scenes.h"
#include "menu/tab_bar_tabs_provider.h"
#include "platform/services/vard_app_controller.h"
#include "platform/services/vard_utils.h"
#include "ui/themes/game_theme_manager.h"

namespace daily {

// Stands between the daily challenge and the game in both directions. Calls from the daily
// challenge are answered from the services or passed on as signals, which SudokuDcController
// listens to. It owns the level starter, and the starter keeps a reference back to this object, so
// the object must stay at one address.
class SudokuDcAppStateSender final : public IDailyChallengeAppStateSender,
                                     public game::IDailyChallengeAnalytics {
 public:
  // Except for the two objects that are asked for settings and themes, these are changeable
  // references. All of them must outlive this object.
  struct Services {
    const core::GlobalSettings& Settings;
    platform::VardAppController& App;
    platform::VardUtils& Device;
    const ui::GameThemeManager& Themes;
    menu::TabBarTabsProvider& Tabs;
  };
  // Passes *this before construction has finished. That works because the starter's constructor
  // only binds the reference and raises its signals later.
  SudokuDcAppStateSender(const Services& services, const DailyLevelStarter::Services& levelServices)
      : _services(services), _levels(levelServices, *this) {}

  void RequestLevelStart(base::DateTime date, float progress, PlayClickSource source, bool isLocal) override;
  // Goes straight to the starter, without a date, progress or click source from the caller.
  void RequestLevelStartDebug(int id, base::LevelDifficulty difficulty) {
    _levels.StartDebug(id, difficulty);
  }
  std::string UserLevel() override;
  std::string LevelId() const override { return _levels.LevelId(); }
  // Overwrites the same id that the starter sets at each launch, so LevelId() returns whichever
  // was written last.
  void SetLevelId(std::string gameId) override { _levels.SetLevelId(std::move(gameId)); }

  // Month progress is dropped; only a completed month is passed on, through MonthCompleted.
  void OnMonthProgressChanged(base::DateTime, int) override {}
  void OnCompletedMonth(base::DateTime date) override { MonthCompleted.Invoke(date); }
  // The method and the signal differ only in the case of the last letter.
  void CloseProjectUI() override { CloseProjectUi.Invoke(); }
  void OnTabBarClick(base::TabBarButtonType type) override { NavBarClick.Invoke(type); }
  void OnBackEscape() override;
  // StatusBarStyle::Default selects the style of the current theme.
  void SetStatusBarState(platform::StatusBarStyle style, bool isEnabled) override;
  // Asks the provider on each call and caches nothing, so a changed set of tabs shows up at the
  // next call.
  std::vector<base::TabBarButtonType> GetTabBarButtons() const override { return _services.Tabs.GetTabs(); }
  int SessionNumber() const override { return _services.App.SessionNumber(); }
  bool IsSound() const override { return _services.Settings.GetValue(base::SettingsItemType::Sound); }

  base::Signal<> CloseProjectUi;
  base::Signal<base::TabBarButtonType> NavBarClick;
  base::Signal<base::DateTime> MonthCompleted;

  // These functions only log an error, because this game contains all puzzles and never has to download them.
  void RequestLevelStartError(base::DateTime date, const ui::VardPopupData& popup,
                              const core::IFallbackData* failure, ui::WindowsManager* windows) override;
  void ShowLoadingScreen(std::function<void()> onLoadingScreenClosed) override;
  void CloseLoadingScreen() override;

 private:
  Services _services;
  DailyLevelStarter _levels;
};

}  // namespace daily
