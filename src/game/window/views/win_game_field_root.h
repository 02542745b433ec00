// A picture of the solved board that moves from the game window to the win screen. The implementation is a
// component in the game window, which finds it there. Without it, the win screen opens without this
// animation.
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
  // Must be called while the board is still visible and no cell is selected.
  virtual void CaptureWinSnapshot(IBoardView& board) = 0;
  // Replaces the board by its picture, at the position of `gameArea`.
  virtual void OnBeforeWinAnimationInGameScreen(engine::Node& gameArea) = 0;
  // Returns what features show below the picture.
  virtual std::vector<std::shared_ptr<WinScreenWidgetWrapper>> GetAllWidgetsWrappers() const = 0;
};

}  // namespace game
