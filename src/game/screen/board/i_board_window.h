// What a board needs from the window that contains it. The window registers itself as a service before it
// loads the scene with the board:
//
//   services.BindExisting<IBoardWindow>(*this);
//
// Classes that implement this interface must also derive from base::Tracked, because the window may be
// destroyed before the board.
#pragma once

#include "game/screen/board/interaction_provider.h"

namespace ui {
class ZoomablePan;
}

namespace game {

class IBoardWindow {
 public:
  virtual ~IBoardWindow() = default;
  // The area available for the board in the current layout. The board keeps its proportions.
  virtual const engine::Node& GameArea() const = 0;
  virtual ui::ZoomablePan* ZoomablePan() = 0;  // null if this layout never magnifies the board

  virtual InteractionProvider& GameAreaInteractionProvider() = 0;
};

}  // namespace game
