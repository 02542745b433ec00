#include "features/score_animation/screens/bar_score_animation.h"

#include "engine/motion/animate.h"
#include "ui/windows/window_transitions.h"

namespace score_animation {

namespace {
constexpr float ScoreStartScale = 0.6f;
constexpr float ScoreEndScale = 0.9f;
// All durations are in seconds.
constexpr float StartWaitDuration = 0.9f;
constexpr float DurationSwap = 0.2f;
constexpr float DurationShow = 0.4f;
constexpr float WaitDuration = 0.3f;
constexpr float DurationHide = 0.3f;
}  // namespace

void BarScoreAnimation::Describe(engine::Fields& fields) {
  fields("copy", _animatedScore);
  fields("text", _text);
}

void BarScoreAnimation::Initialize(engine::Node& score) {
  _score = score.Add<engine::OpacityGroup>();
  ResetAnimation();
}

void BarScoreAnimation::ShowAnimation(int newScoreValue, std::function<void()> storeScore) {
  constexpr base::Curve NormalCurve = ui::AnimationCurves::DefaultCurve;
  _text->SetText(std::to_string(newScoreValue));
  ResetAnimation();
  _sequence = engine::MakeSequence(*this);
  _sequence.AppendInterval(StartWaitDuration)
      .Append(engine::FadeTo(*_score, 0, DurationSwap).SetEase(NormalCurve))
      .Join(engine::FadeTo(*_animatedScore, 1, DurationSwap).SetEase(NormalCurve))
      .Join(engine::ScaleTo(_animatedScore->node(), 1, DurationShow).SetEase(engine::Ease::OutBack))
      .AppendInterval(WaitDuration)
      .Append(engine::ScaleTo(_animatedScore->node(), ScoreEndScale, DurationHide).SetEase(NormalCurve))
      .Join(engine::FadeTo(*_animatedScore, 0, DurationSwap).SetEase(NormalCurve))
      .Join(engine::FadeTo(*_score, 1, DurationHide).SetEase(NormalCurve))
      .InsertCallback(StartWaitDuration + DurationSwap, std::move(storeScore));
}

void BarScoreAnimation::ResetAnimation() {
  _score->SetAlpha(1);
  _animatedScore->SetAlpha(0);
  _animatedScore->node().SetScale(ScoreStartScale);
  _sequence = {};  // doesn't stop a running sequence; StopAnimation() does that
}

void BarScoreAnimation::SetScoreAnimationPosition(bool isCenter) {
  const float anchorX = isCenter ? 0.5f : 1;
  engine::Node& animatedScore = _animatedScore->node();
  animatedScore.SetAnchors({{anchorX, 0}, {anchorX, 0}});
  animatedScore.SetPivot({anchorX, 0.5f});
  animatedScore.SetX(0);
}

}  // namespace score_animation
