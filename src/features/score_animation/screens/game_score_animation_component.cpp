#include "features/score_animation/screens/game_score_animation_component.h"

#include "engine/scene/layout.h"
#include "game/screen/board/i_board_highlight.h"

namespace score_animation {

void GameScoreAnimationComponent::Subscribe() {
  if (!_services.Controller.Enabled()) return;
  _subscriptions.Listen(_services.Signals.ScoreChanged, [this](int) { OnScoreChanged(); });
  _subscriptions.Listen(_services.Signals.SmartHintUse, [this] { StopLabels(); });
  ShowMissedScoreChange();
}

// This component receives no signals while the window accepts no input, so it may have missed a change of the
// score.
void GameScoreAnimationComponent::ShowMissedScoreChange() {
  if (!Level()) return;
  const int score = Board().Data().Statistics.Score;
  if (score == _prevScore) return;
  _prevScore = score;
  SetTotal(score);
}

void GameScoreAnimationComponent::UnSubscribe() {
  _subscriptions.Clear();
  StopLabels();
}

void GameScoreAnimationComponent::OnScoreChanged() {
  if (!Level()) return;
  const int score = Board().Data().Statistics.Score;
  if (score <= _prevScore) return;
  if (Board().GetSettingsValue(base::SettingsItemType::Score)) ShowLabel(score - _prevScore);
  SetTotal(_prevScore);  // the previous animation may not have written its value yet
  AnimateTotal(score);
  _prevScore = score;
}

// --- label over the cell

void GameScoreAnimationComponent::ShowLabel(int points) {
  const game::CellPosition cellPosition = Board().Data().SelectedCellPosition;
  const auto& cells = dynamic_cast<game::IBoardViewHighlightable&>(Level()->BoardController().View().Cells());
  const base::Vec2 worldPosition = cells.GetCellTransform(cellPosition).WorldPosition();
  // If there is already a label over the cell, show the sum of both. This happens during autocomplete, when
  // all labels appear over the selected cell.
  int shownPoints = points;
  for (const auto& oldLabel : _labels) {
    const bool isOverSameCell =
        oldLabel->node().IsSelfActive() && oldLabel->CellWorldPosition() == worldPosition;
    if (!isOverSameCell) continue;
    shownPoints += oldLabel->Points();
    oldLabel->StopAnimation();
  }
  ScoreAnimationView& newLabel = GetFreeLabel();
  newLabel.UpdateState(cellPosition.x, Board().Config().MaxNumber, worldPosition, shownPoints);
  newLabel.ShowAnimation();
}

ScoreAnimationView& GameScoreAnimationComponent::GetFreeLabel() {
  for (const auto& label : _labels)
    if (!label->node().IsSelfActive()) return *label;
  return *_labels.emplace_back(
      engine::Template("layouts/score_animation/label").Make<ScoreAnimationView>(View().Messages().Layer()));
}

void GameScoreAnimationComponent::StopLabels() {
  for (const auto& label : _labels)
    if (label) label->StopAnimation();
}

// --- total score in the bar

void GameScoreAnimationComponent::AnimateTotal(int total) {
  // Write the score immediately if the bar doesn't show it, because other features still read it. Do the same
  // after a win, because the bar disappears too soon for an animation.
  const bool isScoreShown = Window().Bar.Model().ScoreEnabled.Value();
  if (!isScoreShown || Board().IsResolved()) return SetTotal(total);
  if (!_barAnimation) CreateBarAnimation();
  _barAnimation->ShowAnimation(total, WhileAlive([this, total] { Window().Bar.Model().Score.Set(total); }));
}

void GameScoreAnimationComponent::CreateBarAnimation() {
  game::InGameBarView& bar = *Window().Bar.View();
  _barAnimation =
      engine::Template("layouts/score_animation/total").Make<BarScoreAnimation>(bar.Score().node());
  _barAnimation->Initialize(bar.Score().Value().node());
  bar.SetScoreAnimation(*_barAnimation);
}

void GameScoreAnimationComponent::SetTotal(int total) {
  if (_barAnimation) _barAnimation->ResetAnimation();
  Window().Bar.Model().Score.Set(total);
}

}  // namespace score_animation
