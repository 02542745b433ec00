#include "features/avatars/screens/avatars_window_blackout.h"

#include "engine/motion/animate.h"

namespace avatars {

namespace {
constexpr float ScreenFadeDuration = 0.3f;
}

void AvatarsWindowBlackout::Describe(engine::Fields& fields) {
  fields("content", _content);
  fields("blackout", _blackout);
}

engine::Tween AvatarsWindowBlackout::GetShowBlackoutTween(float duration) {
  SetBlackoutShown(true);
  _blackout->SetAlpha(0);
  return engine::FadeTo(*_blackout, 1, duration);
}

engine::Tween AvatarsWindowBlackout::GetHideBlackoutTween(float duration) {
  return engine::FadeTo(*_blackout, 0, duration).OnComplete([this] { SetBlackoutShown(false); });
}

void AvatarsScreenAnimation::PlayShow(ui::Action showLogic, ui::Action onComplete) {
  _tween.Complete();
  ui::Run(showLogic);
  _blackout->SetBlackoutShown(true);
  _tween = _blackout->GetHideBlackoutTween(ScreenFadeDuration).OnComplete(std::move(onComplete));
}

void AvatarsScreenAnimation::PlayHide(ui::Action hideLogic, ui::Action onComplete) {
  _tween.Complete();
  _tween = _blackout->GetShowBlackoutTween(ScreenFadeDuration).OnComplete([hideLogic, onComplete] {
    ui::Run(hideLogic);
    ui::Run(onComplete);
  });
}

void AvatarsWindowTransitionWithBlackout::Transition(engine::Node* oldWindow, engine::Node* newWindow,
                                                     ui::Action onComplete) {
  _sequence.Complete();
  const bool isForward = _type == ui::VardTransitionType::Forward;
  if (!isForward && _type != ui::VardTransitionType::Back) throw std::invalid_argument("type");
  const engine::Node* window = isForward ? newWindow : oldWindow;
  auto* blackout = window ? window->Get<AvatarsWindowBlackout>() : nullptr;
  if (!blackout) return ui::Run(onComplete);

  // Bring the window with the blackout to the front. When going back, the blackout belongs to the old window,
  // which would otherwise be hidden behind the new one.
  blackout->node().SetAsLastSibling();
  blackout->SetContentShown(!isForward);
  blackout->SetBlackoutColor(_blackoutColor);
  _sequence = engine::MakeSequence(*blackout);
  _sequence.Append(blackout->GetShowBlackoutTween(_halfDuration))
      .AppendCallback([blackout, isForward] { blackout->SetContentShown(isForward); })
      .Append(blackout->GetHideBlackoutTween(_halfDuration))
      .OnComplete(std::move(onComplete));
}

}  // namespace avatars
