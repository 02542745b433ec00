// The root of the daily challenge: makes its services, hears the game's levels, watches the date, and opens
// the calendar in a windows manager of its own, which outlives the scenes.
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

  // --- the calendar
  void OpenCalendar(ShowCalendarPlacement placement, bool resetSelectedMonth);
  void OpenCalendar(ShowCalendarPlacement placement, base::DateTime openMonth);
  void OpenCalendar(const Corners& starCorners,
                    ShowCalendarPlacement placement);  // the star flies in from there
  ShowCalendarPlacement ActualPlacement() const { return _actualPlacement; }
  ui::WindowsManager& WindowsManager() const { return *_windows; }
  DailyChallengeCalendarWindow* CalendarWindow() const;  // while it is on top
  // The screen may turn again when the answer is let go.
  [[nodiscard]] base::Subscription DisableAutorotation();

  // --- levels
  void RequestLevelStart(base::DateTime date, PlayClickSource source);
  void RestartLevelFromLoseScreen();
  base::DateTime LastRequestedLevelDate;
  // Tells the game and analytics that the day's package can't be had.
  void ReportNoContent(base::DateTime date, const DailyChallengeVardPopupData& popup,
                       const core::IFallbackData* failure, ui::WindowsManager* windows);

  // --- progress; the month store has more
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

  base::Signal<> OnDateChanged;  // in the first frame of another day, also of an earlier one
  base::Signal<> OnContentUpdated;
  base::Signal<int, int> OnResourceBecameAvailable;  // month, year

 private:
  void EUpdate() override;
  void FollowLevels();
  void FollowContent();
  void Open(ShowCalendarPlacement placement, std::optional<Corners> starCorners);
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
