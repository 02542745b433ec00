// Shows the data of the running level in the bar above the board. Tablets have one bar for each orientation.
#pragma once

#include "game/screen/bar/in_game_bar_view.h"

namespace game {

class InGameBarController {
 public:
  // If `bestScoresAvailable` returns true, the score replaces the window's title.
  explicit InGameBarController(std::function<bool()> bestScoresAvailable = {})
      : _model(std::move(bestScoresAvailable)) {}
  ~InGameBarController();
  InGameBarController(const InGameBarController&) = delete;
  InGameBarController& operator=(const InGameBarController&) = delete;

  InGameBarModel& Model() { return _model; }
  InGameBarView* View() const { return _view.Get(); }
  void SetView(InGameBarView& view);
  base::Signal<> ViewChanged;

  void Subscribe(std::function<void()> onPause) { _onPauseClick = std::move(onPause); }
  void Unsubscribe() { _onPauseClick = nullptr; }
  void OnPauseButtonClick() const;
  void OnEsc() const;

  void UpdateTargetScore(bool active, std::string_view title, std::string_view targetScore);

 private:
  void ReleaseView();

  InGameBarModel _model;
  base::Ref<InGameBarView> _view;
  std::function<void()> _onPauseClick;
};

}  // namespace game
