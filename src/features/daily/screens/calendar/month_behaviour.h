// One page of the calendar: the month's cup, its name and count of stars, the weekdays and six weeks. It
// knows which day is selected.
#pragma once

#include <functional>

#include "features/daily/rules/calendar_data_controller.h"
#include "features/daily/screens/calendar/day_behaviour.h"
#include "features/daily/screens/cup_image.h"
#include "features/daily/screens/ui_utils.h"

namespace daily {

class DailyChallengeCalendarMonthInfo final : public engine::Component {
 public:
  // month, progress, star, image (the icons of the two variants)
  void Describe(engine::Fields& fields) override;
  void UpdateProgress(base::DateTime month, int completedDays, bool useCustomImageForDays);
  // This panel has no animation, so `onComplete` runs inside the call.
  void UpdateProgressWithAnimation(base::DateTime month, int completedDays, bool useCustomImageForDays,
                                   const std::function<void()>& onComplete);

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
  void UpdateMonthInfoPanelWithAnimation(const std::function<void()>& onComplete);  // the days too
  const DailyChallengeCalendarMonthData& Data() const { return *_page; }
  const Day& SelectedDay() const;                    // the first one when none is
  Corners GetDayCorners(base::DateTime date) const;  // zeros for a day of another month
  // Keeps the day that was tapped meanwhile.
  void UpdateDayStateAfterStarAnimation(base::DateTime date);

  DailyChallengeCupImage& CupImage() const { return *_cup; }
  void SetCupImageRequired(bool isRequired);

  // A wave runs through the days. From then on the cup keeps its colour until it is given back.
  engine::Routine CupAnimation();
  void DisableCupForCupAnimation() { _cup->SetCupObjectActive(false); }
  void EnableCupAfterCupAnimation();

 private:
  void MakeDays();
  void UpdateDays();
  void Select(Day& day);
  void PlaceMarker();
  void UpdateImageColor();

  struct Templates {
    engine::Template week, weekday, starDay, imageDay, emptyDay;
  } _templates;
  base::Ref<DailyChallengeCupImage> _cup;
  base::Ref<DailyChallengeCalendarMonthInfo> _info;
  base::Ref<engine::Node> _weekdays;
  base::Ref<engine::Node> _weeks;
  base::Ref<engine::Image> _marker;

  Page _page;
  DailyChallengeCalendarDayColorConfig _colours;
  std::vector<base::Ref<Day>> _days;
  base::Ref<Day> _selected;
  base::Ref<Day> _tapped;  // since the days were last updated
  bool _isCupAnimation = false;
};

}  // namespace daily
