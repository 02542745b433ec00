#include "app/scenes/start_scenes.h"

#include "app/sudoku_project_context.h"
#include "base/runtime.h"
#include "base/terms/window_ids.h"
#include "core/device/application_utils.h"
#include "engine/motion/routine.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/flow/absence/deep_link_helper.h"
#include "game/flow/absence/sleep_controller.h"
#include "game/flow/hooks/feature_scenes.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/start/start_level_controller.h"

namespace app {

using core::ProjectContext;
using game::ProjectScenes;

namespace {
constexpr double DateTimeout = 3;  // seconds

// An unfinished level, and the feature it belongs to.
struct UnfinishedLevel {
  std::optional<game::LevelProgress> progress;
  std::shared_ptr<game::ILevelMetaInfo> info;
};

UnfinishedLevel FindDailyChallenge(const std::string& ticks) {
  const auto day = game::ParseTicks(ticks, base::DateKind::Unspecified);
  auto* reports = ProjectContext::GetInstance<game::ISudokuDcAppStateSender>();
  if (!reports || !day || !ProjectContext::Get<game::SleepController>().IsCorrectDcDate(*day)) return {};
  auto progress = ProjectContext::Get<game::StartLevelController>().TryGetDcSavedProgress(*day);
  if (!progress || !progress->Level) return {};
  reports->SetLevelId(game::SudokuAnalytics::GetGameId(*progress->Level, base::GameType::DailyChallenge));
  return {std::move(progress), std::make_shared<game::DcLevelInfo>(*day)};
}

// Returns whether a puzzle of the day should be reopened. This puzzle needs the date from the server, which
// may not have arrived yet.
bool WasInPuzzleOfTheDay() {
  const game::GameData& left = ProjectContext::Get<game::GameQuitDataSerializationController>().Data();
  return left.LoadGameScene && left.IsSudokuOfTheDay &&
         ProjectContext::Get<game::DeepLinkHelper>().CachedLink().empty() &&
         !ProjectContext::Get<game::SleepController>().IsTimeoutEnd();
}

engine::Wait UntilServerDate() {
  const base::Clock& clock = *base::Runtime::Current().clock;
  return engine::Until([&clock, latest = clock.Monotonic() + DateTimeout] {
    const auto* time = ProjectContext::GetInstance<game::ISudokuOfTheDayTimeManager>();
    const bool isOnItsWay = time && !time->TimeIsSet() && core::ApplicationUtils::IsInternetConnection();
    return !isOnItsWay || clock.Monotonic() >= latest;
  });
}

UnfinishedLevel FindPuzzleOfTheDay() {
  auto* saves = ProjectContext::GetInstance<game::ISudokuOfTheDaySaveManager>();
  const auto* time = ProjectContext::GetInstance<game::ISudokuOfTheDayTimeManager>();
  if (!saves || !time || !time->TimeIsSet()) return {};
  return {saves->LoadLevelProgress(), std::make_shared<game::SudokuOfTheDayLevelInfo>()};
}

UnfinishedLevel FindOrdinaryLevel() {
  auto saved = ProjectContext::Get<game::StartLevelController>().TryGetSavedProgress();
  if (!saved) return {};
  return {std::move(saved->Progress), std::make_shared<game::DefaultLevelMetaInfo>()};
}

UnfinishedLevel FindUnfinishedLevel(const game::GameData& data) {
  if (data.IsDcLevel) return FindDailyChallenge(data.DcDate);
  return data.IsSudokuOfTheDay ? FindPuzzleOfTheDay() : FindOrdinaryLevel();
}

// Reopens the math puzzle, which is a window above the menu. The menu stays hidden behind a fade until that
// window has opened.
void ReopenMathPuzzle() {
  ui::GlobalFade::Instance()->Show([] {
    ProjectContext::Get<game::SceneHelper>().LoadScene(ProjectScenes::Menu, [] {
      if (auto* puzzle = ProjectContext::GetInstance<game::IMathPuzzleResume>())
        puzzle->OpenWindowWithoutFade();
    });
  });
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
  if (!engine::RunSafely(*this, "Load", [this] { BaseSceneContext::InitContainer(); })) {
    GiveUp();
    co_return;
  }
  bool needsDate = false;
  engine::RunSafely(*this, "Load", [&] { needsDate = WasInPuzzleOfTheDay(); });
  if (needsDate) co_await UntilServerDate();
  const bool goesOn = engine::RunSafely(*this, "Load", [this] {
    if (Get<game::DeepLinkHelper>().CachedLink().empty())
      LoadNextScene();
    else
      Get<game::SceneHelper>().LoadScene(ProjectScenes::Menu,
                                         [] { Get<game::DeepLinkHelper>().ProcessDeepLink(); });
  });
  if (!goesOn) Get<game::SceneHelper>().LoadScene(ProjectScenes::Menu);
}

void BootstrapSceneContext::LoadNextScene() {
  auto& store = Get<game::GameQuitDataSerializationController>();
  const game::GameData data = store.Data();
  const bool isPaused = store.IsPaused();
  // Delete the stored data first. If the level can't be opened, the next start of the game won't try it
  // again.
  store.SetData({});
  store.SetIsPaused(false);
  const bool goesOn = data.LoadGameScene && !Get<game::SleepController>().IsTimeoutEnd();
  if (goesOn && data.IsMathPuzzle) return ReopenMathPuzzle();
  const UnfinishedLevel left = goesOn ? FindUnfinishedLevel(data) : UnfinishedLevel();
  if (!left.progress) return Get<game::SceneHelper>().LoadScene(ProjectScenes::Menu);
  Get<game::StartLevelController>().LoadSavedGame(*left.progress, left.info, "start",
                                                  std::string(base::WindowsId::SplashWindow), isPaused);
}

}  // namespace app
