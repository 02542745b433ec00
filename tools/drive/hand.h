// Simulates the player's finger, and runs the frames that pass while it touches the screen.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "base/geometry.h"

namespace engine {
class Engine;
}

namespace drive {

constexpr int Finger = 2;  // the number of the simulated finger, which differs from that of the mouse
constexpr double FrameSeconds = 1.0 / 60;

void PassTime(engine::Engine& engine, double seconds);
// Sends the game to the background and back. The clock advances by `seconds` in one step, without frames in
// between.
void GoAway(engine::Engine& engine, double seconds);

// One touch, from pressing to releasing. Positions are in pixels from the bottom left.
struct Stroke {
  base::Vec2 from;
  base::Vec2 to = from;
  double seconds = 0;
  double restSeconds = 0;  // how long the finger rests at its end, so that a list isn't flung
  // Called after this rest. Returns how much farther the finger moves before it rests again and is released.
  std::function<base::Vec2()> correction;
};
void Play(engine::Engine& engine, const Stroke& stroke);

// Taps the centre of a node, or holds it for `seconds`. Returns why the node can't be tapped, or an empty
// string.
std::string TapOn(engine::Engine& engine, std::string_view name, double seconds = 0);

}  // namespace drive
