// Shows the player's all-time best score in the main menu, below the game's name. It is hidden if each
// difficulty has its own best scores.
#pragma once

#include "core/services/project_context.h"
#include "features/best_scores/rules/best_scores_controller.h"
#include "menu/main_menu_slots.h"
#include "ui/texts/localized_text.h"
#include "ui/texts/short_number.h"

namespace best_scores {

class BestScoresMainScreenWidget final : public engine::Component, public menu::IMenuWidget {
 public:
  void Describe(engine::Fields& fields) override { fields("score", _score); }

  // After the player has reset the best score, the widget stays visible and shows 0.
  bool TryActivate() override {
    auto& scores = core::ProjectContext::Get<BestScoresController>();
    if (!scores.Available() || scores.SeparateByDifficulty()) return false;
    const int best = scores.GetCurrentBestScore(base::LevelDifficulty::Easy, BestScoreType::AllTime);
    _score->SetText(ui::FormatWithSeparators(best));
    return best > 0 || scores.FirstGamePlayed();
  }

 private:
  base::Ref<ui::LocalizedText> _score;
};

}  // namespace best_scores
