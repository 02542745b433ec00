#include "menu/banners/banner_animation.h"

#include "engine/engine.h"
#include "engine/motion/animate.h"

namespace menu {

using engine::Ease;

BannerAnimation::BannerAnimation(engine::Node& banner, engine::OpacityGroup* group, float seconds)
    : _banner(banner),
      _group(group ? group : banner.GetInChildren<engine::OpacityGroup>()),
      _seconds(seconds) {}

engine::Sequence& BannerAnimation::StartSequence() {
  _sequence = _banner->engine().GetTweens().AddSequence();
  _sequence.SetUnscaled().LinkTo(*_banner);
  return _sequence;
}

void BannerAnimation::SetShown(bool isShown) {
  if (_group) {
    _group->SetAlpha(isShown ? 1 : 0);
    _group->SetBlocksInput(true);
  }
  if (!_banner) return;
  if (isShown) _banner->SetScale(1);
  _banner->SetActive(isShown);
}

void BannerAnimation::Show(bool animated, ui::Action callback) {
  DoFinalize();
  const bool canAnimate = animated && _banner && !_banner->IsSelfActive();
  if (!canAnimate) {
    SetShown(true);
    BannerShown.Invoke();
    return ui::Run(callback);
  }
  _banner->SetActive(true);
  if (_group) _group->SetBlocksInput(false);
  AddEntrance(StartSequence());
  _sequence.OnComplete([this, callback = std::move(callback)] {
    SetShown(true);
    ui::Run(callback);
  });
  BannerShown.Invoke();
}

void BannerAnimation::Hide(bool animated, ui::Action callback) {
  DoFinalize();
  const auto finishHiding = [this, callback = std::move(callback)] {
    SetShown(false);
    BannerHidden.Invoke();
    ui::Run(callback);
  };
  const bool canAnimate = animated && _banner && _banner->IsSelfActive() && _group;
  if (!canAnimate) return finishHiding();
  _group->SetBlocksInput(false);
  StartSequence()
      .Append(engine::FadeTo(*_group, 0, _seconds).From(1.0f).SetEase(Ease::InOutQuad))
      .OnComplete(finishHiding);
}

void BannerAnimation::ChangeView(engine::Node& from, engine::Node& to, ui::Action onSwitched,
                                 ui::Action callback) {
  const bool isAlreadySwitched = to.IsSelfActive() && !from.IsSelfActive();
  if (isAlreadySwitched) return ui::Run(callback);
  DoFinalize();
  const auto switchViews = [from = base::Ref(from), to = base::Ref(to), onSwitched] {
    if (from) from->SetActive(false);
    if (to) to->SetActive(true);
    ui::Run(onSwitched);
  };
  if (!_group || !_banner) {
    switchViews();
    return ui::Run(callback);
  }
  StartSequence()
      .Append(engine::FadeTo(*_group, 0, _seconds).From(1.0f))
      .AppendCallback(switchViews)
      .Append(engine::FadeTo(*_group, 1, _seconds))
      .OnComplete(std::move(callback));
}

void DefaultBannerAnimation::AddEntrance(engine::Sequence& sequence) {
  constexpr float StartScale = 1.3f;
  const base::Vec2 scale = _banner->Scale();
  sequence.Append(
      engine::ScaleTo(*_banner, scale, _seconds).From(scale * StartScale).SetEase(Ease::InOutQuad));
  if (_group) sequence.Join(engine::FadeTo(*_group, 1, _seconds).From(0.0f).SetEase(Ease::InOutQuad));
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
  if (_group) sequence.Insert(0, engine::FadeTo(*_group, 1, _seconds).From(StartAlpha).SetEase(Ease::Linear));
}

}  // namespace menu
