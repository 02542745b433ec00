#include "features/ranks/screens/rank_animators.h"

#include "engine/motion/animate.h"

namespace ranks {

// --- shine

void BadgeShine::Describe(engine::Fields& fields) {
  fields("blick", Blick);
  fields("blickMask", BlickMask);
}

engine::Sequence BadgeShine::MakeAnimation(engine::Component& owner, float seconds) const {
  static constexpr base::Vec2 ShineStart{-15, -15}, ShineEnd{15, 15};
  return engine::MakeSequence(owner)
      .AppendCallback([shine = *this] {
        shine.BlickMask->SetActive(true);
        shine.Blick->SetPosition(ShineStart);
      })
      .Append(engine::MoveTo(*Blick, ShineEnd, seconds).From(ShineStart))
      .AppendCallback([mask = BlickMask] { mask->SetActive(false); });
}

void WidgetRankBlickAnimator::Animate(ui::Action onComplete) {
  constexpr float ShineDuration = 0.7f;
  Stop();
  _sequence = _shine.MakeAnimation(*this, ShineDuration);
  _sequence.OnComplete([onComplete = std::move(onComplete)] { ui::Run(onComplete); });
}

// --- number

void WidgetRankAnimatorWithText::Describe(engine::Fields& fields) {
  _shine.Describe(fields);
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
  const auto playShine = [this] {
    _shineAnimation.Kill();
    _shineAnimation = _shine.MakeAnimation(*this, ShineDuration);
  };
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
  _shineAnimation.Kill();
  _sequence.Kill();
}

// --- flip

void WidgetRankAnimator::Describe(engine::Fields& fields) {
  _shine.Describe(fields);
  fields("container", _container);
  fields("spriteMain", _spriteMain);
  fields("spriteAnim", _spriteAnim);
  fields("maxScale", _maxScale);
}

void WidgetRankAnimator::Animate(ui::Action onComplete) {
  constexpr float GrowDuration = 0.4f, ShrinkDuration = 0.5f, Pause = 0.1f, ShineDuration = 0.9f;
  _sequence.Kill();
  _sequence = engine::MakeSequence(*this);
  _sequence.Append(engine::ScaleTo(*_container, _maxScale, GrowDuration)).AppendCallback([this] {
    _spriteAnim->SetActive(true);
  });
  const auto turn = [this](float mainWidth, float animatedWidth) {
    constexpr float TurnDuration = 0.05f;
    _sequence.Append(engine::ScaleTo(*_spriteMain, {mainWidth, 1}, TurnDuration))
        .Join(engine::ScaleTo(*_spriteAnim, {animatedWidth, 1}, TurnDuration));
  };
  const auto turnSideways = [&] { turn(0.1f, 0.6f); };
  const auto turnToFront = [&] { turn(1, 1); };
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
      .Append(_shine.MakeAnimation(*this, ShineDuration));
}

}  // namespace ranks
