#include "game/flow/kinds/base_game_strategy.h"

#include "base/terms/window_ids.h"
#include "core/settings/profiles.h"
#include "game/flow/hooks/feature_games.h"
#include "game/levels/saves/save_managers.h"
#include "platform/services/vard_utils.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/windows/windows_by_record.h"

namespace game {

using base::WindowsId;

void BaseGameStrategy::LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                                      const ILevelMetaInfo* /*info*/) {
  LoadDefaultMainScreen(windows, openFromWindowId);
}

void BaseGameStrategy::LoadMainScreenOnForceQuit(ui::WindowsManager& windows,
                                                 const ILevelMetaInfo* /*info*/) {
  LoadDefaultMainScreen(windows, std::string(WindowsId::ForceQuit));
}

void BaseGameStrategy::LoadDefaultMainScreen(ui::WindowsManager& windows,
                                             const std::string& openFromWindowId) {
  ui::OpenFor(windows, MainMenuWindowSettings{openFromWindowId});
}

void BaseGameStrategy::OnLoadMainScreen(ui::WindowsManager& windows) {
  core::ProjectContext::Get<SceneHelper>().MenuWindowsChanged.Invoke(&windows);
}

void BaseGameStrategy::OnUnloadMainScreen() {
  core::ProjectContext::Get<SceneHelper>().MenuWindowsChanged.Invoke(nullptr);
}

void BaseGameStrategy::WinScreenNextLevel(const WinScreenData& data) {
  core::ProjectContext::Get<SceneHelper>().ReturnToMenu(data.OpenFromWindowId);
}

void BaseGameStrategy::OnBackButtonClick(const std::string& openFromWindowId) {
  core::ProjectContext::Get<SceneHelper>().ReturnToMenu(openFromWindowId);
}

void BaseGameStrategy::SetStatusBarForTheme(bool alwaysLight) {
  auto* device = Find<platform::VardUtils>();
  const auto* theme = Find<ui::GameThemeManager>();
  if (!device || !theme) return;
  device->SetStatusBar(alwaysLight ? platform::StatusBarStyle::Light : theme->StatusBar());
}

void BaseGameStrategy::SetupInGameBar(InGameBarModel& bar, const ILevelMetaInfo* /*info*/) {
  bar.DateEnabled.Set(false);
  bar.DifficultyEnabled.Set(true);
}

void BaseGameStrategy::OnLevelCompleted(const LevelConfig& /*config*/, const LevelData* /*data*/,
                                        const ILevelMetaInfo* info) {
  if (auto* listener = Find<ISudokuAppStateListener>()) listener->OnAnyLevelComplete(GameTypeOf(info));
}

void BaseGameStrategy::SaveProgress(const ILevelMetaInfo* /*info*/, const BoardModel& model) {
  core::ProjectContext::Get<IProgressSaveManager>().SaveLevelProgress(model);
}

void BaseGameStrategy::ClearProgress(const LevelConfig& config, const ILevelMetaInfo* /*info*/) {
  core::ProjectContext::Get<IProgressSaveManager>().ClearSavedProgress(config.Mode);
}

void BaseGameStrategy::AddAbandonedLevel(const LevelProgress& progress, base::GameType type) {
  core::ProjectContext::Get<ICommonSaveManager>().AddStartedLevel(*progress.Level, type);
}

void BaseGameStrategy::AddCompletedLevel(const BoardModel& model, const ILevelMetaInfo* /*info*/) {
  core::ProjectContext::Get<ICommonSaveManager>().AddCompletedLevel(model);
}

void BaseGameStrategy::UpdateTotalFinishedLevels() {
  auto& profile = core::ProjectContext::Get<core::GameProfileManager>();
  profile.SetTotalFinishedMainLevels(profile.TotalFinishedMainLevels() + 1);
}

}  // namespace game
