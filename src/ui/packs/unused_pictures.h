// For screens with large pictures that no other screen shows.
#pragma once

namespace engine {
class Engine;
}

namespace ui {

// Call this while the screen is being unloaded. As soon as the nodes of the screen have been destroyed, it
// frees all pictures that nothing uses any more.
void GivePicturesBack(engine::Engine& engine);

}  // namespace ui
