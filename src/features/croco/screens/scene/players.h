// The chicks that represent the player and the bots (simulated players). Their position is the number of
// levels won: 0 is the island at the start, followed by the crocodiles and finally the far shore.
#pragma once

#include "features/croco/screens/scene/crocodiles.h"
#include "features/croco/terms.h"
#include "features/croco/wire/quest_saves.h"

namespace engine {
class Graphic;
class Text;
}  // namespace engine
namespace events {
class EventAssets;
}

namespace croco {

// A chick in the croco quest's scene, which represents the player or some of the bots. Its layout defines
// what happens on the events startPointFailStart, startPointFailTouch and crocoPointFail. When an animation
// sends the cue "completed", the chick is destroyed.
class CrocoQuestEventScreenPlayer final : public AnimatedPiece {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: label, background
  void Configure(const std::string& name, base::Colour colour, base::Vec2 size);
  void ShowName(bool isShown);
  // The chick jumps together with the others, but lands short of the first crocodile.
  void RunFailAnimationOnStartPoint(base::Vec2 crocodilePosition, const JumpSettings& jump);
  void RunFailAnimationOnCroco(ClipVariation variation) { RaiseEvent("crocoPointFail", variation); }

 private:
  bool OnCue(std::string_view key) override;

  base::Ref<engine::Text> _label;
  base::Ref<engine::Graphic> _background;
};

// Describes who has dropped out after a level.
struct FailedPlayers {
  bool IncludesUser = false;
  std::vector<std::uint32_t> DisplayedBotIds;
  std::uint32_t AllBotsCount = 0;  // includes the bots that aren't displayed
};

// The node's pivot must be at the lower edge of the scene, because the positions of the crocodiles are
// relative to that edge.
class CrocoQuestEventScreenPlayers final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: start and finish (two points), crocodiles
  // `settings` and `assets` must outlive this component.
  void Show(const PlayersSettings& settings, const events::EventAssets& assets, const Enemies& enemies,
            int levelsWon);
  // Calls `onMoveDone` when the players land.
  void MoveToNextPoint(const FailedPlayers& failed, Action onMoveDone);
  int CurrentPosition() const { return _currentPosition; }
  float PlayersScopePosY() const { return _group->Position().y; }

 private:
  using PlayerRef = base::Ref<CrocoQuestEventScreenPlayer>;
  PlayerRef CreatePlayer(const std::string& name, const std::string& colourKey, base::Vec2 size, Slot slot);
  const std::string& GetColourKey(std::uint32_t enemyId) const;
  Slot GetSlot(std::size_t index, std::size_t playersCount) const;
  base::Vec2 GroupPosition() const;
  std::vector<PlayerRef> RemoveFailedPlayers(const FailedPlayers& failed);
  void AddBotsToShowFalling(std::uint32_t botsCount, std::vector<PlayerRef>& failedPlayers);
  void StartFall(CrocoQuestEventScreenPlayer& player, const CrocoQuestEventScreenCrocodile* crocodile,
                 ClipVariation variation);
  void MovePlayersToSlots();
  void AnimateJump(Action onMoveDone);

  base::Ref<engine::Node> _startPoint;
  base::Ref<engine::Node> _finishPoint;
  base::Ref<CrocoQuestEventScreenCrocodiles> _crocodiles;
  const PlayersSettings* _settings = nullptr;
  const events::EventAssets* _assets = nullptr;
  base::Ref<engine::Node> _group;  // contains the players, and jumps from one crocodile to the next
  std::map<std::uint32_t, PlayerRef> _players;  // by id; 0 is the user
  int _currentPosition = 0;
  engine::Sequence _jump;
};

}  // namespace croco
