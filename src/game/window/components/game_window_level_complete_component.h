// The end of a level: a win goes to the win screen once everything on the board has come to rest, a loss to
// the offer of a second chance.
#pragma once

#include "game/window/components/game_window_attempts_component.h"
#include "game/window/components/game_window_component.h"

namespace game {

class GameWindowLevelCompleteComponent final : public GameWindowComponentBase {
 public:
  using GameWindowComponentBase::GameWindowComponentBase;

  base::Signal<> WrongSolution;
  base::Signal<> Win;  // the win screen takes over, and the level's scene is gone
  base::Signal<> WinHideBanner;
  base::Signal<const LostLevel&> OnSecondChance;

 private:
  void OnInitialize() override;
  void OnUnInitialize() override;
  void OnResolved();
  void WaitForBoard();
  void CompleteLevel();
  bool EndsWithPicture() const;
  void CaptureBoard();
  void OnFailed(FailReason reason);
  void RewardedPopupClosed();
  std::shared_ptr<IWinScreenSettings> MakeWinScreenSettings();
  std::optional<CurrentTrend> TakeTrend(base::GameType gameType) const;

  base::Subscription _recordAnimation;
};

}  // namespace game
