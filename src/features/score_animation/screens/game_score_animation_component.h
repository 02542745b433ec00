// Shows earned points over the selected cell, and a moment later in the bar above the board.
#pragma once

#include "base/terms/global_signals.h"
#include "features/score_animation/screens/bar_score_animation.h"
#include "features/score_animation/screens/score_animation_view.h"
#include "game/window/components/game_window_component.h"
#include "game/window/window_features.h"

namespace score_animation {

class GameScoreAnimationComponent final : public game::GameWindowComponentBase {
 public:
  struct Services {
    const game::IScoreAnimationController& Controller;
    base::GlobalSignals& Signals;
  };
  GameScoreAnimationComponent(game::GameWindowModel& window, Services services)
      : GameWindowComponentBase(window), _services(services) {}

  void Subscribe() override;
  void UnSubscribe() override;

 protected:
  void OnInitialize() override { _prevScore = Window().Bar.Model().Score.Value(); }

 private:
  void ShowMissedScoreChange();
  void OnScoreChanged();
  void ShowLabel(int points);
  void AnimateTotal(int total);
  void CreateBarAnimation();
  void SetTotal(int total);
  ScoreAnimationView& GetFreeLabel();
  void StopLabels();

  Services _services;
  std::vector<base::Ref<ScoreAnimationView>> _labels;  // hidden labels are reused
  base::Ref<BarScoreAnimation> _barAnimation;
  int _prevScore = 0;
  base::Scope _subscriptions;
};

}  // namespace score_animation
