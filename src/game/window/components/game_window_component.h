// Base class for the components of the game window. Each has its own task, such as showing advertisements or
// pausing the level.
//
//   class GameWindowBarComponent final : public GameWindowComponentBase {
//     void OnInitialize() override {
//       Listen(Board().TimerTick, [this](float time) { Window().Bar.Model().PlayTime.Set(time); });
//     }
//   };
#pragma once

#include "base/scope.h"
#include "game/core/play/level_controller.h"
#include "game/flow/hooks/window_records.h"
#include "game/window/views/game_window_view.h"

namespace game {

// The data that the window and its components share.
struct GameWindowModel {
  ui::IWindowController& Window;
  ui::WindowsManager& Windows;
  GameWindowView& View;
  InGameBarController& Bar;

  GameWindowSettings Settings{};     // as passed to Open()
  base::Ref<LevelController> Level;  // null if no level is running

  bool UnpauseOnSubscribe = false;  // the level must resume as soon as the window accepts input
  bool WonGame = false;   // set after the last correct digit, although animations may still be playing
  bool LostGame = false;  // reset if the player gets a second chance
  // Until the level is visible, the back key is ignored.
  bool IsEscButtonActive = false;
  bool ForceQuited = false;  // the player was away for too long, so the menu is being loaded

  bool IsAutocompleting() const {
    return Level && Has(Level->BoardController().Model()->BoardState(), BoardState::AutocompleteAnimation);
  }
};

class GameWindowComponentBase {
 public:
  explicit GameWindowComponentBase(GameWindowModel& window) : _window(window) {}
  virtual ~GameWindowComponentBase() = default;
  GameWindowComponentBase(const GameWindowComponentBase&) = delete;
  GameWindowComponentBase& operator=(const GameWindowComponentBase&) = delete;

  void Initialize();
  void UnInitialize();           // does nothing if Initialize() wasn't called
  virtual void Subscribe() {}    // called when the window starts to accept input
  virtual void UnSubscribe() {}  // called when the window stops accepting input
  virtual bool IsBannerShowBlocked() const { return false; }

 protected:
  virtual void OnInitialize() {}
  virtual void OnUnInitialize() {}

  GameWindowModel& Window() const { return _window; }
  GameWindowView& View() const { return _window.View; }
  LevelController* Level() const { return _window.Level.Get(); }
  BoardModel& Board() const { return *_window.Level->BoardController().Model(); }
  base::GameType GameType() const { return GameTypeOf(_window.Settings.LevelMetaInfo.get()); }

  // Subscribes `handler` until the level ends.
  template <class... Arguments, class Handler>
  void Listen(base::Signal<Arguments...>& signal, Handler handler,
              base::Caller caller = base::Caller::current()) {
    _levelScope.Listen(signal, std::move(handler), caller);
  }
  // Returns a callback that runs the first action. Once this component has been destroyed, the callback runs
  // the second action instead, or does nothing if there is no second one.
  template <class... Actions>
  auto WhileAlive(Actions... actions) const {
    return _lifetime.WhileAlive(std::move(actions)...);
  }
  // Between StopInput() and ResumeInput(), the window accepts no input.
  void StopInput();
  void ResumeInput();
  bool AcceptsInput() const;
  // Locks or unlocks all input. The board stays visible, unlike during a pause.
  void LockGame(bool isLocked);

 private:
  GameWindowModel& _window;
  bool _isInitialized = false;
  base::Scope _levelScope;
  base::Scope _lifetime;
};

// Adds or removes one reason for freezing the timer.
void SetTimerFrozen(BoardModel& board, TimerFreezeFactors reason, bool isFrozen);

}  // namespace game
