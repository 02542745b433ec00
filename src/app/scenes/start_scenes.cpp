#include "app/scenes/start_scenes.h"

#include "app/sudoku_project_context.h"
#include "core/frames.h"
#include "game/flow/deep_link_helper.h"
#include "game/flow/game_quit_data.h"
#include "game/flow/scene_helper.h"
#include "platform/vard_app_controller.h"

namespace app {

using core::ProjectContext;
using game::ProjectScenes;

namespace {
constexpr float LinkAfter = 0.1f;  // seconds that the menu has for itself

void LoadScene(ProjectScenes scene, std::function<void()> completed = {}) {
  ProjectContext::GetInstance<game::SceneHelper>()->LoadScene(scene, std::move(completed));
}

void FollowLink() {
  core::InvokeAction([] { ProjectContext::GetInstance<game::DeepLinkHelper>()->ProcessDeepLink(); },
                     LinkAfter);
}
}  // namespace

void GdprSceneContext::InitContainer() {
  Own(ProjectContext::AddCallback([](platform::VardAppController&) { LoadScene(ProjectScenes::Bootstrap); }));
}

void BootstrapSceneContext::Describe(engine::Fields& fields) {
  BaseSceneContext::Describe(fields);
  fields("loadingView", _loadingView);
  fields("globalFade", _globalFade);
}

void BootstrapSceneContext::InitContainer() {
  _globalFade->Init();
  _loadingView->Open([this] { Start(Load()); });
}

engine::Routine BootstrapSceneContext::Load() {
  const auto& project = *ProjectContext::GetInstance<SudokuProjectContext>();
  ProjectContext::GetInstance<SudokuProjectContext>()->OnGdprAccepted();
  while (!project.IsInit()) co_await engine::EndOfFrame();
  BaseSceneContext::InitContainer();
  if (ProjectContext::GetInstance<game::DeepLinkHelper>()->CachedLink().empty())
    LoadNextScene();
  else
    LoadScene(ProjectScenes::Menu, FollowLink);
}

// A level is offered once: a start that fails to open it does not try again.
void BootstrapSceneContext::LoadNextScene() {
  auto& left = *ProjectContext::GetInstance<game::GameQuitDataSerializationController>();
  left.SetData({});
  left.SetIsPaused(false);
  LoadScene(ProjectScenes::Menu);
}

}  // namespace app
