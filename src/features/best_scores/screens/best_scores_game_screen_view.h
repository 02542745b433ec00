// The celebration of a record in a level: a popup over the bar names it, a large cup flies into the score,
// and the bar goes on to the next target or closes the gap.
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
    engine::Node& Target;                  // the block of the bar that names the score to beat
    std::function<void()> ShowNextTarget;  // empty: there is none, and the block slides away
    std::function<void()> OnComplete;
  };

  void Describe(engine::Fields& fields) override;  // popup, label, confetti

  // In the place of one that is under way, whose OnComplete is then never called.
  void Play(Celebration celebration);
  bool IsPlaying() const { return _sequence.IsActive(); }
  void Complete() { _sequence.Complete(); }
  void Stop();  // without OnComplete

 private:
  void AddPopup(const Celebration& celebration);
  void AddCup(const Celebration& celebration);
  void AddNextTarget(const Celebration& celebration);
  void AddSlideAway(engine::Node& target);
  void Insert(float time, engine::Tween tween, const base::Curve& curve);

  base::Ref<engine::OpacityGroup> _popup;
  base::Ref<ui::LocalizedText> _label;
  base::Ref<menu::ParticlesConfettiView> _confetti;
  engine::Sequence _sequence;
  std::vector<std::function<void()>> _restorers;  // put what was moved to rest
};

}  // namespace best_scores
