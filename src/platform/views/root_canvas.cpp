#include "platform/views/root_canvas.h"

#include "engine/engine.h"
#include "engine/scene/scenes.h"

namespace platform {

engine::Canvas* RootCanvas::Canvas() {
  for (const auto& scene : engine::Engine::Current().GetScenes().All())
    if (const auto* root = scene->Root().GetInChildren<RootCanvas>())
      return root->node().Get<engine::Canvas>();
  return nullptr;
}

}  // namespace platform
