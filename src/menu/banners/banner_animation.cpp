#include "menu/banners/banner_animation.h"

#include "engine/engine.h"
#include "engine/motion/animate.h"

namespace menu {

using engine::Ease;

BannerAnimation::BannerAnimation(engine::Node& banner, engine::OpacityGroup* group, float seconds)
    : _banner(banner),
      _opacityGroup(group ? group : banner.GetInChildren<engine::OpacityGroup>()),
      _seconds(seconds) {}

engine::Sequence& BannerAnimation::StartSequence() {
  _sequence = _banner->engine().GetTweens().AddSequence();
  _sequence.SetUnscaled().LinkTo(*_banner);
  return _sequence;
}

void BannerAnimation::ApplyFinalState(bool isShown) {
  if (_opacityGroup) {
    _opacityGroup->SetAlpha(isShown ? 1 : 0);
    _opacityGroup->SetAcceptsTouches(true);
  }
  if (!_banner) return;
  if (isShown) _banner->SetScale(1);
  _banner->SetActive(isShown);
}

void BannerAnimation::Show(bool animated, ui::Action onComplete) {
  _sequence.Complete();
  const bool canAnimate = animated && _banner && !_banner->IsSelfActive();
  if (!canAnimate) {
    ApplyFinalState(true);
    BannerShown.Invoke();
    return ui::Run(onComplete);
  }
  _banner->SetActive(true);
  if (_opacityGroup) _opacityGroup->SetAcceptsTouches(false);
  AddEntrance(StartSequence());
  _sequence.OnComplete([this, onComplete = std::move(onComplete)] {
    ApplyFinalState(true);
    ui::Run(onComplete);
  });
  BannerShown.Invoke();
}

void BannerAnimation::Hide(bool animated, ui::Action onComplete) {
  _sequence.Complete();
  const auto finishHiding = [this, onComplete = std::move(onComplete)] {
    ApplyFinalState(false);
    BannerHidden.Invoke();
    ui::Run(onComplete);
  };
  const bool canAnimate = animated && _banner && _banner->IsSelfActive() && _opacityGroup;
  if (!canAnimate) return finishHiding();
  _opacityGroup->SetAcceptsTouches(false);
  StartSequence()
      .Append(engine::FadeTo(*_opacityGroup, 0, _seconds).From(1.0f).SetEase(Ease::InOutQuad))
      .OnComplete(finishHiding);
}

void BannerAnimation::ChangeView(engine::Node& from, engine::Node& to, ui::Action onSwitched,
                                 ui::Action onComplete) {
  const bool isAlreadySwitched = to.IsSelfActive() && !from.IsSelfActive();
  if (isAlreadySwitched) return ui::Run(onComplete);
  _sequence.Complete();
  const auto switchViews = [from = base::Ref(from), to = base::Ref(to), onSwitched] {
    if (from) from->SetActive(false);
    if (to) to->SetActive(true);
    ui::Run(onSwitched);
  };
  if (!_opacityGroup || !_banner) {
    switchViews();
    return ui::Run(onComplete);
  }
  StartSequence()
      .Append(engine::FadeTo(*_opacityGroup, 0, _seconds).From(1.0f))
      .AppendCallback(switchViews)
      .Append(engine::FadeTo(*_opacityGroup, 1, _seconds))
      .OnComplete(std::move(onComplete));
}

void DefaultBannerAnimation::AddEntrance(engine::Sequence& sequence) {
  constexpr float StartScale = 1.3f;
  const base::Vec2 scale = _banner->Scale();
  sequence.Append(
      engine::ScaleTo(*_banner, scale, _seconds).From(scale * StartScale).SetEase(Ease::InOutQuad));
  if (_opacityGroup)
    sequence.Join(engine::FadeTo(*_opacityGroup, 1, _seconds).From(0.0f).SetEase(Ease::InOutQuad));
}

void BannerAnimationWithCallbacks::AddEntrance(engine::Sequence& sequence) {
  constexpr base::Vec2 StartScale{0.5f, 0.5f};
  constexpr float LargestScale = 1.05f;
  constexpr float StartAlpha = 0.15f;
  constexpr float GrowingFraction = 0.7f;
  sequence
      .Append(engine::ScaleTo(*_banner, LargestScale, _seconds * GrowingFraction)
                  .From(StartScale)
                  .SetEase(Ease::Linear))
      .Append(engine::ScaleTo(*_banner, 1, _seconds * (1 - GrowingFraction)).SetEase(Ease::Linear));
  if (_opacityGroup)
    sequence.Insert(0, engine::FadeTo(*_opacityGroup, 1, _seconds).From(StartAlpha).SetEase(Ease::Linear));
}

}  // namespace menu
