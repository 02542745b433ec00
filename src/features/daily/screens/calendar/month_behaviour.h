// One page of the daily challenge's calendar: a month with its cup and days.
#pragma once

#include <functional>

#include "features/daily/rules/calendar_data_controller.h"
#include "features/daily/screens/calendar/day_behaviour.h"
#include "features/daily/screens/cup_image.h"
#include "features/daily/screens/ui_utils.h"

namespace daily {

class DailyChallengeCalendarMonthInfo final : public engine::Component {
 public:
  // Fields: month, progress, and the icons star and image, of which only one is visible.
  void Describe(engine::Fields& fields) override;
  void UpdateProgress(base::DateTime month, int completedDays, bool useCustomImageForDays);

  // Currently unused
  void UpdateProgressWithAnimation(base::DateTime month, int completedDays, bool useCustomImageForDays,
                                   const std::function<void()>& onComplete) {
    UpdateProgress(month, completedDays, useCustomImageForDays);
    if (onComplete) onComplete();
  }

 private:
  base::Ref<ui::LocalizedText> _month;
  base::Ref<ui::LocalizedText> _progress;
  base::Ref<engine::Node> _star;
  base::Ref<engine::Node> _image;
};

class DailyChallengeCalendarMonthBehaviour final : public engine::Component {
 public:
  using Day = DailyChallengeCalendarDayAbstractBehaviour;
  using Page = DailyChallengeCalendarDataController::Page;

  void Describe(engine::Fields& fields) override;

  void SetData(Page page);
  const DailyChallengeCalendarMonthData& Data() const { return *_page; }
  const Day& SelectedDay() const;                    // the first day of the month if none is selected
  Corners GetDayCorners(base::DateTime date) const;  // zeros if the page doesn't contain the day
  // Shows a day's star after the flying star has reached it.
  void UpdateDayStateAfterStarAnimation(base::DateTime date);

  DailyChallengeCupImage& CupImage() const { return *_cup; }
  void SetCupImageRequired(bool isRequired);

  // Celebrates that the player has won the month's cup: the days grow and shrink one after another.
  engine::Routine CupAnimation();
  void DisableCupForCupAnimation() { _cup->SetCupObjectActive(false); }
  void EnableCupAfterCupAnimation();

  // Currently unused
  void UpdateMonthInfoPanelWithAnimation(const std::function<void()>& onComplete) {
    ShowDaysAndProgress();
    if (onComplete) onComplete();
  }

 private:
  void ShowDaysAndProgress();
  void CreateDays();
  void SubscribeToDay(Day& day);
  void ResetDaysAndSelection();
  void PlaceVisitor();
  void SelectDay(Day& day);
  void UpdateImageColor();

  struct Templates {
    engine::Template week, weekday, starDay, imageDay, emptyDay;
  } _templates;
  base::Ref<DailyChallengeCupImage> _cup;
  base::Ref<DailyChallengeCalendarMonthInfo> _info;
  base::Ref<engine::Node> _weekdays;
  base::Ref<engine::Node> _weeks;
  base::Ref<engine::Image> _selectionMarker;
  base::Ref<engine::Node> _visitor;  // a picture in the space after the last day

  Page _page;
  std::vector<base::Ref<Day>> _days;
  base::Ref<Day> _selectedDay;
  base::Ref<Day> _tappedDay;  // the day tapped since the days were last updated, or null
  bool _isCupAnimation = false;
};

}  // namespace daily
