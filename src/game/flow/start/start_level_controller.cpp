#include "game/flow/start/start_level_controller.h"

#include "base/scope.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/start/difficulty_sheet.h"
#include "platform/ads/ad_warning_controller.h"
#include "ui/transitions/global_fade.h"
#include "ui/windows/windows_manager.h"

namespace game {

using base::GameMode;
using core::ProjectContext;

StartLevelController::StartLevelController(const Services& services)
    : _services(services),
      _menuForcedSubscription(
          services.OnLoadMenu.Subscribe(base::CatchExceptions([this] { CancelLevelStart(); }))) {}

void StartLevelController::StartLevelWithAds(std::string_view placement, CreateLevel createLevel,
                                             Action beforeSceneChange) {
  _closeCallback = std::move(beforeSceneChange);
  _isTransitionToMenu = false;
  const auto start = [this, placement = std::string(placement), createLevel = std::move(createLevel)] {
    StartGameWithInter(placement, createLevel);
  };
  const bool isWarningShown = _services.AdWarning.TryShowAdWarning(placement, start);
  if (!isWarningShown) ui::GlobalFade::Instance()->Show(start);
}

void StartLevelController::RestartLevelWithAds(std::string_view placement, CreateLevel createLevel,
                                               Action beforeSceneChange) {
  const auto createLevelWithoutExtraTime = [createLevel = std::move(createLevel)] {
    CrossSceneData level = createLevel();
    level.Config.ResetTimeLimit();
    return level;
  };
  StartLevelWithAds(placement, createLevelWithoutExtraTime, std::move(beforeSceneChange));
}

void StartLevelController::StartGameWithInter(const std::string& placement, const CreateLevel& createLevel) {
  _services.Ads.AddLevelAttempt();
  // The screen stays covered until a new scene has loaded, so load one even after an error.
  const bool isPrepared = engine::RunSafely("StartLevelController.StartGame", [&] {
    _services.CrossSceneData = createLevel();
    RequestGameStart();
  });
  if (!isPrepared) return _services.Scenes.LoadScene(ProjectScenes::Menu);
  _interstitial.Show(_services.Ads, placement, [this](bool /*wasShown*/) { OnInterstitialEnded(); });
}

void StartLevelController::OnInterstitialEnded() {
  if (_isTransitionToMenu) return;
  const Action beforeSceneChange = std::move(_closeCallback);
  _closeCallback = nullptr;
  if (beforeSceneChange) engine::RunSafely("StartLevelController.OnInterstitialEnded", beforeSceneChange);
  _services.Scenes.LoadScene(ProjectScenes::Game);
}

void StartLevelController::CancelLevelStart() {
  _isTransitionToMenu = true;
  _closeCallback = nullptr;
  _interstitial.Cancel();
}

std::optional<StartLevelController::SavedGame> StartLevelController::TryGetSavedProgress() {
  const auto difficulty = _services.Common.TryGetLastSavedDifficulty(GameMode::Classic);
  auto progress = _services.Progress.LoadLevelProgress(GameMode::Classic);
  if (!difficulty || !progress) return {};
  return SavedGame{*difficulty, *std::move(progress)};
}

std::optional<LevelProgress> StartLevelController::TryGetDcSavedProgress(base::DateTime date) {
  auto* dailySaveManager = ProjectContext::GetInstance<IDcSaveManager>();
  return dailySaveManager ? dailySaveManager->LoadDcLevelProgress(date) : std::nullopt;
}

bool StartLevelController::TryContinueLevel(std::string fromScreenId, Action beforeOpen) {
  const std::optional<SavedGame> savedLevel = TryGetSavedProgress();
  if (!savedLevel) return false;
  const std::string previousScreenId = fromScreenId.empty() ? FromScreenId() : std::move(fromScreenId);
  const auto createSavedLevel = [progress = savedLevel->Progress, previousScreenId,
                                 beforeOpen = std::move(beforeOpen)] {
    if (beforeOpen) beforeOpen();
    return CrossSceneData{.Config = *progress.Level,
                          .Data = progress.Data,
                          .LevelMetaInfo = std::make_shared<DefaultLevelMetaInfo>(),
                          .From = previousScreenId,
                          .StartingGameWindowId = previousScreenId};
  };
  StartLevelWithAds(platform::AdsPlacements::GameStartInterstitial, createSavedLevel);
  return true;
}

// Lets the difficulty sheet restart the saved level. If the player restarts it or starts a new one, the saved
// game counts as lost.
void StartLevelController::PassLevelToDifficultySheet(const std::optional<SavedGame>& savedLevel) {
  auto& crossSceneData = _services.CrossSceneData;
  if (savedLevel) {
    crossSceneData.Config = *savedLevel->Progress.Level;
    crossSceneData.Data = savedLevel->Progress.Data;
  }
  crossSceneData.LevelMetaInfo = std::make_shared<DefaultLevelMetaInfo>();
}

void StartLevelController::StartLevelFromSelector(base::Ref<engine::Node> buttonRt, bool isTabletAnimation) {
  const std::optional<SavedGame> savedLevel = TryGetSavedProgress();
  PassLevelToDifficultySheet(savedLevel);
  auto sheet = MakeDifficultySheet(GameMode::Classic, FromScreenId());
  sheet.IsProgressExist = savedLevel.has_value();
  sheet.RestartEnabled = savedLevel.has_value();
  sheet.ButtonRt = std::move(buttonRt);
  sheet.IsTabletAnimation = isTabletAnimation;
  constexpr bool IsPopup = true;
  if (auto* windows = ProjectContext::GetInstance<ui::WindowsManager>())
    ui::OpenFor(*windows, std::move(sheet), IsPopup);
}

void StartLevelController::LoadSavedGame(const LevelProgress& progress,
                                         std::shared_ptr<ILevelMetaInfo> levelMetaInfo,
                                         std::string startScreenId, std::string previousScreenId,
                                         bool isPause) {
  _services.CrossSceneData = {.Config = *progress.Level,
                              .Data = progress.Data,
                              .LevelMetaInfo = std::move(levelMetaInfo),
                              .IsPause = isPause,
                              .From = std::move(previousScreenId),
                              .StartingGameWindowId = std::move(startScreenId)};
  RequestGameStart();
  ui::GlobalFade::Instance()->Show([this] {
    _services.Ads.AddLevelAttempt();
    _services.Scenes.LoadScene(ProjectScenes::Game);
  });
}

void StartLevelController::RequestGameStart() {
  const auto& crossSceneData = _services.CrossSceneData;
  if (auto* gameTypes = ProjectContext::GetInstance<GameTypeController>())
    gameTypes->RequestGameStart(crossSceneData.Config, crossSceneData.Data, crossSceneData.LevelMetaInfo);
}

std::string StartLevelController::FromScreenId() {
  const auto* windows = ProjectContext::GetInstance<ui::WindowsManager>();
  return windows ? windows->TopScreenId() : std::string();
}

}  // namespace game
