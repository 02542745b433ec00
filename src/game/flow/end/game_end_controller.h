// Closes the board and opens the win screen after a win. GameOverController handles losses.
#pragma once

#include <functional>
#include <memory>

#include "base/disposable.h"
#include "base/terms/global_signals.h"
#include "game/flow/end/game_over_controller.h"
#include "game/flow/hooks/window_records.h"

namespace core {
class GameProfileManager;
}
namespace engine {
class Input;
}

namespace game {

// Replaces the board with a picture of it, and then calls `onDone`, which opens the win screen.
class IWinAnimation {
 public:
  virtual ~IWinAnimation() = default;
  virtual void PlayOpenWinScreenAnimation(std::function<void()> onDone) = 0;
};

// Opens the popups that features show over the win screen, at most one at a time.
class IWinScreenPopupResolver {
 public:
  virtual ~IWinScreenPopupResolver() = default;
  virtual void SetGameType(base::GameType type) = 0;
  virtual void ShowPopup() = 0;
  virtual void UpdateValues() = 0;  // called right after ShowPopup(), whether or not a popup was shown
};

class GameEndController final : public base::DisposableObject {
 public:
  using Action = std::function<void()>;
  struct Services {
    GameOverController::Services GameOver;
    engine::Input& Input;  // turned off after a win until the win screen opens
    core::GameProfileManager& Profile;
    base::GlobalSignals& Signals;
  };
  // `popups` may be null if there are no popups.
  explicit GameEndController(const Services& services, std::unique_ptr<IWinScreenPopupResolver> popups = {});
  ~GameEndController() override { OnLoadMenu(); }

  // For levels of the type `EventsLimited`, pass `LiveOps`, because they have the same win screen.
  void Win(base::GameType gameType, std::shared_ptr<IWinScreenSettings> settings, Action closeBoard,
           Action hideBanner);
  void Failed(GameOverSettings settings) { _gameOver.Failed(std::move(settings)); }
  // Called when the player leaves the scene. Cancels a win screen or second-chance offer that is about to
  // open.
  void OnLoadMenu();

 private:
  engine::Routine ShowWin(base::GameType gameType, std::shared_ptr<IWinScreenSettings> settings,
                          Action closeBoard);
  void OpenWinScreen(base::GameType gameType, const std::shared_ptr<IWinScreenSettings>& settings) const;
  void UpdateWinCount() const;
  void OnGameViewShown() const;

  Services _services;
  GameOverController _gameOver;
  std::unique_ptr<IWinScreenPopupResolver> _popups;
  engine::RoutineHandle _winRoutine;
};

}  // namespace game
