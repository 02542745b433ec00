// A list in a pager, or a pager in a list: a drag across its own direction belongs to whatever it lies in.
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
  std::set<int> _fingersOfParent;
};

}  // namespace ui
