#include "features/score_animation/screens/bar_score_animation.h"

#include "engine/motion/animate.h"
#include "ui/transitions/window_transitions.h"

namespace score_animation {

namespace {
constexpr float ScoreStartScale = 0.6f;
constexpr float ScoreEndScale = 0.9f;
// All durations are in seconds.
constexpr float DelayBeforeSwap = 0.9f;
constexpr float FadeDuration = 0.2f;
constexpr float GrowDuration = 0.4f;
constexpr float PauseDuration = 0.3f;
constexpr float ShrinkDuration = 0.3f;
}  // namespace

void BarScoreAnimation::Describe(engine::Fields& fields) {
  fields("copy", _scoreCopy);
  fields("text", _copyText);
}

void BarScoreAnimation::Initialize(engine::Node& score) {
  _barScore = score.Add<engine::OpacityGroup>();
  ResetAnimation();
}

void BarScoreAnimation::ShowAnimation(int newScoreValue, std::function<void()> writeScoreToBar) {
  constexpr base::Curve DefaultCurve = ui::AnimationCurves::DefaultCurve;
  _copyText->SetText(std::to_string(newScoreValue));
  ResetAnimation();
  _sequence = engine::MakeSequence(*this);
  _sequence.AppendInterval(DelayBeforeSwap)
      .Append(engine::FadeTo(*_barScore, 0, FadeDuration).SetEase(DefaultCurve))
      .Join(engine::FadeTo(*_scoreCopy, 1, FadeDuration).SetEase(DefaultCurve))
      .Join(engine::ScaleTo(_scoreCopy->node(), 1, GrowDuration).SetEase(engine::Ease::OutBack))
      .AppendInterval(PauseDuration)
      .Append(engine::ScaleTo(_scoreCopy->node(), ScoreEndScale, ShrinkDuration).SetEase(DefaultCurve))
      .Join(engine::FadeTo(*_scoreCopy, 0, FadeDuration).SetEase(DefaultCurve))
      .Join(engine::FadeTo(*_barScore, 1, ShrinkDuration).SetEase(DefaultCurve))
      .InsertCallback(DelayBeforeSwap + FadeDuration, std::move(writeScoreToBar));
}

void BarScoreAnimation::ResetAnimation() {
  _barScore->SetAlpha(1);
  _scoreCopy->SetAlpha(0);
  _scoreCopy->node().SetScale(ScoreStartScale);
  _sequence.Kill();
}

void BarScoreAnimation::SetScoreAnimationPosition(bool isCenter) {
  const float anchorX = isCenter ? 0.5f : 1;
  engine::Node& scoreCopy = _scoreCopy->node();
  scoreCopy.SetAnchors({{anchorX, 0}, {anchorX, 0}});
  scoreCopy.SetPivot({anchorX, 0.5f});
  scoreCopy.SetX(0);
}

}  // namespace score_animation
