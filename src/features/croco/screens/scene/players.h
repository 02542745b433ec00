// The flock: the player and the figures of the bots. It stands on the point whose number is that of the
// levels won: 0 is the island of the start, then come the crocodiles, and last the far shore.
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

// Events: startPointFailStart, startPointFailTouch, crocoPointFail. The cue "completed" destroys it.
class CrocoQuestEventScreenPlayer final : public AnimatedPiece {
 public:
  void Describe(engine::Fields& fields) override;  // label, background
  void Configure(const std::string& name, base::Colour colour, base::Vec2 size);
  void ShowName(bool isShown);
  // It jumps with the others, and lands short of them.
  void RunFailAnimationOnStartPoint(base::Vec2 destination, const JumpSettings& jump);
  void RunFailAnimationOnCroco(Manner manner) { Raise("crocoPointFail", manner); }

 private:
  bool OnCue(std::string_view key) override;

  base::Ref<engine::Text> _label;
  base::Ref<engine::Graphic> _background;
};

// What a level has cost the flock.
struct Move {
  bool IsUserFail = false;
  std::vector<std::uint32_t> FailedEnemies;  // figures
  std::uint32_t RealFailedEnemiesCount = 0;  // bots
};

// Its node has its pivot at the lower end of the scene, as have the places of the crocodiles.
class CrocoQuestEventScreenPlayers final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // start, finish (two points), crocodiles
  // Settings and assets must outlive it.
  void Show(const PlayersSettings& settings, const events::EventAssets& assets, const Enemies& enemies,
            int levelsWon);
  void MoveToNextPoint(const Move& move, Action onMoveDone);  // calls back at the landing
  int CurrentPosition() const { return _currentPosition; }
  float PlayersScopePosY() const { return _flock->Position().y; }

 private:
  using Figure = base::Ref<CrocoQuestEventScreenPlayer>;
  Figure MakeFigure(const std::string& name, const std::string& colour, base::Vec2 size, Slot slot);
  Slot SlotOf(std::size_t index, std::size_t amount) const;
  base::Vec2 PlaceOfFlock() const;
  std::vector<Figure> TakeFailedPlayers(const Move& move);
  void Regroup();
  void Jump(Action onMoveDone);

  base::Ref<engine::Node> _startPoint;
  base::Ref<engine::Node> _finishPoint;
  base::Ref<CrocoQuestEventScreenCrocodiles> _crocodiles;
  const PlayersSettings* _settings = nullptr;
  const events::EventAssets* _assets = nullptr;
  base::Ref<engine::Node> _flock;
  std::map<std::uint32_t, Figure> _players;  // 0 is the player
  int _currentPosition = 0;
  engine::Sequence _jump;
};

}  // namespace croco
