// Connects the data of the running level (InGameBarModel) to the bar above the board. When the layout of the
// window changes, the new bar replaces the old one. The pause button calls the callback set by Subscribe().
#pragma once

#include "game/screen/bar/in_game_bar_view.h"

namespace game {

class InGameBarController {
 public:
  // `bestScoresAvailable` is passed to InGameBarModel and decides the result of ScoreInsteadOfTitle().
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
  void ReleaseView();

  InGameBarModel _model;
  base::Ref<InGameBarView> _view;
  std::function<void()> _pause;
};

}  // namespace game
