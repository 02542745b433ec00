/*
 * Collects what the win screen needs from the window and the level that was won. Daily challenges
 * get settings of their own type, and all other levels share a general one. Both start with
 * CreateCommonSettings(). Creating settings can also store the current trend as the last selected
 * one, so it isn't a pure read and should happen once for each win.
 */
#include "game/window/components/win_screen_settings.h"

#include "core/services/project_context.h"
#include "engine/engine.h"
#include "game/flow/hooks/feature_games.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/window/views/win_game_field_root.h"

namespace game {

using base::GameType;
using core::ProjectContext;

namespace {
std::optional<CurrentTrend> GetTrendAndMarkShown(const LevelConfig& level, GameType gameType) {
  auto* trends = ProjectContext::GetInstance<ITrends>();
  if (!trends) return {};
  // Declared outside the lambda, so that it stays empty if the lookup fails, and a trend that was
  // found is still returned if storing it fails.
  std::optional<CurrentTrend> trend;
  engine::RunSafely("ITrends.TryGetCurrentTrend", [&] {
    trend = trends->TryGetCurrentTrend(gameType, level.Mode, level.Difficulty);
    if (trend) trends->SetLastSelectedTrend(gameType, level.Mode, level.Difficulty, *trend);
  });
  return trend;
}

// `Settings` must have the fields GameMode, Difficulty and WidgetWrappers. Without a root for the
// win screen, WidgetWrappers keeps its default value.
template <class Settings>
std::shared_ptr<Settings> CreateCommonSettings(const GameWindowModel& window, const LevelConfig& level) {
  auto settings = std::make_shared<Settings>();
  settings->GameMode = level.Mode;
  settings->Difficulty = level.Difficulty;
  if (const auto* winRoot = window.View.WinGameFieldRoot())
    settings->WidgetWrappers = winRoot->GetAllWidgetsWrappers();
  return settings;
}

std::shared_ptr<IWinScreenSettings> CreateDailyChallengeSettings(const GameWindowModel& window,
                                                                 const BoardModel& board,
                                                                 const DcLevelInfo& challenge) {
  auto settings = CreateCommonSettings<SudokuDailyChallengeWinScreenSettings>(window, board.Config());
  // The challenge must have a date, because the result is dereferenced without a check.
  settings->Date = *challenge.Date();
  // Captures nothing and looks up the controller only when called, so it doesn't depend on the
  // window or the board still existing.
  settings->OnOpenDailyChallengeCalendar = [](const std::array<base::Vec2, 4>& corners) {
    if (auto* dailyController = ProjectContext::GetInstance<ISudokuDcController>())
      dailyController->OpenCalendarFrom(corners, ShowCalendarPlacement::win_screen, "dc_win_screen");
  };
  settings->Trend = GetTrendAndMarkShown(board.Config(), GameType::DailyChallenge);
  settings->NeedParticles = true;
  settings->NeedHideAnimation = true;
  settings->ProgressOnStart = challenge.ProgressOnStart;
  // The level has been won, so the progress ends at 1 wherever it started, for example from 0.4 to
  // 1.
  settings->ProgressOnEnd = 1;
  settings->Time = static_cast<float>(board.Data().Statistics.Time1S());
  return settings;
}
}  // namespace

std::shared_ptr<IWinScreenSettings> CreateWinScreenSettings(const GameWindowModel& window) {
  // The level must still be loaded, because its board provides the config and the statistics.
  const BoardModel& board = *window.Level->BoardController().Model();
  const ILevelMetaInfo* info = window.Settings.LevelMetaInfo.get();
  if (const auto* challenge = As<DcLevelInfo>(info))
    return CreateDailyChallengeSettings(window, board, *challenge);
  auto settings = CreateCommonSettings<WinScreenSettings>(window, board.Config());
  settings->GameType = GameTypeOf(info);
  settings->Score = board.Data().Statistics.Score;
  settings->Time = board.Data().Statistics.TimePlayed;
  settings->WinGameFieldRoot = window.View.WinGameFieldRoot();
  const bool isEventLevel = WinScreenTypeOf(GameTypeOf(info)) == GameType::LiveOps;
  // Event levels neither show a trend nor store one. The others look it up under
  // GameType::Default, even if `settings->GameType` is different.
  if (!isEventLevel) settings->Trend = GetTrendAndMarkShown(board.Config(), GameType::Default);
  return settings;
}

}  // namespace game
