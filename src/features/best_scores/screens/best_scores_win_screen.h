// Shows a new record in the title of the win screen, and a list of all best scores.
#pragma once

#include "features/best_scores/rules/best_scores_controller.h"
#include "game/flow/hooks/win_widgets.h"
#include "menu/win/settings_driven_widget.h"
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
  // Fields: row (a list: day, week, month, all time); plus those of the base class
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
