#include "ui/packs/unused_pictures.h"

#include "engine/content/assets.h"
#include "engine/engine.h"
#include "engine/motion/routine.h"

namespace ui {

namespace {
// Waits two frames. A closed window's controller might not be destroyed until the next frame, and destroyed
// objects keep their pictures until the end of the frame.
engine::Routine UnloadUnusedSoon(engine::Assets* assets) {
  co_await engine::Frames(2);
  assets->UnloadUnused();
}
}  // namespace

void FreeUnusedPictures(engine::Engine& engine) {
  if (!engine.IsQuitting()) engine.GetRoutines().Start(UnloadUnusedSoon(&engine.GetAssets()), nullptr);
}

}  // namespace ui
