// Checks whether a picture has been decoded. Large pictures are decoded on other threads, and each frame
// leaves out those that aren't ready in time. If a screen must not appear incomplete, keep it covered until
// IsReadyToShow returns true for all of its pictures.
#pragma once

namespace engine {

class Engine;
class Picture;

// Always returns true with the simulated clock, because each frame then waits for its pictures.
bool IsReadyToShow(const Engine& engine, const Picture& picture);

}  // namespace engine
