#include "ui/controls/scroll_rect_ex.h"

#include <cmath>

#include "engine/input/input.h"

namespace ui {

using engine::Input;
using engine::Pointer;

void ScrollRectEx::OnDragPossible(Pointer& pointer) {
  Input::CallHandlersAbove<engine::IDragPossible>(
      node(), [&](auto& parentHandler) { parentHandler.OnDragPossible(pointer); });
  ScrollView::OnDragPossible(pointer);
}

void ScrollRectEx::OnDragBegin(Pointer& pointer) {
  const float horizontalDistance = std::abs(pointer.position.x - pointer.pressPosition.x);
  const float verticalDistance = std::abs(pointer.position.y - pointer.pressPosition.y);
  _pointersPassedToParent.erase(pointer.id);
  const bool isForParent = (!isHorizontal && horizontalDistance > verticalDistance) ||
                           (!isVertical && horizontalDistance < verticalDistance);
  if (!isForParent) return ScrollView::OnDragBegin(pointer);
  _pointersPassedToParent.insert(pointer.id);
  Input::CallHandlersAbove<engine::IDragBegin>(
      node(), [&](auto& parentHandler) { parentHandler.OnDragBegin(pointer); });
}

void ScrollRectEx::OnDrag(Pointer& pointer) {
  if (!_pointersPassedToParent.contains(pointer.id)) return ScrollView::OnDrag(pointer);
  Input::CallHandlersAbove<engine::IDrag>(node(),
                                          [&](auto& parentHandler) { parentHandler.OnDrag(pointer); });
}

void ScrollRectEx::OnDragEnd(Pointer& pointer) {
  if (_pointersPassedToParent.erase(pointer.id) == 0) return ScrollView::OnDragEnd(pointer);
  Input::CallHandlersAbove<engine::IDragEnd>(node(),
                                             [&](auto& parentHandler) { parentHandler.OnDragEnd(pointer); });
}

}  // namespace ui
