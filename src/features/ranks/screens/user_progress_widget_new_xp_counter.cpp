#include "features/ranks/screens/user_progress_widget_new_xp_counter.h"

#include "engine/motion/animate.h"

namespace ranks {

void UserProgressWidgetNewXpCounter::Describe(engine::Fields& fields) {
  fields("text", _xpText);
  fields("place", _place);
  fields("group", _group);
}

void UserProgressWidgetNewXpCounter::SetXp(int xp) {
  _xp = xp;
  _xpText->SetText("+" + std::to_string(xp));
  node().SetActive(false);
}

void UserProgressWidgetNewXpCounter::Move(float startupDelay, ui::Action onComplete) {
  constexpr float StepDuration = 0.4f;
  constexpr float PauseDuration = 0.3f;
  if (_xp == 0) return ui::Run(onComplete);
  Stop();
  node().SetScale(0);
  _group->SetAlpha(0);
  node().SetActive(true);
  _sequence = engine::MakeSequence(*this);
  _sequence.AppendInterval(startupDelay)
      .Append(engine::ScaleTo(node(), 1, StepDuration).SetEase(engine::Ease::OutBack))
      .Join(engine::FadeTo(*_group, 1, StepDuration))
      .AppendInterval(PauseDuration)
      .Append(engine::MoveTo(node(), _place->Position(), StepDuration))
      .Join(engine::FadeTo(*_group, 0, StepDuration))
      .OnComplete(std::move(onComplete));
}

}  // namespace ranks
