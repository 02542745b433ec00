// Finds the next step in a level, guides the player through its explanation, and applies it to the board.
#pragma once

#include "base/scope.h"
#include "game/analytics/tools_analytics.h"
#include "game/flow/play/in_game_bar_model.h"
#include "game/hints/game_hint_board.h"
#include "game/hints/smart_hint_provider.h"
#include "game/hints/smart_hint_solutions_provider.h"
#include "game/window/hint/smart_hint_promo.h"
#include "game/window/hint/smart_hint_view.h"

namespace game {

class SmartHintController final : public engine::Component {
 public:
  // Fields: view, viewLandscape (optional; used instead of `view` in landscape orientation), promo
  void Describe(engine::Fields& fields) override;
  void OnDestroy() override;

  static bool Enabled();

  // `bar` provides the time, which keeps running while the player reads a hint.
  void Init(BoardModel& board, IBoardView& view, InGameBarModel& bar, base::GameType gameType);
  void EndLevel();  // must be called before the board is destroyed
  // Explains the next step. Returns false if no step can be explained.
  bool ActivateHint();
  // Returns the name of the explained technique for analytics, for example "hidden_singles".
  std::string ActiveType() const { return std::string(ToString(_activeType)); }
  void HideBubble();  // the bubble that recommends explained hints
  void OnOrientationChange();
  // Raised when an explanation has closed. All subscriptions are then removed.
  base::Signal<> OnClose;
  base::Signal<> OnPromoBubbleShow;  // raised just before the bubble appears

  // Explains a hint. If it can't be explained, may let the player choose an empty cell to fill. Returns false
  // if nothing is shown.
  bool ShowSolution(const SmartHintSolution& hint);

 private:
  bool IsHintShown() const { return !_explanation.Steps.empty(); }
  SmartHintView& View();
  void ActivateView();
  void DeactivateView();
  bool TryExplain(const SmartHintSolution& hint);
  void ShowExplanation(bool isAnimated);
  IBoardViewHighlightable& HighlightableCells() const;
  void ReportMissingExplanation(const SmartHintSolution& hint) const;
  void ShowStep(int index, PageDirection direction);
  void OnClickNext();
  void ReportNavigation(HintsAnalytics::Step step) const;
  void OnClickBack();
  void OnClickField(CellPosition cell);
  void PlaceDigitForPlayer();
  void Apply();
  void ApplySolutionNum(CellPosition cell, int digit);
  void Close();

  base::Ref<SmartHintView> _view;
  base::Ref<SmartHintView> _viewLandscape;
  base::Ref<SmartHintPromo> _promo;
  SmartHintSolutionsProvider _solutions;

  struct Level {
    BoardModel& Board;
    IBoardView& View;
    InGameBarModel& Bar;
    base::GameType GameType;
    GameHintBoard HintBoard{Board};
  };
  std::optional<Level> _level;  // empty if no level is running
  SmartHintProvider _provider;
  HintSolution _activeType = HintSolution::NONE;
  Explanation _explanation;  // of the hint that is shown
  int _currStep = 0;

  base::Ref<SmartHintView> _activeView;
  base::Ref<engine::Node> _viewParent;  // its parent while no hint is shown
  base::Scope _viewEvents;
};

}  // namespace game
