// Runs the daily challenge: opens its calendar, requests levels, and passes on their progress. Screens use
// the services in DailyChallengeContext for everything else.
#pragma once

#include "core/scene/frames.h"
#include "features/daily/daily_challenge_context.h"
#include "features/daily/rules/time_manager.h"
#include "features/daily/screens/ui_utils.h"

namespace daily {

class DailyChallengeCalendarWindow;

class DailyChallengeController final : private core::IEUpdate {
 public:
  explicit DailyChallengeController(DailyChallengeContext& context);
  ~DailyChallengeController() override;

  // --- calendar
  // If `resetSelectedMonth` is true, the calendar opens on the newest month with an unsolved day.
  void OpenCalendar(ShowCalendarPlacement placement, bool resetSelectedMonth = true);
  void OpenCalendar(ShowCalendarPlacement placement, base::DateTime openMonth);
  // Opens the calendar after a win. The star flies there from `starCorners`, its position on the win screen.
  void OpenCalendar(const Corners& starCorners, ShowCalendarPlacement placement);
  ui::WindowsManager& WindowsManager() const { return *_windows; }
  DailyChallengeCalendarWindow* CalendarWindow() const;  // null unless the calendar is the top window
  // Locks the screen orientation on tablets until all returned subscriptions are destroyed.
  [[nodiscard]] base::Subscription DisableAutorotation();

  // --- levels
  void RequestLevelStart(base::DateTime date, PlayClickSource source);
  base::DateTime LastRequestedLevelDate;
  // Reports that the package with the month's levels can't be downloaded.
  void ReportNoContent(base::DateTime date, const DailyChallengeVardPopupData& popup,
                       const core::IFallbackData* failure, ui::WindowsManager* windows);

  // Raised when the device's local date has changed, forwards or backwards.
  base::Signal<> OnDateChanged;

  // Only used by the import of progress from earlier apps. Other code uses DailyChallengeContext::Progress.
  void SetCommonDailyChallengeDataAfterMigration(DailyChallengeCommonData data) {
    _context.Progress.SetCommonDailyChallengeDataAfterMigration(std::move(data));
  }

  // --- Currently unused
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
  bool IsAvailableDaysInCurrentMonth() {
    return _context.Progress.GetProgressForMonth(Today()).CountCompleteDays(Today().Day()) < Today().Day();
  }
  ShowCalendarPlacement ActualPlacement() const { return _actualPlacement; }
  void RestartLevelFromLoseScreen() { RequestLevelStart(Today(), PlayClickSource::lose_screen); }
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
  base::Signal<>& OnContentUpdated() { return _context.Resources.OnContentUpdated; }
  base::Signal<int, int> OnResourceBecameAvailable;  // month, year

 private:
  void EUpdate() override;
  void SubscribeToLevels();
  void SubscribeToContent();
  void OpenCalendarWindow(ShowCalendarPlacement placement, std::optional<Corners> starCorners);
  void OnCalendarSubscribe();
  void ShowTutorial();
  void SetStatusBar();

  DailyChallengeContext& _context;
  base::DateTime _today;
  ShowCalendarPlacement _actualPlacement = ShowCalendarPlacement::banner;
  base::Ref<ui::WindowsManager> _windows;
  base::Scope _scope;
};

}  // namespace daily
