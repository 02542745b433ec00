#include "ui/transitions/previous_screen.h"

#include "engine/draw/image.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"

namespace ui {

std::shared_ptr<engine::Picture> CaptureScreen(engine::Engine& engine) {
  const engine::Scenes& scenes = engine.GetScenes();
  std::vector<engine::Node*> roots;
  for (const auto& scene : scenes.All()) roots.push_back(&scene->Root());
  roots.push_back(&scenes.PersistentRoot());
  constexpr float BeyondAllEdges = 1000;
  const auto area =
      base::Rect::FromCorners({-BeyondAllEdges, -BeyondAllEdges}, {BeyondAllEdges, BeyondAllEdges});
  return engine.GetRenderer().DrawScreenToPicture(roots, area, base::Colour::White()).picture;
}

void FadeOutCurrentScreen(engine::Engine& engine) {
  constexpr float Duration = 0.2f;
  const std::shared_ptr<engine::Picture> picture = CaptureScreen(engine);
  if (!picture) return;
  auto& image = engine::Template("layouts/windows/previous_screen")
                    .Make<engine::Image>(engine.GetScenes().PersistentRoot());
  image.SetPicture(picture.get());
  engine::FadeTo(image, 0, Duration).SetUnscaled().OnComplete([&image, picture] {
    image.node().Parent()->Destroy();
  });
}

}  // namespace ui
