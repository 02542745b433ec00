// What the board needs to know of the window that shows it. The window binds itself under this interface
// before the board's scene is loaded:
//
//   services.BindExisting<IBoardWindow>(*this);
//
// It derives from base::Tracked, for it may be gone before the board is.
#pragma once

#include "game/screen/board/interaction_provider.h"

namespace ui {
class ZoomablePan;
}

namespace game {

class IBoardWindow {
 public:
  virtual ~IBoardWindow() = default;
  // Those of the present layout. The board fills the area as far as its shape allows.
  virtual const engine::Node& GameArea() const = 0;
  virtual ui::ZoomablePan* ZoomablePan() = 0;  // none: this layout never magnifies

  virtual InteractionProvider& GameAreaInteractionProvider() = 0;
};

}  // namespace game
