// All that the calendar and its screens need of the game. They know nothing of Sudoku; host/ implements this.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/signal.h"
#include "base/terms/global_signals.h"
#include "core/reports/fallback_data.h"
#include "engine/draw/shared_picture.h"
#include "features/daily/rules/analytics.h"
#include "platform/services/status_bar_style.h"

namespace ui {
struct VardPopupData;
class WindowsManager;
}  // namespace ui

namespace daily {

class IDailyChallengeAppStateSender {
 public:
  virtual ~IDailyChallengeAppStateSender() = default;

  // The game answers with CloseDailyUI and then LevelStarted, perhaps after a question of its own.
  virtual void RequestLevelStart(base::DateTime date, float progress, PlayClickSource source,
                                 bool isLocal) = 0;
  // The month's package can't be had; the popup says why.
  virtual void RequestLevelStartError(base::DateTime date, const ui::VardPopupData& popup,
                                      const core::IFallbackData* failure, ui::WindowsManager* windows) = 0;
  virtual void ShowLoadingScreen(std::function<void()> onLoadingScreenClosed) = 0;
  virtual void CloseLoadingScreen() = 0;

  // With the day that the level belongs to, and that day's progress.
  base::Signal<base::DateTime, float, PlayClickSource> LevelStarted;
  base::Signal<base::DateTime, float> LevelProgressChanged;
  base::Signal<base::DateTime, float> LevelComplete;
  base::Signal<base::DateTime, float> LevelFailed;

  virtual void OnMonthProgressChanged(base::DateTime date, int completedDays) = 0;
  virtual void OnCompletedMonth(base::DateTime date) = 0;

  base::Signal<bool> AppPopupStateChanged;  // a popup of the game opened over the calendar, or closed
  base::Signal<> CloseDailyUI;
  virtual void CloseProjectUI() = 0;  // the calendar covers the game's screens
  virtual void SetStatusBarState(platform::StatusBarStyle style, bool isEnabled) = 0;
  virtual std::vector<base::TabBarButtonType> GetTabBarButtons() const = 0;
  virtual void OnTabBarClick(base::TabBarButtonType type) = 0;
  virtual void OnBackEscape() = 0;

  virtual int SessionNumber() const = 0;
  virtual bool IsSound() const = 0;
  virtual std::string UserLevel() = 0;
  virtual std::string LevelId() const = 0;  // of the level started last
};

// For a game whose solved days show their levels in the place of stars. A picture goes with its last holder.
class IDailyChallengeLevelPreviewProvider {
 public:
  virtual ~IDailyChallengeLevelPreviewProvider() = default;
  virtual engine::PictureRequest GetCalendarDayLevelPreview(base::DateTime date) = 0;
  virtual engine::PictureRequest GetWinScreenLevelPreview(base::DateTime date) = 0;
};

}  // namespace daily
