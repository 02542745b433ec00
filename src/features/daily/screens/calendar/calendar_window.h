// The calendar: a pager of months above the Play button and the tabs. It takes input once it has celebrated
// what there is to celebrate: the star of the day just solved, then the cup of every completed month. While
// the star flies, a day can be chosen already, and a press on any button ends the flight.
#pragma once

#include "base/terms/global_signals.h"
#include "engine/controls/snap_pager.h"
#include "features/daily/packages/failures.h"
#include "features/daily/screens/calendar/calendar_parts.h"
#include "features/daily/screens/calendar/month_behaviour.h"
#include "features/daily/screens/cup_toast.h"
#include "features/daily/screens/play_button.h"
#include "ui/controls/tab_bar_controller.h"
#include "ui/lists/recycling_list.h"
#include "ui/windows/window_view_controller.h"

namespace daily {

struct DailyChallengeContext;

struct DailyChallengeCalendarWindowSettings {
  ui::Action OnSubscribe;                                     // each time that it begins to take input
  std::function<void(base::TabBarButtonType)> OnTabBarClick;  // when it has hidden itself for another tab
  ui::Action OnBackEscape;
  std::optional<Corners> StarCorners;  // where the star of a level just won stands
};

class DailyChallengeCalendarWindow final : public ui::AbstractWindowViewController,
                                           public ui::IOpen<DailyChallengeCalendarWindowSettings>,
                                           public ui::IShowAnimation,
                                           public ui::IHideAnimation {
 public:
  using Month = DailyChallengeCalendarMonthBehaviour;

  void Describe(engine::Fields& fields) override;
  std::string ScreenId() const override { return std::string(ScreenIds::Calendar); }
  void Open(DailyChallengeCalendarWindowSettings settings) override { _settings = std::move(settings); }
  void PlayShow(ui::Action showLogic, ui::Action onComplete) override;
  void PlayHide(ui::Action hideLogic, ui::Action onComplete) override;
  bool OnBackKey() override;

  engine::Node& GetPlayButtonRect() const { return _parts.play->node(); }
  Month* GetCurrentMonth() const;  // none while it is not on the screen
  void MoveToCurrentSlide(int index) { MoveTo(index, CalendarMoving::show_calendar); }

 private:
  void OnInit() override;
  void ShowLogic(ui::Action onComplete) override;
  void HideLogic(ui::Action onComplete) override;
  void OnSubscribe() override;
  void OnUnsubscribe() override;
  void ApplyLocalization(const std::string& languageCode) override;
  void OnOrientationChanged(ui::VardScreenOrientation orientation) override;
  void OnCalendarDataChanged();
  void OnAppPopupStateChanged(bool isOpen);
  void OnTabBarClick(base::TabBarButtonType tab);

  // calendar_pages.cpp
  void SetDataToScroll();
  void WireMonth(Month& month);
  Month* MonthAt(int index) const;
  void MoveTo(int index, CalendarMoving by);
  void OnMoveStarted(int index);
  void JumpCompleted(int index);
  void ShowBackdrop(bool isAnimated);
  void OnPlayButtonClick();
  void FollowDownloads();
  void GiveUpLoading(const DailyChallengeVardPopupData& popup, const core::IFallbackData* failure);

  // calendar_celebration.cpp
  engine::Routine Celebrate(std::optional<base::DateTime> solvedDay, ui::Action takeInput);
  engine::Routine FlyStar(base::DateTime date);
  void TakeOnlyDays(bool isOn);
  engine::Routine HandOutCup(int index, ui::Action takeInput);

  struct Parts {
    base::Ref<engine::SnapPager> pager;
    base::Ref<ui::RecyclingList> list;
    base::Ref<ui::VardButton> previous, next, play;
    base::Ref<DailyChallengePlayButton> playContent;
    base::Ref<PlayButtonLoading> loading;
    base::Ref<CalendarBackdrop> backdrop;
    base::Ref<StarFlight> flight;
    base::Ref<CupToast> toast;
    base::Ref<ui::TabBarController> tabBar;
    base::Ref<engine::Image> fade;
  } _parts;

  DailyChallengeContext* _context = nullptr;  // whose windows manager owns this
  DailyChallengeCalendarWindowSettings _settings;
  int _page = 0;                              // in view, or the goal of a move
  std::optional<CalendarMoving> _moveReason;  // of a move that code begins; none: a swipe
  bool _wasSubscribed = false;                // before a popup of the game covered it
  engine::Tween _fading;
  base::Subscription _heldForCelebration;  // the screen's rotation
  base::Subscription _heldForMove;
  base::Scope _whileShown;
  base::Scope _input;
};

}  // namespace daily
