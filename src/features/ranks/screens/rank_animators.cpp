#include "features/ranks/screens/rank_animators.h"

#include "engine/motion/animate.h"

namespace ranks {

// --- shine

void WidgetRankBlickAnimator::Describe(engine::Fields& fields) {
  fields("blick", _blick);
  fields("blickMask", _blickMask);
}

engine::Sequence WidgetRankBlickAnimator::MakeShineAnimation(float seconds) {
  static constexpr base::Vec2 ShineStart{-15, -15}, ShineEnd{15, 15};
  return engine::MakeSequence(*this)
      .AppendCallback([this] {
        _blickMask->SetActive(true);
        _blick->SetPosition(ShineStart);
      })
      .Append(engine::MoveTo(*_blick, ShineEnd, seconds).From(ShineStart))
      .AppendCallback([this] { _blickMask->SetActive(false); });
}

void WidgetRankBlickAnimator::Animate(ui::Action onComplete) {
  _shineAnimation.Kill();
  _shineAnimation = MakeShineAnimation(0.7f);
  _shineAnimation.OnComplete([onComplete = std::move(onComplete)] { ui::Run(onComplete); });
}

// --- number

void WidgetRankAnimatorWithText::Describe(engine::Fields& fields) {
  WidgetRankBlickAnimator::Describe(fields);
  fields("currentRank", _currentRankText);
  fields("newRank", _newRankText);
  fields("ranks", _rankContainer);
  fields("container", _container);
  fields("maxScale", _maxScale);
}

void WidgetRankAnimatorWithText::SetRank(int rank) {
  _rankContainer->SetPosition({0, 0});
  _currentRankText->SetText(std::to_string(rank));
  _newRankText->SetText({});
}

engine::Tween WidgetRankAnimatorWithText::AnimateToRank(int rank) {
  constexpr float RankOffset = 26;
  constexpr float GrowDuration = 0.6f, SlideDuration = 0.4f, ShineDuration = 0.7f, ShrinkDuration = 0.5f;
  constexpr float FinalPause = 0.1f;
  const auto playShine = [this] { Animate(); };
  _newRankText->SetText(std::to_string(rank));
  _sequence.Kill();
  _sequence = engine::MakeSequence(*this);
  return _sequence
      .Append(engine::ScaleTo(*_container, _maxScale, GrowDuration).SetEase(engine::Ease::OutBack))
      .Append(engine::MoveYTo(*_rankContainer, RankOffset, SlideDuration))
      .AppendCallback(playShine)
      .AppendInterval(ShineDuration)
      .Append(engine::ScaleTo(*_container, 1, ShrinkDuration))
      .AppendInterval(FinalPause)
      // Reset both texts for the next animation. This causes no visible change.
      .AppendCallback([this, rank] { SetRank(rank); });
}

void WidgetRankAnimatorWithText::Stop() {
  WidgetRankBlickAnimator::Stop();
  _sequence.Kill();
}

// --- flip

void WidgetRankAnimator::Describe(engine::Fields& fields) {
  WidgetRankBlickAnimator::Describe(fields);
  fields("container", _container);
  fields("spriteMain", _spriteMain);
  fields("spriteAnim", _spriteAnim);
  fields("maxScale", _maxScale);
}

void WidgetRankAnimator::AppendHorizontalScaling(float mainWidth, float animatedWidth) {
  constexpr float Duration = 0.05f;
  _sequence.Append(engine::ScaleTo(*_spriteMain, {mainWidth, 1}, Duration))
      .Join(engine::ScaleTo(*_spriteAnim, {animatedWidth, 1}, Duration));
}

void WidgetRankAnimator::Animate(ui::Action onComplete) {
  constexpr float GrowDuration = 0.4f, ShrinkDuration = 0.5f, Pause = 0.1f, ShineDuration = 0.9f;
  _sequence.Kill();
  _sequence = engine::MakeSequence(*this);
  _sequence.Append(engine::ScaleTo(*_container, _maxScale, GrowDuration)).AppendCallback([this] {
    _spriteAnim->SetActive(true);
  });
  const auto turnSideways = [this] { AppendHorizontalScaling(0.1f, 0.6f); };
  const auto turnToFront = [this] { AppendHorizontalScaling(1, 1); };
  turnSideways();
  _sequence.AppendCallback([this] { UpdateRankValue(); });
  turnToFront();
  _sequence.AppendInterval(Pause);
  turnSideways();
  turnToFront();
  _sequence.AppendCallback([this] { _spriteAnim->SetActive(false); })
      .Append(engine::ScaleTo(*_container, 1, ShrinkDuration))
      .AppendInterval(Pause)
      .AppendCallback([onComplete = std::move(onComplete)] { ui::Run(onComplete); })
      .Append(MakeShineAnimation(ShineDuration));
}

}  // namespace ranks
