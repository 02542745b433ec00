// The list of all best scores on the win screen. It shows by how much the last level has raised each of them.
#pragma once

#include "features/best_scores/rules/best_scores_controller.h"
#include "game/flow/hooks/win_widgets.h"
#include "menu/win/settings_driven_widget.h"
#include "ui/texts/localized_text.h"

namespace best_scores {

class BestScoresWinScreenWidgetRow final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: title, value, rise
  void Show(BestScoreType type, int oldScore, int newScore);

 private:
  base::Ref<ui::LocalizedText> _title;
  base::Ref<ui::LocalizedText> _value;
  base::Ref<ui::LocalizedText> _increase;
};

class BestScoresWinScreenWidget final : public menu::SettingsDrivenWidget {
 public:
  // Fields: row (one for each period: day, week, month, all time); plus those of the base class
  void Describe(engine::Fields& fields) override;
  void Init() override;

 private:
  std::vector<base::Ref<BestScoresWinScreenWidgetRow>> _rows;
};

class BestScoresWinScreenWidgetProvider final : public game::BaseWidgetProvider {
 public:
  explicit BestScoresWinScreenWidgetProvider(const BestScoresController& scores) : _scores(scores) {}

 private:
  void AddWidgetsInternal(game::WinScreenWidgets& widgets) override;

  const BestScoresController& _scores;
};

}  // namespace best_scores
