/*
 * Replaces the content of a win screen block with a view made from a template. The title and the
 * cup depend on whether the score counts as a record.
 */
#include "features/best_scores/screens/best_scores_win_screen.h"

#include "features/best_scores/screens/best_scores_texts.h"
#include "ui/texts/short_number.h"

namespace best_scores {

void BestScoresWinScreenView::Describe(engine::Fields& fields) {
  fields("title", _title);
  fields("score", _score);
  fields("cup", _cup);
}

void BestScoresWinScreenView::Show(int score, std::optional<BestScoreType> record) {
  _title->SetKey(record ? WinScreenKey(*record) : "win_screen_title_game_completed");
  _score->SetText(ui::FormatWithSeparators(score));
  _cup->SetActive(record.has_value());
}

void BestScoresWinScreenController::Fill(engine::Node& block, const game::WinScreenSettings& settings) {
  // Returns before the children are destroyed, so the block keeps its content if best scores
  // aren't available.
  if (!IsAvailable()) return;
  block.DestroyChildren();
  engine::Template("layouts/best_scores/win_block")
      .Make<BestScoresWinScreenView>(block)
      .Show(settings.Score, _scores.IsHighScore(settings.Score));
}

}  // namespace best_scores
