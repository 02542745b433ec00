// A picture of the solved board that moves from the game window to the win screen.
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
  // Call this while the board is still visible and no cell is selected.
  virtual void CaptureWinSnapshot(IBoardView& board) = 0;
  // Replaces the board with its picture, at the position of `gameArea`.
  virtual void OnBeforeWinAnimationInGameScreen(engine::Node& gameArea) = 0;
  // Returns the widgets below the picture.
  virtual std::vector<std::shared_ptr<WinScreenWidgetWrapper>> GetAllWidgetsWrappers() const = 0;
};

}  // namespace game
