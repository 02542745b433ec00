#include "features/score_animation/screens/game_score_animation_component.h"

#include "engine/scene/layout.h"
#include "game/screen/board/i_board_highlight.h"

namespace score_animation {

void GameScoreAnimationComponent::Subscribe() {
  if (!_services.Controller.Enabled()) return;
  _whileSubscribed.Listen(_services.Signals.ScoreChanged, [this](int score) { OnScoreChanged(score); });
  _whileSubscribed.Listen(_services.Signals.SmartHintUse, [this] { StopLabels(); });
  // Nobody has heard of what was earned while the game was locked.
  if (!Level() || Board().Data().Statistics.Score == _prevScore) return;
  _prevScore = Board().Data().Statistics.Score;
  WriteAtOnce(_prevScore);
}

void GameScoreAnimationComponent::UnSubscribe() {
  _whileSubscribed.Clear();
  StopLabels();
}

void GameScoreAnimationComponent::OnScoreChanged(int newScore) {
  if (!Level() || newScore <= _prevScore) return;
  if (Board().GetSettingsValue(base::SettingsItemType::Score)) ShowLabel(newScore - _prevScore);
  WriteAtOnce(_prevScore);  // the one before may still be on its way to the bar
  ShowTotal(Board().Data().Statistics.Score);
  _prevScore = newScore;
}

// --- over the cell

void GameScoreAnimationComponent::ShowLabel(int gain) {
  const game::CellPosition at = Board().Data().SelectedCellPosition;
  const auto& cells = dynamic_cast<game::IBoardViewHighlightable&>(Level()->BoardController().View().Cells());
  const base::Vec2 place = cells.GetCellTransform(at).WorldPosition();
  // Two over one cell can't be read, so the new one tells of both: cells that fill themselves earn theirs
  // over the player's own.
  for (const auto& label : _labels) {
    if (!label->node().IsSelfActive() || label->Place() != place) continue;
    gain += label->Gain();
    label->StopAnimation();
  }
  ScoreAnimationView& label = TakeLabel();
  label.UpdateState(at.x, Board().Config().MaxNumber, place, gain);
  label.ShowAnimation();
}

ScoreAnimationView& GameScoreAnimationComponent::TakeLabel() {
  for (const auto& label : _labels) {
    if (label->node().IsSelfActive()) continue;
    label->node().SetActive(true);
    label->node().SetAsLastSibling();
    return *label;
  }
  return *_labels.emplace_back(
      engine::Template("layouts/score_animation/label").Make<ScoreAnimationView>(View().MessagesLayer()));
}

void GameScoreAnimationComponent::StopLabels() {
  for (const auto& label : _labels)
    if (label) label->StopAnimation();
}

// --- in the bar

void GameScoreAnimationComponent::ShowTotal(int total) {
  // Hidden, it is followed by others, such as the best scores. A won board goes before the animation ends.
  if (!Window().Bar.Model().ScoreEnabled.Value() || Board().IsResolved()) return WriteAtOnce(total);
  if (!_barAnimation) {
    game::InGameBarView& bar = *Window().Bar.View();
    _barAnimation =
        engine::Template("layouts/score_animation/total").Make<BarScoreAnimation>(bar.Score().node());
    _barAnimation->Initialize(bar.Score().Value().node());
    bar.SetScoreAnimation(*_barAnimation);
  }
  _barAnimation->ShowAnimation(total, WhileAlive([this, total] { Window().Bar.Model().Score.Set(total); }));
}

void GameScoreAnimationComponent::WriteAtOnce(int total) {
  if (_barAnimation) {
    _barAnimation->StopAnimation();
    _barAnimation->ResetAnimation();
  }
  Window().Bar.Model().Score.Set(total);
}

}  // namespace score_animation
