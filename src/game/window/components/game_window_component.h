// One thing that the window of a level does: feeding its bar, showing advertisements, pausing. All of them
// share the window's model, and reach each other only through the signals that GameWindowComponents connects.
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

// What the window and its components know together.
struct GameWindowModel {
  ui::IWindowController& Window;
  ui::WindowsManager& Windows;
  GameWindowView& View;
  InGameBarController& Bar;

  GameWindowSettings Settings{};     // it was opened with
  base::Ref<LevelController> Level;  // while one is played

  bool UnpauseOnSubscribe = false;  // the level goes on when the window next takes input
  bool WonGame = false;             // from the last digit on, though cells may still move
  bool LostGame = false;            // until a second chance
  bool IsEscButtonActive = false;   // the back key counts from the moment when the player can see the level
  bool ForceQuited = false;         // the player was away too long: the menu is being loaded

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
  void UnInitialize();           // nothing when no level has begun
  virtual void Subscribe() {}    // the window takes input
  virtual void UnSubscribe() {}  // it no longer does
  virtual bool IsBannerShowBlocked() const { return false; }

 protected:
  virtual void OnInitialize() {}
  virtual void OnUnInitialize() {}

  GameWindowModel& Window() const { return _window; }
  GameWindowView& View() const { return _window.View; }
  LevelController* Level() const { return _window.Level.Get(); }
  BoardModel& Board() const { return *_window.Level->BoardController().Model(); }
  base::GameType GameType() const { return GameTypeOf(_window.Settings.LevelMetaInfo.get()); }

  // Until the level ends.
  template <class... Arguments, class Handler>
  void Listen(base::Signal<Arguments...>& signal, Handler handler,
              base::Caller caller = base::Caller::current()) {
    _untilLevelEnds.Listen(signal, std::move(handler), caller);
  }
  // For callbacks that others keep.
  template <class... Actions>
  auto WhileAlive(Actions... actions) const {
    return _lifetime.Guard(std::move(actions)...);
  }
  // Nothing can be pressed and the timer rests, but the board stays in sight.
  void LockGame(bool isLocked);

 private:
  GameWindowModel& _window;
  bool _isInitialized = false;
  base::Scope _untilLevelEnds;
  base::Scope _lifetime;
};

// One of the reasons for which the timer of a level may rest.
void SetFrozen(BoardModel& board, TimerFreezeFactors factor, bool isFrozen);

}  // namespace game
