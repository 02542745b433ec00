// Shows the score and the next score to beat during a level. When the player beats it, a celebration plays,
// during which the level is locked.
#pragma once

#include "features/best_scores/rules/best_scores_controller.h"
#include "features/best_scores/screens/best_scores_game_screen_view.h"
#include "game/window/components/game_inter_blockers.h"
#include "game/window/components/game_window_component.h"

namespace best_scores {

class BestScoresGameWindowComponent final : public game::GameWindowComponentBase,
                                            public game::IGameWindowAnimationBlocker {
 public:
  struct Services {
    BestScoresController& Scores;
    base::GlobalSignals& Signals;
    const ui::LocalizationController& Texts;
  };
  BestScoresGameWindowComponent(game::GameWindowModel& window, Services services)
      : GameWindowComponentBase(window), _services(services) {}

  void Subscribe() override;
  void UnSubscribe() override;
  bool IsBlocking() const override { return _services.Scores.RecordAnimationInProgress(); }

 private:
  void OnInitialize() override;
  void OnUnInitialize() override;
  void OnLevelStarted();
  void OnScoreChanged(int score);
  void OnBarViewChanged();
  void Celebrate(int score);
  void OnBeatScoreComplete();
  void UnlockGameUnlessCovered();
  void UpdateBarScore();

  int DisplayedScore() const { return Window().Bar.Model().Score.Value(); }
  GetBestScoreArgs MakeScoreArgs() const;
  std::optional<ScoreTarget> FindTarget() const;

  Services _services;
  base::Ref<BestScoresGameScreenView> _celebrationView;
  std::optional<ScoreTarget> _target;
  bool _isLevelSolved = false;
  bool _isLockedUntilPopupCloses = false;  // the celebration has ended below a popup
  base::Scope _subscriptions;
};

}  // namespace best_scores
