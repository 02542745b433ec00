// Runs an explained hint over a level: finds the next step, walks through its explanation, and applies it at
// the end. A hint on the screen ends only by being applied.
#pragma once

#include "base/scope.h"
#include "game/hints/game_hint_board.h"
#include "game/hints/smart_hint_provider.h"
#include "game/hints/smart_hint_solutions_provider.h"
#include "game/window/hint/smart_hint_promo.h"
#include "game/window/hint/smart_hint_view.h"
#include "game/window/window_features.h"

namespace game {

class SmartHintController final : public engine::Component, public ISmartHintPanel {
 public:
  void Describe(engine::Fields& fields) override;  // view, viewLandscape (none: the other serves both), promo
  void OnDestroy() override;

  static bool Enabled();

  void Init(BoardModel& board, IBoardView& view, base::GameType gameType) override;
  void EndLevel() override;
  bool ActivateHint() override;
  std::string ActiveType() const override { return std::string(ToString(_activeType)); }
  void HideBubble() override;
  void OnOrientationChange() override;

  // What can't be explained is reported, and the player may have any free cell instead.
  bool ShowSolution(const SmartHintSolution& solution);

 private:
  SmartHintView& View();
  void ActivateView();
  void DeactivateView();
  void ReportRefusal(const SmartHintSolution& solution) const;
  void ShowStep(int index, int direction);
  void OnClickNext();
  void OnClickBack();
  void OnClickField(CellPosition cell);
  void ChooseForPlayer();
  void Apply();
  void ApplySolutionNum(CellPosition cell, int digit);
  void Close();

  base::Ref<SmartHintView> _view;
  base::Ref<SmartHintView> _viewLandscape;
  base::Ref<SmartHintPromo> _promo;
  SmartHintSolutionsProvider _solutions;

  BoardModel* _board = nullptr;  // of the running level; given anew for each
  IBoardView* _boardView = nullptr;
  base::GameType _gameType = base::GameType::Default;
  std::optional<GameHintBoard> _hintBoard;
  SmartHintProvider _provider;
  HintSolution _activeType = HintSolution::NONE;
  Explanation _explanation;  // without steps: no hint on the screen
  int _currStep = 0;

  base::Ref<SmartHintView> _activeView;
  base::Ref<engine::Node> _home;  // where the view belongs while it is hidden
  base::Scope _viewEvents;
};

}  // namespace game
