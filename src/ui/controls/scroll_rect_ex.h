// A ScrollView inside another one, for example a list in a pager. If the player drags in a direction in which
// this view doesn't scroll, the outer one gets the drag.
#pragma once

#include <set>

#include "engine/controls/scroll_view.h"

namespace ui {

class ScrollRectEx final : public engine::ScrollView {
 public:
  void OnDragPossible(engine::Pointer& pointer) override;
  void OnDragBegin(engine::Pointer& pointer) override;
  void OnDrag(engine::Pointer& pointer) override;
  void OnDragEnd(engine::Pointer& pointer) override;

 private:
  std::set<int> _pointersOfParent;
};

}  // namespace ui
