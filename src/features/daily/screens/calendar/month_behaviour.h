// One page of the calendar. It shows the name of the month, the number of solved days, the month's cup, the
// weekdays and six rows of days. It also knows which day is selected.
#pragma once

#include <functional>

#include "features/daily/rules/calendar_data_controller.h"
#include "features/daily/screens/calendar/day_behaviour.h"
#include "features/daily/screens/cup_image.h"
#include "features/daily/screens/ui_utils.h"

namespace daily {

class DailyChallengeCalendarMonthInfo final : public engine::Component {
 public:
  // Fields: month, progress, star, image (the last two are icons, of which only the one for the current
  // variant is visible)
  void Describe(engine::Fields& fields) override;
  void UpdateProgress(base::DateTime month, int completedDays, bool useCustomImageForDays);
  // Updates the panel without an animation and calls `onComplete` immediately.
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
  void UpdateMonthInfoPanelWithAnimation(const std::function<void()>& onComplete);  // also updates the days
  const DailyChallengeCalendarMonthData& Data() const { return *_page; }
  const Day& SelectedDay() const;                    // the first day of the month if none is selected
  Corners GetDayCorners(base::DateTime date) const;  // zeros if the day isn't on this page
  // Shows the star of a day after its animation. If the player has tapped another day in the meantime, that
  // day stays selected.
  void UpdateDayStateAfterStarAnimation(base::DateTime date);

  DailyChallengeCupImage& CupImage() const { return *_cup; }
  void SetCupImageRequired(bool isRequired);

  // Lets the days grow and shrink one after another. The colour of the cup then doesn't change until
  // EnableCupAfterCupAnimation is called.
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
  base::Ref<Day> _tapped;  // the day that the player has tapped since the days were last updated, or null
  bool _isCupAnimation = false;
};

}  // namespace daily
