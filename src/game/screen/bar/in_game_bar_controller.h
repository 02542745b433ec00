// Binds the facts of the running level to the bar of the present layout, and the pause button and the back
// key to what pauses the level. One for each window of a game.
#pragma once

#include "game/screen/bar/in_game_bar_view.h"

namespace game {

class InGameBarController {
 public:
  // The answer of InGameBarModel::ScoreInsteadOfTitle.
  explicit InGameBarController(std::function<bool()> bestScoresAvailable = {})
      : _model(std::move(bestScoresAvailable)) {}
  ~InGameBarController();
  InGameBarController(const InGameBarController&) = delete;
  InGameBarController& operator=(const InGameBarController&) = delete;

  InGameBarModel& Model() { return _model; }
  InGameBarView* View() const { return _view.Get(); }
  void SetView(InGameBarView& view);
  base::Signal<> ViewChanged;

  void Subscribe(std::function<void()> onPause) { _pause = std::move(onPause); }
  void Unsubscribe() { _pause = nullptr; }
  void OnPauseButtonClick() const;
  void OnEsc() const;

  void UpdateTargetScore(bool active, std::string_view title, std::string_view targetScore);

 private:
  void LetViewGo();

  InGameBarModel _model;
  base::Ref<InGameBarView> _view;
  std::function<void()> _pause;
};

}  // namespace game
