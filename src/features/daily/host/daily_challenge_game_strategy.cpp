#include "features/daily/host/daily_challenge_game_strategy.h"

#include "base/terms/window_ids.h"
#include "core/settings/profiles.h"
#include "features/daily/host/sudoku_dc_controller.h"
#include "game/flow/scenes/cross_scene_data.h"

namespace daily {

using base::WindowsId;
using game::As;
using game::CrossSceneData;
using game::DcLevelInfo;
using game::ILevelMetaInfo;

namespace {
ShowCalendarPlacement GetPlacement(std::string_view screen) {
  if (screen == WindowsId::WinWindow) return ShowCalendarPlacement::win_screen;
  if (screen == WindowsId::GameWindow || screen == WindowsId::ForceQuit)
    return ShowCalendarPlacement::game_screen;
  return ShowCalendarPlacement::start_screen;
}
}  // namespace

// --- screens outside the level

void DailyChallengeGameStrategy::LoadMainScreen(ui::WindowsManager& windows,
                                                const std::string& openFromWindowId,
                                                const ILevelMetaInfo* info) {
  if (!core::ProjectContext::Get<CrossSceneData>().GameStartedFromCalendar)
    return OwnScreenStrategy::LoadMainScreen(windows, openFromWindowId, info);
  _controller.OpenCalendar(GetPlacement(openFromWindowId), std::string(WindowsId::DcWinScreen));
}

void DailyChallengeGameStrategy::LoadMainScreenOnForceQuit(ui::WindowsManager& windows,
                                                           const ILevelMetaInfo* info) {
  const bool wasStartedFromCalendar =
      As<DcLevelInfo>(info) && core::ProjectContext::Get<CrossSceneData>().GameStartedFromCalendar;
  if (wasStartedFromCalendar && ForceQuitScene() == game::ProjectScenes::Game)
    return _controller.OpenCalendar(ShowCalendarPlacement::game_screen, std::string(WindowsId::ForceQuit));
  LoadMenuAfterForceQuit(windows);
}

void DailyChallengeGameStrategy::SetOwnStatusBar() {
  const bool isAlwaysLight = core::ProjectContext::Get<CrossSceneData>().GameStartedFromCalendar;
  SetStatusBarForTheme(isAlwaysLight);
}

// --- level events

void DailyChallengeGameStrategy::SetupInGameBar(game::InGameBarModel& bar, const ILevelMetaInfo* info) {
  const auto* dailyLevel = As<DcLevelInfo>(info);
  if (!dailyLevel) return;
  bar.DateEnabled.Set(true);
  bar.Date.Set(*dailyLevel->Date());
  bar.DifficultyEnabled.Set(false);
}

void DailyChallengeGameStrategy::OnLevelStarted(const game::LevelConfig& /*config*/,
                                                const ILevelMetaInfo* info) {
  if (const auto* dailyLevel = As<DcLevelInfo>(info))
    _controller.StateSender().LevelStarted.Invoke(*dailyLevel->Date(), dailyLevel->ProgressOnStart,
                                                  dailyLevel->Source);
}

void DailyChallengeGameStrategy::OnLevelProgressChanged(const ILevelMetaInfo* info, float progress) {
  if (const auto* dailyLevel = As<DcLevelInfo>(info))
    _controller.StateSender().LevelProgressChanged.Invoke(*dailyLevel->Date(), progress);
}

void DailyChallengeGameStrategy::OnLevelFailed(const game::LevelData* /*data*/, const ILevelMetaInfo* info,
                                               float progress) {
  if (const auto* dailyLevel = As<DcLevelInfo>(info))
    _controller.StateSender().LevelFailed.Invoke(*dailyLevel->Date(), progress);
}

void DailyChallengeGameStrategy::OnLevelCompleted(const game::LevelConfig& config,
                                                  const game::LevelData* data, const ILevelMetaInfo* info) {
  const auto* dailyLevel = As<DcLevelInfo>(info);
  if (!dailyLevel) return;
  _controller.StateSender().LevelComplete.Invoke(*dailyLevel->Date(), MaxLevelProgress);
  OwnScreenStrategy::OnLevelCompleted(config, data, info);
}

// --- saved games

void DailyChallengeGameStrategy::SaveProgress(const ILevelMetaInfo* info, const game::BoardModel& model) {
  if (const auto* dailyLevel = As<DcLevelInfo>(info)) _saves.SaveDcLevelProgress(*dailyLevel->Date(), model);
}

std::optional<game::LevelProgress> DailyChallengeGameStrategy::LoadLevelProgress(
    const game::LevelConfig& /*config*/, const ILevelMetaInfo* info) {
  const auto* dailyLevel = As<DcLevelInfo>(info);
  return dailyLevel ? _saves.LoadDcLevelProgress(*dailyLevel->Date()) : std::nullopt;
}

void DailyChallengeGameStrategy::ClearProgress(const game::LevelConfig& /*config*/,
                                               const ILevelMetaInfo* info) {
  if (const auto* dailyLevel = As<DcLevelInfo>(info)) _saves.ClearDcProgress(*dailyLevel->Date());
}

void DailyChallengeGameStrategy::ChangedSaveOnNewGame(const game::LevelConfig& config,
                                                      const ILevelMetaInfo* info) {
  const auto saved = LoadLevelProgress(config, info);
  if (!saved) return;
  if (saved->Level) AddAbandonedLevel(*saved, base::GameType::DailyChallenge);
  ClearProgress(config, info);
}

void DailyChallengeGameStrategy::AddCompletedLevel(const game::BoardModel& model,
                                                   const ILevelMetaInfo* info) {
  if (const auto* dailyLevel = As<DcLevelInfo>(info)) _saves.AddCompletedDcLevel(model, *dailyLevel->Date());
}

void DailyChallengeGameStrategy::UpdateTotalFinishedLevels() {
  auto& profile = core::ProjectContext::Get<core::GameProfileManager>();
  profile.SetTotalFinishedDcLevels(profile.TotalFinishedDcLevels() + 1);
}

}  // namespace daily
