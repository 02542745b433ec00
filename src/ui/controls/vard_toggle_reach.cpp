#include "ui/controls/vard_toggle_reach.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "engine/input/input.h"

namespace ui {

using engine::ScreenToLocal;

namespace {
constexpr float HalfWay = 10;  // of the knob: pushed less, it stays
}

void VardToggleReach::Describe(engine::Fields& fields) {
  fields("toggle", _toggle);
  fields("target", _target);
}

// The list has taken the finger, and hears alone of what it does from now on.
void VardToggleReach::OnPointerUp(engine::Pointer& finger) {
  if (!finger.isCancelled || !finger.isDragging) return;
  if (_target->LocalRect().Contains(ScreenToLocal(*_target, finger.pressPosition))) Start(FollowPush(finger));
}

// A thumb scrolls in an arc, and may come back. So what counts is where it lifts: further to the side than it
// ever was above or below its start.
engine::Routine VardToggleReach::FollowPush(engine::Pointer& finger) {
  base::Vec2 way;
  float strayed = HalfWay;
  co_await engine::Until([&] {
    way = ScreenToLocal(node(), finger.position) - ScreenToLocal(node(), finger.pressPosition);
    strayed = std::max(strayed, std::abs(way.y));
    return !finger.isDragging || std::ranges::count(engine().GetInput().Pointers(), &finger) == 0;
  });
  const bool isLifted = finger.isDragging;  // and not cancelled
  const bool isOn = way.x > 0;
  if (isLifted && std::abs(way.x) > strayed && isOn != _toggle->State()) _toggle->OnPointerDown(finger);
}

}  // namespace ui
