// Large pictures are decoded on other threads, and a frame leaves out those that aren't ready in time. A
// screen that must not appear incomplete can use this function to stay covered until all of its pictures are
// ready.
#pragma once

namespace engine {

class Engine;
class Picture;

// Always returns true with the simulated clock, because drawing then waits for the pictures.
bool IsReadyToShow(const Engine& engine, const Picture& picture);

}  // namespace engine
