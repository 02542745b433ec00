// The bar above the board of a running level, or beside it on tablets in landscape orientation.
#pragma once

#include <functional>

#include "base/scope.h"
#include "engine/draw/image.h"
#include "engine/motion/tween.h"
#include "game/flow/play/in_game_bar_model.h"
#include "game/screen/bar/in_game_bar_block.h"
#include "game/screen/bar/score_in_game_bar_animation_view.h"
#include "game/screen/bar/sudoku_timer_view.h"
#include "ui/controls/vard_button.h"

namespace game {

class InGameBarView final : public engine::Component {
 public:
  // Fields:
  //   row             contains all values
  //   date            the day and the month
  //   difficulty, mistakes, score, bestScores
  //   time            contains everything that is hidden if the timer is turned off
  //   timer, pause, pauseIcon
  //   scoreAnimation  optional
  //   messageHeight   the height of messages that replace the values
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnDestroy() override { Uninitialize(); }

  // Shows `model` until Uninitialize() is called. The model must exist until then.
  void Initialize(InGameBarModel& model);
  void Uninitialize();

  // `action` is called by OnEsc(), and when the player taps the pause button.
  void SetEscapeAction(std::function<void()> action) { _onEscape = std::move(action); }
  void OnEsc() const;
  void UpdateTargetScore(bool active, std::string_view title, std::string_view targetScore);
  // Call this after showing or hiding a value.
  void RefreshAlignment();
  // Hide the values while a message is shown in their place.
  void SetValuesVisible(bool isVisible);
  // Returns the world position for the lower edge of this message.
  base::Vec2 MessagePosition() const;
  ScoreInGameBarAnimationView* ScoreInGameBarAnimation() const { return _scoreAnimation.Get(); }
  // Adds a score animation that isn't part of the layout.
  void SetScoreAnimation(ScoreInGameBarAnimationView& animation);
  InGameBarBlock& Score() const { return *_score; }
  InGameBarBlock& TargetScore() const { return *_bestScores; }

 private:
  template <class T, class Handler>
  void SubscribeTo(base::RxProperty<T>& property, Handler handler) {
    _modelSubscriptions.Listen(property, std::move(handler));
  }
  void BindVisibility(base::RxProperty<bool>& property, engine::Node& block);
  void ShowDate(base::DateTime date);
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
  std::function<void()> _onEscape;
  float _messageHeight = 24;
  bool _areValuesVisible = true;
  engine::Tween _valuesFade;
};

}  // namespace game
