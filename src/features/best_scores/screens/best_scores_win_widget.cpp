/*
 * Fills a list of best scores on the win screen. For each period, Init() reads the score from the
 * snapshot and the current one, and the row shows the difference. The provider adds the widget
 * only if best scores are available.
 */
#include "features/best_scores/screens/best_scores_win_widget.h"

#include "core/services/project_context.h"
#include "features/best_scores/screens/best_scores_texts.h"
#include "ui/texts/short_number.h"

namespace best_scores {

void BestScoresWinScreenWidgetRow::Describe(engine::Fields& fields) {
  fields("title", _title);
  fields("value", _value);
  fields("rise", _increase);
}

void BestScoresWinScreenWidgetRow::Show(BestScoreType type, int oldScore, int newScore) {
  _title->SetKey(GameScreenKey(type));
  _value->SetText(ui::FormatWithSeparators(newScore));
  // Hides the increase unless the score has risen: 1200 to 1500 shows "+300", while an unchanged
  // 1500 leaves "+0" in a hidden label.
  _increase->node().SetActive(oldScore < newScore);
  _increase->SetText("+" + ui::FormatWithSeparators(newScore - oldScore));
}

void BestScoresWinScreenWidget::Describe(engine::Fields& fields) {
  SettingsDrivenWidget::Describe(fields);
  fields("row", _rows);
}

void BestScoresWinScreenWidget::Init() {
  auto& scores = core::ProjectContext::Get<BestScoresController>();
  const base::LevelDifficulty difficulty =
      core::ProjectContext::Get<game::CrossSceneData>().Config.Difficulty;
  for (const BestScoreType type : BestScoreTypes) {
    const int bestScoreBeforeLevel =
        scores.GetScore({.LevelDifficulty = difficulty, .Type = type, .UseSnapshot = true});
    const int currentBestScore = scores.GetCurrentBestScore(difficulty, type);
    // The numeric value of the type selects the row, so the rows in the layout must follow the
    // order of the enum. With too few rows, at() throws.
    _rows.at(static_cast<std::size_t>(type))->Show(type, bestScoreBeforeLevel, currentBestScore);
  }
}

void BestScoresWinScreenWidgetProvider::AddWidgetsInternal(game::WinScreenWidgets& widgets) {
  if (!_scores.Available()) return;
  widgets.push_back(std::make_shared<game::DefaultWinScreenWidgetWrapper>(
      engine::Template("layouts/best_scores/win_widget")));
}

}  // namespace best_scores
