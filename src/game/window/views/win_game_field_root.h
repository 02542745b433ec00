// The picture of the finished board, which leaves the game's window and lands on the win screen. It lies in
// the game's window, where that finds it by itself; without one the win screen simply comes.
#pragma once

#include <memory>
#include <vector>

namespace engine {
class Node;
}

namespace game {

class IBoardView;
class WinScreenWidgetWrapper;

class IWinGameFieldRoot {
 public:
  virtual ~IWinGameFieldRoot() = default;
  // While the board still stands there, without a selection.
  virtual void CaptureWinSnapshot(IBoardView& board) = 0;
  // The board is replaced by its picture, from the place of the game area on.
  virtual void OnBeforeWinAnimationInGameScreen(engine::Node& gameArea) = 0;
  // What features show below it.
  virtual std::vector<std::shared_ptr<WinScreenWidgetWrapper>> GetAllWidgetsWrappers() const = 0;
};

}  // namespace game
