// Frees memory when the player leaves a screen with large pictures that no other screen shows.
#pragma once

namespace engine {
class Engine;
}

namespace ui {

// Call this while the screen is being unloaded. Two frames later, all unused pictures are freed.
void FreeUnusedPictures(engine::Engine& engine);

}  // namespace ui
