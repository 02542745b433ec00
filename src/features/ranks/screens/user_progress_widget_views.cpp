#include "features/ranks/screens/user_progress_widget_views.h"

#include "base/text.h"
#include "core/scene/frames.h"
#include "engine/motion/animate.h"

namespace ranks {

namespace {
constexpr float CountUpDuration = 0.6f;

float GetFraction(int xp, int maxXp) {
  return static_cast<float>(xp) / static_cast<float>(maxXp);
}
}  // namespace

// --- base class

void UserProgressWidgetBaseView::Describe(engine::Fields& fields) {
  fields.Optional("counter", _newXpCounter);
  fields("experience", _experienceText);
}

void UserProgressWidgetBaseView::Init(UserProgressWidgetData data, bool withAnimation) {
  Dispose();
  _data = std::move(data);
  _withAnimation = withAnimation;
  if (_newXpCounter) _newXpCounter->SetXp(_data.Gain());
  OnInit(withAnimation ? _data.Last : _data.Now);
}

void UserProgressWidgetBaseView::Animate() {
  if (!_withAnimation) return;
  if (!_newXpCounter) return OnAnimate();
  _newXpCounter->Move(_data.StartupDelay, WhileAlive([this] { OnAnimate(); }));
}

void UserProgressWidgetBaseView::Dispose() {
  if (_newXpCounter) _newXpCounter->Stop();
  OnDispose();
}

// --- experience

void UserProgressWidgetExperienceView::Describe(engine::Fields& fields) {
  UserProgressWidgetBaseView::Describe(fields);
  fields("badge", _rankAnimator);
  fields("textContainer", _textContainer);
  fields("maxScale", _maxScale);
}

void UserProgressWidgetExperienceView::OnAnimate() {
  _sequence.Kill();
  _rankAnimator->Animate();
  const auto showProgress = [this](float gained) {
    ShowXp(Data().Last.Experience + base::RoundToInt(gained));
  };
  _sequence = engine::MakeSequence(*this);
  _sequence
      .Append(engine::Animate(*this, 0, static_cast<float>(Data().Gain()), CountUpDuration, showProgress))
      .Append(engine::ScaleTo(*_textContainer, _maxScale, 0.4f).SetLoops(2, engine::LoopKind::BackAndForth));
}

void UserProgressWidgetExperienceView::OnDispose() {
  _sequence.Kill();
  if (_rankAnimator) _rankAnimator->Stop();
}

// --- rank

void UserProgressWidgetRankView::Describe(engine::Fields& fields) {
  UserProgressWidgetBaseView::Describe(fields);
  fields("badge", _rankAnimator);
  fields("bar", _progressBar);
}

void UserProgressWidgetRankView::ShowXp(int xp, int maxXp) {
  ShowExperience(base::Format("{0}/{1}", xp, maxXp));
}

void UserProgressWidgetRankView::OnInit(const UserProgressData& progressData) {
  const int requiredExperience = Data().Settings.ExperienceToNextRank(progressData.Rank);
  _rankAnimator->SetRank(progressData.Rank);
  ShowXp(progressData.ExperienceInRank, requiredExperience);
  _progressBar->SetProgress(GetFraction(progressData.ExperienceInRank, requiredExperience));
}

// Plays the animation in a coroutine that continues even while another window hides the screen.
void UserProgressWidgetRankView::OnAnimate() {
  _routine.Stop();
  _routine = core::CoroutineManager::StartCor(Play(Data().Steps()));
}

engine::Routine UserProgressWidgetRankView::Play(std::vector<AnimationSequenceItem> steps) {
  constexpr float NoDelay = 0;
  constexpr float PauseWhenFull = 0.6f;
  constexpr float EmptyingDuration = 0.2f;
  for (const AnimationSequenceItem& step : steps) {
    const auto showProgress = [this, maxXp = step.MaxXp](float fillFraction) {
      ShowXp(base::RoundToInt(fillFraction * static_cast<float>(maxXp)), maxXp);
    };
    const engine::Tween filling =
        _progressBar->MoveProgress(GetFraction(step.Xp, step.MaxXp), CountUpDuration, NoDelay, showProgress);
    co_await filling;
    if (!step.Rank) continue;
    const engine::Tween rankChange = _rankAnimator->AnimateToRank(*step.Rank);
    co_await engine::Seconds(PauseWhenFull);
    ShowXp(0, step.MaxXp);
    const engine::Tween emptying = _progressBar->MoveProgress(0, EmptyingDuration);
    co_await emptying;
    ShowXp(0, Data().Settings.ExperienceToNextRank(*step.Rank));
    co_await rankChange;
  }
}

void UserProgressWidgetRankView::OnDispose() {
  _routine.Stop();
  if (_rankAnimator) _rankAnimator->Stop();
  if (_progressBar) _progressBar->Stop();
}

}  // namespace ranks
