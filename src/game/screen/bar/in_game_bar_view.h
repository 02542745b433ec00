// The facts above a running level: date or difficulty, mistakes, score and time, and the button that pauses
// it. The last fact of the row ends at the right, those before it stand in the middle of their places.
#pragma once

#include <functional>

#include "base/scope.h"
#include "engine/draw/image.h"
#include "game/flow/play/in_game_bar_model.h"
#include "game/screen/bar/in_game_bar_block.h"
#include "game/screen/bar/score_in_game_bar_animation_view.h"
#include "game/screen/bar/sudoku_timer_view.h"
#include "ui/controls/vard_button.h"

namespace game {

class InGameBarView final : public engine::Component {
 public:
  // row (its children are blocks), date (the month is its caption), difficulty, mistakes, score, bestScores,
  // time (all that has to do with the timer), timer, pause, pauseIcon, scoreAnimation
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnDestroy() override { Uninitialize(); }

  // Shows the model, which outlives it, until it is uninitialised.
  void Initialize(InGameBarModel& model);
  void Uninitialize();

  // What the pause button does.
  void SetEscapeAction(std::function<void()> action) { _esc = std::move(action); }
  void OnEsc() const;
  void UpdateTargetScore(bool active, std::string_view title, std::string_view targetScore);
  // After a block was shown or hidden.
  void RefreshAlignment();
  ScoreInGameBarAnimationView* ScoreInGameBarAnimation() const { return _scoreAnimation.Get(); }
  void SetScoreAnimation(ScoreInGameBarAnimationView& animation);  // for one that the layout doesn't have
  InGameBarBlock& Score() const { return *_score; }

 private:
  template <class T, class Handler>
  void Follow(base::RxProperty<T>& property, Handler handler) {
    _modelSubscriptions.Listen(property, std::move(handler));
  }
  void FollowSwitch(base::RxProperty<bool>& property, engine::Node& block);
  void ShowMistakes();
  void ShowTime();

  base::Ref<engine::Node> _row;
  base::Ref<InGameBarBlock> _date;
  base::Ref<InGameBarBlock> _difficulty;
  base::Ref<InGameBarBlock> _mistakes;
  base::Ref<InGameBarBlock> _score;
  base::Ref<InGameBarBlock> _bestScores;
  base::Ref<engine::Node> _time;
  base::Ref<SudokuTimerView> _timer;
  base::Ref<ui::VardButton> _pauseButton;
  base::Ref<engine::Image> _pauseIcon;
  base::Ref<ScoreInGameBarAnimationView> _scoreAnimation;

  InGameBarModel* _model = nullptr;
  base::Scope _modelSubscriptions;
  std::function<void()> _esc;
};

}  // namespace game
