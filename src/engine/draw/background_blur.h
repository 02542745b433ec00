// Blurs everything behind the next graphic of the same node, for example the page behind a popup. The blur
// fills the rectangle of the node and fades together with the graphic. The page must be opaque, because its
// blurred copy is drawn over it.
//
//   <BackgroundBlur/> <Image color="@Popups.Scrim"/>
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace engine {

// DrawOrder and Batches do the work.
class BackgroundBlur final : public Component {
 public:
  void OnEnable() override { node().RequestRedraw(); }
  void OnDisable() override { node().RequestRedraw(); }
};

}  // namespace engine
