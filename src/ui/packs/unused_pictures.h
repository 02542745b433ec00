// For a screen whose pictures are large, and shown by nothing else.
#pragma once

namespace engine {
class Engine;
}

namespace ui {

// Called while the screen is unloaded: once its nodes are gone, so is every picture that nobody refers to.
void GivePicturesBack(engine::Engine& engine);

}  // namespace ui
