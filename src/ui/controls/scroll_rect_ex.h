// A ScrollView inside another one, for example a list in a pager. It passes drags across its own direction on
// to the outer one.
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
