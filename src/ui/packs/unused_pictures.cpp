#include "ui/packs/unused_pictures.h"

#include "engine/content/assets.h"
#include "engine/engine.h"
#include "engine/motion/routine.h"

namespace ui {

namespace {
// Waits two frames, until the closed window and its pictures have been destroyed.
engine::Routine FreeUnusedMemorySoon(engine::Assets* assets) {
  co_await engine::Frames(2);
  assets->FreeUnusedMemory();
}
}  // namespace

void FreeUnusedPictures(engine::Engine& engine) {
  if (!engine.IsQuitting()) engine.GetRoutines().Start(FreeUnusedMemorySoon(&engine.GetAssets()), nullptr);
}

}  // namespace ui
