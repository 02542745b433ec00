// Tells whether a picture has been decoded. Large pictures are decoded on other threads, and a frame leaves
// out those that aren't ready in time. A screen that must not appear incomplete can stay covered until
// IsReadyToShow returns true for all of its pictures.
#pragma once

namespace engine {

class Engine;
class Picture;

// With the simulated clock, this is always true, because drawing then waits for the pictures.
bool IsReadyToShow(const Engine& engine, const Picture& picture);

}  // namespace engine
