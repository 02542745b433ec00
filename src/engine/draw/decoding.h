// Large pictures are decoded on other threads, and a frame goes without one that is late. A screen that must
// appear whole waits for them behind its cover.
#pragma once

namespace engine {

class Engine;
class Picture;

// Always under the stepped clock, where drawing waits.
bool IsReadyToShow(const Engine& engine, const Picture& picture);

}  // namespace engine
