// What a board needs from its window. The window adds itself to the services before it loads the board's
// scene:
//
//   services.BindExisting<IBoardWindow>(*this);
//
// Classes that implement this must also derive from base::Tracked, because the window may be destroyed before
// the board.
#pragma once

#include "game/screen/board/interaction_provider.h"

namespace ui {
class ZoomablePan;
}

namespace game {

class IBoardWindow {
 public:
  virtual ~IBoardWindow() = default;
  // The area available for the board.
  virtual const engine::Node& GameArea() const = 0;
  virtual ui::ZoomablePan* ZoomablePan() = 0;  // null if this layout never magnifies the board

  virtual InteractionProvider& GameAreaInteractionProvider() = 0;
};

}  // namespace game
