// Simulates the player's finger, and runs frames while it touches the screen.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "base/geometry.h"

namespace engine {
class Engine;
}

namespace drive {

constexpr int Finger = 2;  // id of the simulated finger; the mouse has a different id
constexpr double FrameSeconds = 1.0 / 60;

void PassTime(engine::Engine& engine, double seconds);
// Puts the game into the background, advances the clock by `seconds` in one step, and brings the game back.
void SpendTimeInBackground(engine::Engine& engine, double seconds);

// One touch, from press to release. Positions are in pixels, measured from the bottom left of the screen.
struct TouchGesture {
  base::Vec2 from;
  base::Vec2 to = from;
  double seconds = 0;
  // How long the finger rests at `to` before it is lifted. Without this pause, a list may keep scrolling.
  double restSeconds = 0;
  // Optional. Some nodes are drawn next to the finger while they are dragged. For these nodes, this function
  // returns how far the finger must still move to bring the node to its target. It is called after the finger
  // has rested at `to`.
  std::function<base::Vec2()> findDistanceFromDraggedNodeToTarget;
};
void PerformGesture(engine::Engine& engine, const TouchGesture& gesture);

// Taps the centre of a node, or holds it for `holdSeconds`. Returns an error message, or an empty string
// on success.
std::string TapNode(engine::Engine& engine, std::string_view name, double holdSeconds = 0);

}  // namespace drive
