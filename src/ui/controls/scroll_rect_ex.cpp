#include "ui/controls/scroll_rect_ex.h"

#include <cmath>

#include "engine/input/input.h"

namespace ui {

using engine::Input;
using engine::Pointer;

void ScrollRectEx::OnDragPossible(Pointer& pointer) {
  Input::CallHandlersAbove<engine::IDragPossible>(node(),
                                                  [&](auto& above) { above.OnDragPossible(pointer); });
  ScrollView::OnDragPossible(pointer);
}

void ScrollRectEx::OnDragBegin(Pointer& pointer) {
  const float across = std::abs(pointer.position.x - pointer.pressPosition.x);
  const float along = std::abs(pointer.position.y - pointer.pressPosition.y);
  _pointersOfParent.erase(pointer.id);
  const bool routeToParent = (!isHorizontal && across > along) || (!isVertical && across < along);
  if (!routeToParent) return ScrollView::OnDragBegin(pointer);
  _pointersOfParent.insert(pointer.id);
  Input::CallHandlersAbove<engine::IDragBegin>(node(), [&](auto& above) { above.OnDragBegin(pointer); });
}

void ScrollRectEx::OnDrag(Pointer& pointer) {
  if (!_pointersOfParent.contains(pointer.id)) return ScrollView::OnDrag(pointer);
  Input::CallHandlersAbove<engine::IDrag>(node(), [&](auto& above) { above.OnDrag(pointer); });
}

void ScrollRectEx::OnDragEnd(Pointer& pointer) {
  if (_pointersOfParent.erase(pointer.id) == 0) return ScrollView::OnDragEnd(pointer);
  Input::CallHandlersAbove<engine::IDragEnd>(node(), [&](auto& above) { above.OnDragEnd(pointer); });
}

}  // namespace ui
