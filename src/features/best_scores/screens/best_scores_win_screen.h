// The block that replaces the title of the win screen. It shows the score and whether it is a new record.
#pragma once

#include "features/best_scores/rules/best_scores_controller.h"
#include "menu/win/win_features.h"
#include "ui/texts/localized_text.h"

namespace best_scores {

class BestScoresWinScreenView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: title, score, cup
  void Show(int score, std::optional<BestScoreType> record);

 private:
  base::Ref<ui::LocalizedText> _title;
  base::Ref<ui::LocalizedText> _score;
  base::Ref<engine::Node> _cup;
};

class BestScoresWinScreenController final : public menu::IBestScoresWinScreen {
 public:
  explicit BestScoresWinScreenController(const BestScoresController& scores) : _scores(scores) {}
  bool IsAvailable() const override { return _scores.Available(); }
  bool HasPreview() const override { return _scores.HasPreview(); }
  void Fill(engine::Node& block, const game::WinScreenSettings& settings) override;

 private:
  const BestScoresController& _scores;
};

}  // namespace best_scores
