// Celebrates a new best score during a level: a popup names the broken record, and a large cup flies to the
// score. Then the bar above the board shows the next score to beat, if there is one.
#pragma once

#include "game/screen/bar/in_game_bar_block.h"
#include "game/window/views/game_window_score_view.h"
#include "menu/win/particles_confetti_view.h"

namespace best_scores {

class BestScoresGameScreenView final : public engine::Component {
 public:
  struct Celebration {
    std::string RecordKey;
    std::string Score;
    game::GameWindowScoreView& ScoreView;
    engine::Node& Bar;
    engine::Node& TargetLabel;             // shows the score to beat in the bar
    std::function<void()> ShowNextTarget;  // null if there is no next score to beat
    std::function<void()> OnComplete;
  };

  void Describe(engine::Fields& fields) override;  // Fields: popup, label, confetti

  // Replaces a running celebration without calling its OnComplete.
  void Play(Celebration celebration);
  bool IsPlaying() const { return _sequence.IsActive(); }
  void Complete() { _sequence.Complete(); }
  void Stop();  // doesn't call OnComplete

 private:
  void AddPopup(const Celebration& celebration);
  void AddCup(const Celebration& celebration);
  void AddCrossFadeToNextTarget(const Celebration& celebration);
  void AddTargetRemoval(engine::Node& targetLabel);
  void InsertTween(float time, engine::Tween tween, const base::Curve& curve);

  base::Ref<engine::OpacityGroup> _popup;
  base::Ref<ui::LocalizedText> _label;
  base::Ref<menu::ParticlesConfettiView> _confetti;
  engine::Sequence _sequence;
  std::vector<std::function<void()>> _cleanUpActions;  // called when the celebration ends or is stopped
};

}  // namespace best_scores
