#include "ui/transitions/previous_screen.h"

#include "engine/draw/image.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "engine/motion/routine.h"
#include "engine/scene/layout.h"
#include "engine/scene/scenes.h"

namespace ui {

namespace {
// Starts in the next frame, because the first part of the animation would be skipped if the new screen takes
// long to open.
engine::Routine FadeOut(engine::Image& image, std::shared_ptr<engine::Picture> picture) {
  constexpr float Duration = 0.2f;
  co_await engine::NextFrame();
  engine::FadeTo(image, 0, Duration).SetUnscaled().OnComplete([&image, picture = std::move(picture)] {
    image.node().Parent()->Destroy();
  });
}
}  // namespace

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
  const std::shared_ptr<engine::Picture> picture = CaptureScreen(engine);
  if (!picture) return;
  auto& image = engine::Template("layouts/windows/previous_screen")
                    .Make<engine::Image>(engine.GetScenes().PersistentRoot());
  image.SetPicture(picture.get());
  engine.GetRoutines().Start(FadeOut(image, picture), &image);
}

}  // namespace ui
