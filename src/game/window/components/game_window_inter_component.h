// The advertisement in the middle of a level. It waits until nothing moves on the board and nothing lies over
// it, then the game is locked, perhaps covered, and goes on where it was.
#pragma once

#include "game/window/components/game_inter_blockers.h"
#include "game/window/components/game_window_component.h"

namespace game {

class GameWindowInterComponent final : public GameWindowComponentBase {
 public:
  explicit GameWindowInterComponent(GameWindowModel& window);
  ~GameWindowInterComponent() override;

  base::Signal<bool> OnGameInter;  // one begins, or the game goes on
  // Once, when the game next goes on.
  std::function<void()> OnGameInterOutAnimationComplete;

  // After the player has placed a digit, or a hint has.
  bool NeedToShowGameInter(GameInterTriggerType trigger, bool isHint) const;
  bool IsInterstitialReady(GameInterTriggerType trigger, base::LevelDifficulty difficulty,
                           int countEmptyCells) const;
  void ShowGameInter(GameInterTriggerType trigger, bool isAnimated);
  // One that was asked for while cells filled by themselves, or while a pause or a hint lay over the board.
  void BeginIfDue();
  void AddAnimationBlocker(IGameWindowAnimationBlocker& blocker) { _blockers.AddBlocker(blocker); }

 private:
  struct Inter {
    GameInterTriggerType Trigger;
    base::LevelDifficulty Difficulty;
    bool IsAnimated;
  };
  void OnInitialize() override;
  void OnUnInitialize() override { _due.reset(); }
  void Begin(const Inter& inter);
  void ShowAds(const Inter& inter);
  void Continue();

  IGameInterController* _inters;              // none: there are no such advertisements
  IGameInterAnimation* _animation = nullptr;  // made once, when it is first needed
  GameWindowInterAnimationBlockerController _blockers;
  base::Subscription _unblocked;
  std::optional<Inter> _due;
};

}  // namespace game
