// What the calendar has around its months: arrows and flares, the waiting Play button, and the star's flight.
#pragma once

#include "engine/motion/routine.h"
#include "features/daily/screens/small_views.h"
#include "features/daily/screens/ui_utils.h"
#include "ui/controls/vard_button.h"
#include "ui/packs/picture_holder.h"

namespace daily {

class CalendarBackdrop final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // previous, next, glow, flares: all groups
  void ShowMonth(bool isFirst, bool isLast, bool isCompleted, bool isAnimated);
  void ShowFlares(bool isCupShown);

 private:
  void Fade(engine::OpacityGroup& group, float alpha, bool isAnimated);

  base::Ref<engine::OpacityGroup> _previous;
  base::Ref<engine::OpacityGroup> _next;
  base::Ref<engine::OpacityGroup> _glow;
  base::Ref<engine::OpacityGroup> _flares;
};

// The Play button while its month is being downloaded: a spinner, and after a second a word about it.
class PlayButtonLoading final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // button, spinner, popover
  void Show(bool withPopover);
  void Hide();
  bool IsShown() const { return _isShown; }

 private:
  base::Ref<ui::VardButton> _button;
  base::Ref<engine::OpacityGroup> _spinner;
  base::Ref<engine::OpacityGroup> _popover;  // rests at (0, 0)
  bool _isShown = false;
  engine::Sequence _change;
};

// The sky of the result screen opens around its star, which then flies to its day.
class StarFlight final : public engine::Component {
 public:
  void Describe(engine::Fields& fields)
      override;  // star, preview (flies in its place), sky, veil (the sky's group), hole

  engine::Routine Fly(Corners from, base::DateTime date, std::function<Corners()> findDay);
  void Finish();  // at once

 private:
  base::Ref<engine::Node> _star;
  base::Ref<ui::PictureHolder> _preview;
  base::Ref<EveningSky> _sky;
  base::Ref<engine::OpacityGroup> _veil;
  base::Ref<engine::Node> _hole;
  engine::Sequence _opening;
  engine::Sequence _flight;
  engine::Tween _pause;
};

}  // namespace daily
