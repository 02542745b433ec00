#include "game/flow/kinds/default_game_strategy.h"

#include "base/terms/window_ids.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/flow/start/difficulty_sheet.h"
#include "game/levels/saves/save_managers.h"
#include "platform/analytics/screens_analytics.h"

namespace game {

using base::GameType;
using base::WindowsId;
using platform::ScreensAnalytics;

void DefaultGameStrategy::LoadMainScreen(ui::WindowsManager& windows, const std::string& openFromWindowId,
                                         const ILevelMetaInfo* info) {
  const auto& level = core::ProjectContext::Get<CrossSceneData>();
  auto* events = Find<ILiveEvents>();
  const bool comesFromEventLevel =
      level.StartingGameWindowId == WindowsId::EventsCoreScreen && level.From == WindowsId::GameWindow;
  const bool isTeamRace = events && events->LastRequestedEventType() == EventsLevelInfo::TeamRace;
  const bool isEventScreenOpen =
      comesFromEventLevel && isTeamRace && events->OpenEventScreen(openFromWindowId);
  if (!isEventScreenOpen) BaseGameStrategy::LoadMainScreen(windows, openFromWindowId, info);
}

void DefaultGameStrategy::WinScreenNextLevel(const WinScreenData& data) {
  ScreensAnalytics::SendScreenAction(data.OpenFromWindowId, platform::ScreenAction::new_game);
  SudokuAnalytics::SendWinNewGame();
  auto sheet = MakeDifficultySheet(data.GameMode, std::string(WindowsId::WinWindow));
  sheet.RestartEnabled = true;
  sheet.ButtonRt = data.ButtonRect;
  sheet.IsTabletAnimation = true;
  constexpr bool IsPopup = true;
  ui::OpenFor(*data.WindowsManager, std::move(sheet), IsPopup);
}

std::optional<LevelProgress> DefaultGameStrategy::LoadLevelProgress(const LevelConfig& config,
                                                                    const ILevelMetaInfo* info) {
  if (GameTypeOf(info) != GameType::Default) return {};
  return core::ProjectContext::Get<IProgressSaveManager>().LoadLevelProgress(config.Mode);
}

void DefaultGameStrategy::ChangedSaveOnNewGame(const LevelConfig& config, const ILevelMetaInfo* info) {
  const auto abandonedLevel = LoadLevelProgress(config, info);
  if (!abandonedLevel) return;
  AddAbandonedLevel(*abandonedLevel, GameType::Default);
  core::ProjectContext::Get<IProgressSaveManager>().ClearSavedProgress(config.Mode);
}

}  // namespace game
