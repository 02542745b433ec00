// The main class of the daily challenge. Creates the other services, stores progress, detects when a new day
// begins, and opens the calendar.
#pragma once

#include "core/scene/frames.h"
#include "features/daily/daily_challenge_context.h"
#include "features/daily/screens/ui_utils.h"

namespace daily {

class DailyChallengeCalendarWindow;

class DailyChallengeController final : private core::IEUpdate {
 public:
  explicit DailyChallengeController(DailyChallengeInitializationData game);
  ~DailyChallengeController() override;

  DailyChallengeContext& Context() { return _context; }

  // --- calendar
  void OpenCalendar(ShowCalendarPlacement placement, bool resetSelectedMonth);
  void OpenCalendar(ShowCalendarPlacement placement, base::DateTime openMonth);
  // Opens the calendar after a win. The star flies there from `starCorners`, its position on the win screen.
  void OpenCalendar(const Corners& starCorners, ShowCalendarPlacement placement);
  ShowCalendarPlacement ActualPlacement() const { return _actualPlacement; }
  ui::WindowsManager& WindowsManager() const { return *_windows; }
  DailyChallengeCalendarWindow* CalendarWindow() const;  // null unless the calendar is the top window
  // Locks the screen orientation on tablets until all returned subscriptions are destroyed.
  [[nodiscard]] base::Subscription DisableAutorotation();

  // --- levels
  void RequestLevelStart(base::DateTime date, PlayClickSource source);
  void RestartLevelFromLoseScreen();
  base::DateTime LastRequestedLevelDate;
  // Reports that the package with the month's levels can't be downloaded.
  void ReportNoContent(base::DateTime date, const DailyChallengeVardPopupData& popup,
                       const core::IFallbackData* failure, ui::WindowsManager* windows);

  // --- progress (more functions are in DailyChallengeDataController)
  const DailyChallengeCommonData& Data() const { return _context.Progress.Data(); }
  float GetProgressForDay(base::DateTime date) { return _context.Progress.GetProgressForDay(date); }
  int GetCompletedDaysForMonth(base::DateTime date) const {
    return _context.Progress.GetCompletedDaysForMonth(date);
  }
  std::vector<base::DateTime> GetCompletedMonthsDates() const {
    return _context.Progress.GetCompletedMonthsDates();
  }
  std::map<base::DateTime, int> GetAllAvailableMonthsDates() const {
    return _context.Progress.GetAllMonthProgress();
  }
  int GetAvailableDays() const { return _context.Progress.GetAvailableDays(); }
  bool IsAvailableDaysInCurrentMonth() { return _context.Progress.IsAvailableDaysInCurrentMonth(); }
  void SetCommonDailyChallengeDataAfterMigration(DailyChallengeCommonData data) {
    _context.Progress.SetCommonDailyChallengeDataAfterMigration(std::move(data));
  }

  // --- packages
  std::string GetResourceString(base::DateTime date, std::string_view asset) const {
    return _context.Resources.GetResourceString(date, asset);
  }
  std::optional<base::Bytes> GetResourceBytes(base::DateTime date, std::string_view asset) const {
    return _context.Resources.GetResourceBytes(date, asset);
  }
  void ForceUpdateContentForMonth(base::DateTime date) {
    _context.Resources.ForceUpdateContentForMonth(date);
  }
  static void ClearCacheManagerData(core::IDataProvider& store, const core::ApplicationFolders& folders) {
    DailyChallengeCacheManager::RemoveAllCache(store, folders);
  }

  // Raised when the device's local date has changed, forwards or backwards.
  base::Signal<> OnDateChanged;
  base::Signal<> OnContentUpdated;
  base::Signal<int, int> OnResourceBecameAvailable;  // month, year

 private:
  void EUpdate() override;
  void SubscribeToLevels();
  void OnLevelStarted(base::DateTime date, float progress, PlayClickSource source);
  void SubscribeToContent();
  void OpenCalendarWindow(ShowCalendarPlacement placement, std::optional<Corners> starCorners);
  void OnCalendarSubscribe();
  void ShowTutorial();
  void SetStatusBar();

  DailyChallengeContext _context;
  base::DateTime _today;
  ShowCalendarPlacement _actualPlacement = ShowCalendarPlacement::banner;
  base::Ref<ui::WindowsManager> _windows;
  int _rotationLocks = 0;
  base::Scope _scope;
};

}  // namespace daily
