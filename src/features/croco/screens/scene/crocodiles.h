// The crocodiles on whose backs the flock crosses the lagoon: one fewer than the quest has levels.
#pragma once

#include "features/croco/screens/scene/animation.h"
#include "features/croco/screens/scene/scene_settings.h"

namespace croco {

enum class CrocoQuestScreenCrocodileState { Inactive = 1, Active = 2, Done = 3 };  // ahead, carrying, passed

// Events: inactivePrepare, inactivePlay and the same for active and done; inactiveToActive, activeToDone;
// playersDown. The cue "applied" ends a change of state.
class CrocoQuestEventScreenCrocodile final : public AnimatedPiece {
 public:
  using State = CrocoQuestScreenCrocodileState;
  void Describe(engine::Fields& fields) override;  // direction (what is mirrored), loseHolder
  void Configure(bool isMirrored, State state, base::Vec2 playersOffset);
  void SetNewState(State state);
  void OnPlayersDown() { Raise("playersDown"); }

  State GetState() const { return _state; }
  engine::Node& LosePlayersHolder() const { return *_losePlayersHolder; }
  base::Vec2 PlayersPosition() const { return node().Position() + _losePlayersHolder->Position(); }

 private:
  bool OnCue(std::string_view key) override;

  base::Ref<engine::Node> _directionRoot;
  base::Ref<engine::Node> _losePlayersHolder;
  State _state = State::Inactive;
};

// Its node is as wide as the room that the path has.
class CrocoQuestEventScreenCrocodiles final : public engine::Component {
 public:
  Path Show(const CrocodilesSettings& settings, int totalLevels, int levelsWon,
            const AnimatedPiece::Sound& sounds);
  CrocoQuestEventScreenCrocodile* GetCrocodile(int index) const;  // none for the two shores
  void MoveToNextPoint(int newActiveIndex);

 private:
  std::vector<base::Ref<CrocoQuestEventScreenCrocodile>> _crocodiles;  // from the lowest
};

}  // namespace croco
