// Raises signals when the player starts or stops dragging a node, even if the node also has a ScrollView.
#pragma once

#include "base/signal.h"
#include "engine/input/pointer.h"
#include "engine/scene/component.h"

namespace ui {

class DragListener final : public engine::Component,
                           public engine::IDragBegin,
                           public engine::IDrag,
                           public engine::IDragEnd {
 public:
  base::Signal<engine::Pointer&> DragStarted;
  base::Signal<engine::Pointer&> DragEnded;
  void OnDragBegin(engine::Pointer& pointer) override { DragStarted.Invoke(pointer); }
  void OnDrag(engine::Pointer&) override {}
  void OnDragEnd(engine::Pointer& pointer) override { DragEnded.Invoke(pointer); }
};

}  // namespace ui
