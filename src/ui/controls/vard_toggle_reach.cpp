#include "ui/controls/vard_toggle_reach.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "engine/input/input.h"

namespace ui {

using engine::ScreenToLocal;

namespace {
constexpr float HalfWay = 10;  // of the knob: pushed less, it stays; a finger that drags has come further
}

void VardToggleReach::Describe(engine::Fields& fields) {
  fields("toggle", _toggle);
  fields("target", _target);
}

// The list has taken the finger, and hears alone of what it does from now on.
void VardToggleReach::OnPointerUp(engine::Pointer& finger) {
  if (finger.isCancelled && finger.isDragging) Start(FollowDrag(finger));
}

// A thumb scrolls in an arc, and may come back. So what counts for a push is where it lifts: further to the
// side than it ever was above or below its start. A mouse drags so soon that what hardly moved was a click.
engine::Routine VardToggleReach::FollowDrag(engine::Pointer& finger) {
  const bool beganOnSwitch = _target->LocalRect().Contains(ScreenToLocal(*_target, finger.pressPosition));
  base::Vec2 way;
  base::Vec2 strayed;
  co_await engine::Until([&] {
    way = ScreenToLocal(node(), finger.position) - ScreenToLocal(node(), finger.pressPosition);
    strayed = {std::max(strayed.x, std::abs(way.x)), std::max(strayed.y, std::abs(way.y))};
    return !finger.isDragging || std::ranges::count(engine().GetInput().Pointers(), &finger) == 0;
  });
  if (!finger.isDragging) co_return;  // cancelled
  const bool isClick = strayed.Length() <= HalfWay;
  const bool isPush = beganOnSwitch && std::abs(way.x) > std::max(strayed.y, HalfWay);
  const bool isToOtherSide = (way.x > 0) != _toggle->State();
  if (isClick || (isPush && isToOtherSide)) _toggle->OnPointerDown(finger);
}

}  // namespace ui
