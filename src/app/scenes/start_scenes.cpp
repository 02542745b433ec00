#include "app/scenes/start_scenes.h"

#include "app/sudoku_project_context.h"
#include "base/runtime.h"
#include "base/terms/window_ids.h"
#include "base/time_utils.h"
#include "core/device/application_utils.h"
#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "engine/motion/routine.h"
#include "engine/scene/scenes.h"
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
constexpr double ServerDateTimeoutSeconds = 3;

// An unfinished level, and the feature it belongs to.
struct UnfinishedLevel {
  std::optional<game::LevelProgress> progress;
  std::shared_ptr<game::ILevelMetaInfo> metaInfo;
};

// Returns the unfinished daily challenge for a date. Also passes the level's id to the daily challenges
// feature, which needs it for analytics.
UnfinishedLevel PrepareDailyChallenge(const std::string& ticks) {
  const auto date = base::ParseTicks(ticks, base::DateKind::Unspecified);
  auto* dailyChallengeAnalytics = ProjectContext::GetInstance<game::IDailyChallengeAnalytics>();
  if (!dailyChallengeAnalytics || !date) return {};
  const bool canStillBePlayed = ProjectContext::Get<game::SleepController>().IsCorrectDcDate(*date);
  if (!canStillBePlayed) return {};
  auto progress = ProjectContext::Get<game::StartLevelController>().TryGetDcSavedProgress(*date);
  if (!progress || !progress->Level) return {};
  dailyChallengeAnalytics->SetLevelId(
      game::SudokuAnalytics::GetGameId(*progress->Level, base::GameType::DailyChallenge));
  return {std::move(progress), std::make_shared<game::DcLevelInfo>(*date)};
}

// Returns true if the game was closed during a puzzle of the day that can be reopened. Before reopening it,
// wait for the date from the server.
bool WasInPuzzleOfTheDay() {
  const game::GameData& quitData = ProjectContext::Get<game::GameQuitDataSerializationController>().Data();
  return quitData.LoadGameScene && quitData.IsSudokuOfTheDay &&
         ProjectContext::Get<game::DeepLinkHelper>().CachedLink().empty() &&
         !ProjectContext::Get<game::SleepController>().IsTimeoutEnd();
}

engine::Wait WaitForServerDate() {
  const base::Clock& clock = *base::Runtime::Current().clock;
  return engine::Until([&clock, deadline = clock.Monotonic() + ServerDateTimeoutSeconds] {
    const auto* timeManager = ProjectContext::GetInstance<game::ISudokuOfTheDayTimeManager>();
    const bool isDateExpected =
        timeManager && !timeManager->TimeIsSet() && core::ApplicationUtils::IsInternetConnection();
    return !isDateExpected || clock.Monotonic() >= deadline;
  });
}

UnfinishedLevel FindPuzzleOfTheDay() {
  auto* saveManager = ProjectContext::GetInstance<game::ISudokuOfTheDaySaveManager>();
  const auto* timeManager = ProjectContext::GetInstance<game::ISudokuOfTheDayTimeManager>();
  if (!saveManager || !timeManager || !timeManager->TimeIsSet()) return {};
  return {saveManager->LoadLevelProgress(), std::make_shared<game::SudokuOfTheDayLevelInfo>()};
}

UnfinishedLevel FindOrdinaryLevel() {
  auto savedLevel = ProjectContext::Get<game::StartLevelController>().TryGetSavedProgress();
  if (!savedLevel) return {};
  return {std::move(savedLevel->Progress), std::make_shared<game::DefaultLevelMetaInfo>()};
}

UnfinishedLevel FindUnfinishedLevel(const game::GameData& data) {
  if (data.IsDcLevel) return PrepareDailyChallenge(data.DcDate);
  return data.IsSudokuOfTheDay ? FindPuzzleOfTheDay() : FindOrdinaryLevel();
}

// Waits until the next scene has loaded, because the first frames of a fade would otherwise be skipped.
engine::Routine FadeOutInNextFrame(engine::OpacityGroup& screen) {
  constexpr float FadeDuration = 0.2f;
  co_await engine::NextFrame();
  engine::FadeTo(screen, 0, FadeDuration).SetEase(engine::Ease::InOutQuad).OnComplete([&screen] {
    screen.node().Destroy();
  });
}

// Reopens the math puzzle, which is a window on top of the menu. The fade between scenes hides the menu until
// the window has opened.
void ReopenMathPuzzle() {
  ui::GlobalFade::Instance()->Show([] {
    ProjectContext::Get<game::SceneHelper>().LoadScene(ProjectScenes::Menu, [] {
      if (auto* mathPuzzle = ProjectContext::GetInstance<game::IMathPuzzleResume>())
        mathPuzzle->OpenWindowWithoutFade();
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
  fields("screen", _screen);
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
  const bool canOpenWindows = engine::RunSafely(*this, "Load", [this] { BaseSceneContext::InitContainer(); });
  if (!canOpenWindows) {
    ShowStartFailureAlert();
    co_return;
  }
  bool needsServerDate = false;
  engine::RunSafely(*this, "Load", [&] { needsServerDate = WasInPuzzleOfTheDay(); });
  if (needsServerDate) co_await WaitForServerDate();
  const bool hasLoadedScene = engine::RunSafely(*this, "Load", [this] { FollowLinkOrLoadNextScene(); });
  if (!hasLoadedScene) RevealMenu();
}

// Opens the menu behind the loading screen, which then fades out. FadeOutCurrentScreen() isn't used here,
// because its screenshot would delay the menu.
void BootstrapSceneContext::RevealMenu(std::function<void()> onLoaded) {
  _screen->SetAcceptsTouches(false);
  engine().GetScenes().MakePersistent(_screen->node());
  engine().GetRoutines().Start(FadeOutInNextFrame(*_screen), _screen.Get());
  Get<game::SceneHelper>().LoadScene(ProjectScenes::Menu, std::move(onLoaded));
}

void BootstrapSceneContext::FollowLinkOrLoadNextScene() {
  const bool wasOpenedByLink = !Get<game::DeepLinkHelper>().CachedLink().empty();
  if (!wasOpenedByLink) return LoadNextScene();
  RevealMenu([] { Get<game::DeepLinkHelper>().ProcessDeepLink(); });
}

void BootstrapSceneContext::LoadNextScene() {
  auto& quitDataStore = Get<game::GameQuitDataSerializationController>();
  const game::GameData quitData = quitDataStore.Data();
  const bool wasPaused = quitDataStore.IsPaused();
  // Delete the stored data first, so that the next launch doesn't try again if the level can't be opened.
  quitDataStore.SetData({});
  quitDataStore.SetIsPaused(false);
  const bool canContinueLevel = quitData.LoadGameScene && !Get<game::SleepController>().IsTimeoutEnd();
  if (canContinueLevel && quitData.IsMathPuzzle) return ReopenMathPuzzle();
  const UnfinishedLevel unfinishedLevel =
      canContinueLevel ? FindUnfinishedLevel(quitData) : UnfinishedLevel();
  if (!unfinishedLevel.progress) return RevealMenu();
  const std::string startId = "start", previousScreen(base::WindowsId::SplashWindow);
  Get<game::StartLevelController>().LoadSavedGame(*unfinishedLevel.progress, unfinishedLevel.metaInfo,
                                                  startId, previousScreen, wasPaused);
}

}  // namespace app
