#include "features/daily/screens/calendar/calendar_backdrop.h"

#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "engine/scene/fields.h"

namespace daily {

void CalendarBackdrop::Describe(engine::Fields& fields) {
  fields("previous", _previous);
  fields("next", _next);
  fields("glow", _glow);
  fields("flares", _flares);
}

void CalendarBackdrop::Fade(engine::OpacityGroup& group, float alpha, bool isAnimated) {
  engine().GetTweens().KillAll(group);
  if (isAnimated)
    engine::FadeTo(group, alpha, 0.2f).SetEase(engine::Ease::InOutSine);
  else
    group.SetAlpha(alpha);
}

void CalendarBackdrop::ShowMonth(bool isFirst, bool isLast, bool isCompleted, bool isAnimated) {
  Fade(*_previous, isFirst ? 0 : 1, isAnimated);
  Fade(*_next, isLast ? 0 : 1, isAnimated);
  Fade(*_glow, isCompleted ? 1 : 0.5f);
}

void CalendarBackdrop::ShowFlares(bool isCupShown) {
  Fade(*_flares, isCupShown ? 1 : 0);
}

}  // namespace daily
