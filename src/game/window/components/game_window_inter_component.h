// Shows advertisements during a level, when no animation is playing and no other window covers the board.
#pragma once

#include "game/window/components/game_inter_blockers.h"
#include "game/window/components/game_window_component.h"

namespace game {

class GameWindowInterComponent final : public GameWindowComponentBase {
 public:
  explicit GameWindowInterComponent(GameWindowModel& window);
  ~GameWindowInterComponent() override;

  base::Signal<bool> OnGameInter;  // true before an advertisement, false when the level continues
  // Called once, when the level continues after an advertisement.
  std::function<void()> OnGameInterOutAnimationComplete;

  // Returns true if an advertisement is ready and the player has just placed the last copy of a digit.
  // Returns false if a hint placed it, or if all other digits are complete as well.
  bool NeedToShowGameInter(GameInterTriggerType trigger, bool isHint) const;
  bool IsInterstitialReady(GameInterTriggerType trigger, base::LevelDifficulty difficulty,
                           int countEmptyCells) const;
  void ShowGameInter(GameInterTriggerType trigger, bool isAnimated);
  // Shows an advertisement that had to wait, for example for the end of a pause.
  void ShowPendingInter();
  void AddAnimationBlocker(IGameWindowAnimationBlocker& blocker) { _blockers.AddBlocker(blocker); }
  // Restarts the waiting time before the next advertisement.
  void ResetInterDelay() {
    if (_interController) _interController->ResetInterDelay();
  }

 private:
  struct Interstitial {
    GameInterTriggerType Trigger;
    base::LevelDifficulty Difficulty;
    bool IsAnimated;
  };
  void OnInitialize() override;
  void OnUnInitialize() override { _pendingInterstitial.reset(); }
  void NotifyInterruptionStarted() { OnGameInter.Invoke(true); }
  void NotifyInterruptionEnded() { OnGameInter.Invoke(false); }
  void BeginPendingInterstitial();
  void BeginInterstitial(const Interstitial& interstitial);
  void ShowInterstitial(const Interstitial& interstitial);
  void ContinueLevel();

  IGameInterController* _interController;          // null if the game shows no advertisements during levels
  IGameInterAnimation* _adAnnouncement = nullptr;  // created when first needed
  GameWindowInterAnimationBlockerController _blockers;
  base::Subscription _unblockedSubscription;
  std::optional<Interstitial> _pendingInterstitial;
};

}  // namespace game
