// The crocodiles on whose backs the player and the bots cross the lagoon. There is one fewer crocodile than
// there are levels, because the last level leads to the far shore.
#pragma once

#include "features/croco/screens/scene/scene_events.h"
#include "features/croco/screens/scene/scene_settings.h"

namespace croco {

// A crocodile is inactive before the players reach it, active while it carries them, and done afterwards.
enum class CrocoQuestScreenCrocodileState { Inactive = 1, Active = 2, Done = 3 };

// One crocodile. Its layout defines what happens on these events: inactivePrepare, inactivePlay,
// activePrepare, activePlay, donePrepare, donePlay, inactiveToActive, activeToDone, playersDown. The clips
// for inactiveToActive and activeToDone must end with the cue "applied".
class CrocoQuestEventScreenCrocodile final : public AnimatedPiece {
 public:
  using State = CrocoQuestScreenCrocodileState;
  // Fields:
  //   direction   the node to mirror
  //   loseHolder  the parent of the chicks that fall off this crocodile
  void Describe(engine::Fields& fields) override;
  void Configure(bool isMirrored, State state, base::Vec2 playersOffset);
  void SetNewState(State state);
  void OnPlayersDown() { RaiseEvent("playersDown"); }

  State GetState() const { return _state; }
  engine::Node& LosePlayersHolder() const { return *_losePlayersHolder; }
  base::Vec2 PlayersPosition() const { return node().Position() + _losePlayersHolder->Position(); }

 private:
  bool OnCue(std::string_view key) override;

  base::Ref<engine::Node> _directionRoot;
  base::Ref<engine::Node> _losePlayersHolder;
  State _state = State::Inactive;
};

// All the crocodiles on the path. The path is at most as wide as this component's node.
class CrocoQuestEventScreenCrocodiles final : public engine::Component {
 public:
  Path Show(const CrocodilesSettings& settings, int totalLevels, int levelsWon,
            const AnimatedPiece::SoundPlayer& playSound);
  CrocoQuestEventScreenCrocodile* GetCrocodile(int index) const;  // null for the two shores
  void MoveToNextPoint(int newActiveIndex);

 private:
  void CreateCrocodiles(const engine::Template& layout, int count,
                        const AnimatedPiece::SoundPlayer& playSound);

  std::vector<base::Ref<CrocoQuestEventScreenCrocodile>> _crocodiles;  // from bottom to top
};

}  // namespace croco
