// A ScrollView that can be placed inside another one, such as a vertical list in a horizontal pager. It
// passes drags in the other direction on to the outer view.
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
  std::set<int> _pointersPassedToParent;
};

}  // namespace ui
