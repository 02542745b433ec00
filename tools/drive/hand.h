// The player's finger, and the frames that pass while it moves.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "base/geometry.h"

namespace engine {
class Engine;
}

namespace drive {

constexpr int Finger = 2;  // not the mouse
constexpr double FrameSeconds = 1.0 / 60;

void PassTime(engine::Engine& engine, double seconds);
// The game is in the background: the clocks go on, but there are no frames.
void GoAway(engine::Engine& engine, double seconds);

// From touching down to lifting, in pixels from the bottom left.
struct Stroke {
  base::Vec2 from;
  base::Vec2 to = from;
  double seconds = 0;
  double restSeconds = 0;  // at its end, so that nothing is flung
  // Asked after that rest: how much farther the finger goes, and rests again, before it is lifted.
  std::function<base::Vec2()> correction;
};
void Play(engine::Engine& engine, const Stroke& stroke);

// A finger that stays for so long. Answers why none gets to this node, or nothing.
std::string TapOn(engine::Engine& engine, std::string_view name, double seconds = 0);

}  // namespace drive
