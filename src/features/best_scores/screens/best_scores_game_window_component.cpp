/*
 * Keeps the header's score and the bar's target up to date during a level, and starts a
 * celebration once the score exceeds the target. Each score change goes through OnScoreChanged(),
 * which either writes the number or calls Celebrate(). That locks the game and plays the
 * animation, whose end leads to OnBeatScoreComplete(), where a further celebration may start
 * before the lock is released. _target is looked up at the start of a level and again with every
 * celebration.
 */
#include "features/best_scores/screens/best_scores_game_window_component.h"

#include "core/scene/frames.h"
#include "features/best_scores/screens/best_scores_texts.h"
#include "ui/texts/localization_extension.h"
#include "ui/texts/short_number.h"
#include "ui/windows/windows_manager.h"

namespace best_scores {

namespace {
constexpr int MaximumDigitsInBar = 6;
}

void BestScoresGameWindowComponent::OnInitialize() {
  // The view outlives a single initialization: it is created only if there is none yet, while the
  // two flags below start afresh each time.
  if (!_celebrationView) {
    engine::Node& parent = *View().node().FindDeep("above");
    _celebrationView = engine::Template("layouts/best_scores/record").Make<BestScoresGameScreenView>(parent);
  }
  _isLevelSolved = false;
  _isLockedUntilPopupCloses = false;
  // In the player's first level, best scores only become available after the header has been created.
  if (_services.Scores.Available()) View().Header().ShowScoreInsteadOfTitle(true);

  Listen(_services.Scores.LevelStarted, [this] { OnLevelStarted(); });
  Listen(Window().Bar.ViewChanged, [this] { OnBarViewChanged(); });
  Listen(_services.Signals.PreLevelResolved, [this] {
    // Has to come before the flag is set, because OnScoreChanged() ignores every score of a solved
    // level. In the reverse order, a record broken by the last points wouldn't be celebrated.
    OnScoreChanged(Board().Data().Statistics.Score);
    _isLevelSolved = true;
  });
  OnLevelStarted();
}

void BestScoresGameWindowComponent::OnUnInitialize() {
  if (_celebrationView) _celebrationView->Stop();
  // Stop() doesn't call OnComplete, so OnBeatScoreComplete() won't run and the record animation
  // has to be ended here.
  _services.Scores.AbandonRecordAnimation();
}

void BestScoresGameWindowComponent::Subscribe() {
  _subscriptions.Clear();
  const bool skipsCurrentScore = true;
  _subscriptions.Listen(
      Window().Bar.Model().Score, [this](int score) { OnScoreChanged(score); }, skipsCurrentScore);
  // This function is also called when a popup above the window has closed.
  const auto unlockAndUpdateScore = [this] {
    const bool wasKeptLockedByPopup = std::exchange(_isLockedUntilPopupCloses, false);
    // Unlocks before the score is updated, because OnScoreChanged() may start a new celebration,
    // whose lock would otherwise be released at once.
    if (wasKeptLockedByPopup) LockGame(false);
    OnScoreChanged(DisplayedScore());
  };
  // Wait a frame, because the lock can't be changed until all parts of the window have subscribed.
  core::RunNextFrame(_subscriptions.WhileAlive(unlockAndUpdateScore));
}

void BestScoresGameWindowComponent::UnSubscribe() {
  _subscriptions.Clear();
}

// --- score to beat

GetBestScoreArgs BestScoresGameWindowComponent::MakeScoreArgs() const {
  return {Window().Settings.LevelConfig.Difficulty, _services.Scores.LevelStartedDateTime()};
}

// Uses the actual score, because the displayed one may still be counting up.
std::optional<ScoreTarget> BestScoresGameWindowComponent::FindTarget() const {
  return _services.Scores.GetScoreTarget(MakeScoreArgs(), Board().Data().Statistics.Score);
}

void BestScoresGameWindowComponent::OnLevelStarted() {
  const auto lowestTarget = _services.Scores.GetScoreTarget(MakeScoreArgs(), 0);
  // The cup marks a level in which a record has already been beaten. If the target for a score of
  // 0 is 500, a displayed score of 501 shows the cup, but 500 doesn't.
  View().ScoreView().CupImage->node().SetActive(lowestTarget && lowestTarget->Score < DisplayedScore());
  View().ScoreView().Score->SetText(ui::FormatWithSeparators(DisplayedScore()));
  _target = FindTarget();
  UpdateBarScore();
}

void BestScoresGameWindowComponent::UpdateBarScore() {
  if (!_target) return Window().Bar.UpdateTargetScore(false, {}, {});
  Window().Bar.UpdateTargetScore(true, ui::GetLocalization(_services.Texts, GameScreenKey(_target->Type)),
                                 ui::StringFormatUtils::GetShort(_target->Score, MaximumDigitsInBar,
                                                                 &_services.Texts.NumberFormatter()));
}

void BestScoresGameWindowComponent::OnBarViewChanged() {
  // The celebration refers to nodes of the bar's view, so it is ended before the target is written
  // to the changed view.
  _celebrationView->Complete();
  UpdateBarScore();
}

// --- new record

void BestScoresGameWindowComponent::OnScoreChanged(int score) {
  if (_isLevelSolved || !Level() || !_services.Scores.Available()) return;
  // Equalling the target isn't enough: with a target of 500, a score of 500 is just displayed and
  // 501 is celebrated. In that case the new text is left to the celebration, which receives the
  // formatted score.
  if (_target && _target->Score < score) return Celebrate(score);
  View().ScoreView().Score->SetText(ui::FormatWithSeparators(score));
}

void BestScoresGameWindowComponent::Celebrate(int score) {
  // Reads the type of the beaten target as a fallback, so this must happen before _target is
  // replaced by the next one.
  const BestScoreType record = _services.Scores.IsHighScore(score).value_or(_target->Type);
  _target = FindTarget();
  _services.Scores.StartRecordAnimation();
  LockGame(true);
  const game::InGameBarView& bar = *Window().Bar.View();
  _celebrationView->Play(
      {.RecordKey = CelebrationKey(record),
       .Score = ui::FormatWithSeparators(score),
       .ScoreView = View().ScoreView(),
       .Bar = bar.node(),
       .TargetLabel = bar.TargetScore().node(),
       .ShowNextTarget = _target ? std::function<void()>([this] { UpdateBarScore(); }) : nullptr,
       .OnComplete = WhileAlive([this] { OnBeatScoreComplete(); })});
}

void BestScoresGameWindowComponent::OnBeatScoreComplete() {
  UpdateBarScore();
  // OnScoreChanged() does nothing once the level is solved, so the final score is written
  // directly.
  if (_isLevelSolved)
    View().ScoreView().Score->SetText(ui::FormatWithSeparators(Board().Data().Statistics.Score));
  else
    OnScoreChanged(DisplayedScore());
  // OnScoreChanged() above may have called Celebrate() again. The lock and the record animation
  // then stay in place until that celebration completes.
  const bool hasAlsoBeatenNextTarget = _celebrationView->IsPlaying();
  if (hasAlsoBeatenNextTarget) return;
  UnlockGameUnlessCovered();
  // IsBlocking() depends on this state, so it is cleared before the listeners of UnBlocked are
  // told.
  _services.Scores.FinishRecordAnimation();
  UnBlocked.Invoke();
}

// If a popup has opened in the meantime, keeps the level locked until it closes.
void BestScoresGameWindowComponent::UnlockGameUnlessCovered() {
  const bool isCoveredByPopup = Window().Windows.GetTop() != &Window().Window;
  // If set, the function scheduled by Subscribe() releases the lock later.
  _isLockedUntilPopupCloses = isCoveredByPopup;
  if (!isCoveredByPopup) LockGame(false);
}

}  // namespace best_scores
