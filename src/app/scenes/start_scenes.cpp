#include "app/scenes/start_scenes.h"

#include "app/sudoku_project_context.h"
#include "base/terms/window_ids.h"
#include "core/frames.h"
#include "game/flow/deep_link_helper.h"
#include "game/flow/level_meta_infos.h"
#include "game/flow/sleep_controller.h"
#include "game/flow/start_level_controller.h"

namespace app {

using core::ProjectContext;
using game::ProjectScenes;

namespace {
constexpr float LinkAfter = 0.1f;  // seconds that the menu has for itself

// A saved game and what it belongs to.
struct Left {
  std::optional<game::LevelProgress> progress;
  std::shared_ptr<game::ILevelMetaInfo> info;
};

Left FindLevelOfDay(const std::string& ticks) {
  const auto day = game::ParseTicks(ticks, base::DateKind::Unspecified);
  if (!day || !ProjectContext::Get<game::SleepController>().IsCorrectDcDate(*day)) return {};
  return {ProjectContext::Get<game::StartLevelController>().TryGetDcSavedProgress(*day),
          std::make_shared<game::DcLevelInfo>(*day)};
}

Left FindPuzzleOfTheDay() {
  auto* saves = ProjectContext::GetInstance<game::ISudokuOfTheDaySaveManager>();
  if (!saves) return {};
  return {saves->LoadLevelProgress(), std::make_shared<game::SudokuOfTheDayLevelInfo>()};
}

Left FindOrdinaryLevel() {
  auto saved = ProjectContext::Get<game::StartLevelController>().TryGetSavedProgress();
  if (!saved) return {};
  return {std::move(saved->Progress), std::make_shared<game::DefaultLevelMetaInfo>()};
}

Left FindLeftLevel(const game::GameData& data) {
  if (data.IsMathPuzzle) return {};  // it is a window of the menu
  if (data.IsDcLevel) return FindLevelOfDay(data.DcDate);
  return data.IsSudokuOfTheDay ? FindPuzzleOfTheDay() : FindOrdinaryLevel();
}

void FollowLink() {
  core::InvokeAction([] { ProjectContext::Get<game::DeepLinkHelper>().ProcessDeepLink(); }, LinkAfter);
}
}  // namespace

void GdprSceneContext::InitContainer() {
  Own(ProjectContext::AddCallback(
      [](platform::VardAppController&) { Get<game::SceneHelper>().LoadScene(ProjectScenes::Bootstrap); }));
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
  auto& project = Get<SudokuProjectContext>();
  project.OnGdprAccepted();
  while (!project.IsInit()) co_await engine::EndOfFrame();
  BaseSceneContext::InitContainer();
  if (Get<game::DeepLinkHelper>().CachedLink().empty())
    LoadNextScene();
  else
    Get<game::SceneHelper>().LoadScene(ProjectScenes::Menu, FollowLink);
}

void BootstrapSceneContext::LoadNextScene() {
  auto& store = Get<game::GameQuitDataSerializationController>();
  const game::GameData data = store.Data();
  const bool isPaused = store.IsPaused();
  // It is offered once: a start that fails to open it does not try again.
  store.SetData({});
  store.SetIsPaused(false);
  Left left;
  if (data.LoadGameScene && !Get<game::SleepController>().IsTimeoutEnd()) left = FindLeftLevel(data);
  if (!left.progress) return Get<game::SceneHelper>().LoadScene(ProjectScenes::Menu);
  Get<game::StartLevelController>().LoadSavedGame(*left.progress, left.info, "start",
                                                  std::string(base::WindowsId::SplashWindow), isPaused);
}

}  // namespace app
