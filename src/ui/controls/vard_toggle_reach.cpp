#include "ui/controls/vard_toggle_reach.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "engine/input/input.h"

namespace ui {

using engine::ScreenToLocal;

namespace {
constexpr float MinimumPush = 10;  // shorter movements count as a click
}

void VardToggleReach::Describe(engine::Fields& fields) {
  fields("toggle", _toggle);
  fields("target", _target);
}

// If a list has taken over the drag, this component gets no further events and has to watch the pointer
// itself.
void VardToggleReach::OnPointerUp(engine::Pointer& finger) {
  if (finger.isCancelled && finger.isDragging) Start(FollowDrag(finger));
}

// Decides at the end of a drag whether it was meant for the switch. A thumb that scrolls moves in an arc and
// may come back. So the switch only changes if the finger ends further to the side than it ever was above or
// below its start. A mouse starts to drag after a very short distance, so a short movement counts as a click.
engine::Routine VardToggleReach::FollowDrag(engine::Pointer& finger) {
  const bool beganOnSwitch = _target->LocalRect().Contains(ScreenToLocal(*_target, finger.pressPosition));
  base::Vec2 offset;
  base::Vec2 largestOffset;
  co_await engine::Until([&] {
    offset = ScreenToLocal(node(), finger.position) - ScreenToLocal(node(), finger.pressPosition);
    largestOffset = {std::max(largestOffset.x, std::abs(offset.x)),
                     std::max(largestOffset.y, std::abs(offset.y))};
    return !finger.isDragging || std::ranges::count(engine().GetInput().Pointers(), &finger) == 0;
  });
  if (!finger.isDragging) co_return;  // cancelled
  const bool isClick = largestOffset.Length() <= MinimumPush;
  const bool isPush = beganOnSwitch && std::abs(offset.x) > std::max(largestOffset.y, MinimumPush);
  const bool isToOtherSide = (offset.x > 0) != _toggle->State();
  if (isClick || (isPush && isToOtherSide)) _toggle->OnPointerDown(finger);
}

}  // namespace ui
