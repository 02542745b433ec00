// Softens changes that have no animation of their own: the old screen fades out in front of the new one.
//
//   FadeOutCurrentScreen(engine());
//   Manager().Back();
#pragma once

#include <memory>

namespace engine {
class Engine;
class Picture;
}  // namespace engine

namespace ui {

// Returns a picture of everything that is visible, or null if drawing isn't possible.
std::shared_ptr<engine::Picture> CaptureScreen(engine::Engine& engine);

// Call this just before the screen changes. Touches already reach the new screen during the animation.
void FadeOutCurrentScreen(engine::Engine& engine);

}  // namespace ui
