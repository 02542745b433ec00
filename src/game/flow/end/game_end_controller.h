// The end of a level. A win rests for a second, then the board leaves and the win screen of its kind of game
// comes; a loss goes to GameOverController. One for each scene of a game.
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

// How the win screen replaces the game's window. It binds itself under this.
class IWinAnimation {
 public:
  virtual ~IWinAnimation() = default;
  virtual void PlayOpenWinScreenAnimation(std::function<void()> onDone) = 0;
};

// What features want to say over the win screen: at most one of them does.
class IWinScreenPopupResolver {
 public:
  virtual ~IWinScreenPopupResolver() = default;
  virtual void SetGameType(base::GameType type) = 0;
  virtual void ShowPopup() = 0;
  virtual void UpdateValues() = 0;  // right after that, whoever was shown
};

class GameEndController final : public base::DisposableObject {
 public:
  using Action = std::function<void()>;
  struct Services {
    GameOverController::Services GameOver;
    engine::Input& Input;  // off while the sequence runs
    core::GameProfileManager& Profile;
    base::GlobalSignals& Signals;
  };
  // Without a resolver nobody says anything.
  explicit GameEndController(const Services& services, std::unique_ptr<IWinScreenPopupResolver> popups = {});
  ~GameEndController() override { OnLoadMenu(); }

  // The window's callbacks. Levels of events and of seasonal events both come as `LiveOps`.
  void Win(base::GameType gameType, std::shared_ptr<IWinScreenSettings> settings, Action closeBoard,
           Action hideBanner);
  void Failed(GameOverSettings settings) { _gameOver.Failed(std::move(settings)); }
  // The menu is forced, or the scene is left otherwise: nothing more comes of a win or a loss.
  void OnLoadMenu();

 private:
  engine::Routine ShowWin(base::GameType gameType, std::shared_ptr<IWinScreenSettings> settings,
                          Action closeBoard);
  void OpenWinScreen(base::GameType gameType, const std::shared_ptr<IWinScreenSettings>& settings) const;
  void CountWin() const;
  void OnGameViewShown() const;

  Services _services;
  GameOverController _gameOver;
  std::unique_ptr<IWinScreenPopupResolver> _popups;
  engine::RoutineHandle _sequence;
};

}  // namespace game
