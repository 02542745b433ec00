/*
 * Passes information between the game and the tournaments module in both directions. The module
 * gets the user's token from here, and won levels that count are passed on through
 * OnLevelCompleted. When the module asks for a level, a saved game is continued if possible,
 * otherwise a new one starts.
 */
#include "features/tournaments/host/app_state_sender.h"

#include "base/terms/game_modes.h"
#include "base/terms/window_ids.h"
#include "content/application.h"
#include "core/settings/remote_rules.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "game/levels/difficulty/limit_to_unlocked.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "ui/windows/windows_manager.h"

namespace tournaments {

TournamentsAppStateSender::TournamentsAppStateSender(const Services& services)
    : _services(services),
      _difficultyResolver(services.UserLevel, services.UserLevel.DifficultyResolvers.GetResolver()) {}

AuthUserInfo TournamentsAppStateSender::GetAuthUserInfo() {
  // An empty token is requested again on the next call. Once it is filled, it is kept for the
  // lifetime of this object.
  if (_user.token.empty()) _user.token = _services.Application.Euid();
  return _user;
}

void TournamentsAppStateSender::LevelCompleted(const base::LevelSignalData& level) {
  using core::GameplayDataUtils;
  // Both conditions must hold: a counted game type with an uncounted difficulty reports nothing.
  if (GameplayDataUtils::IsGameTypeScoreIncluded(level.GameType) &&
      GameplayDataUtils::IsDifficultyScoreIncludedIn(level.Difficulty))
    LevelCompleted(level.Score);
}

void TournamentsAppStateSender::PlayLevelRequested(engine::Node&) {
  const std::string screenId(base::WindowsId::TournamentsScreen);
  // The manager is null while scenes change, and this may run later than it is created, so the
  // check is made at the time of the call.
  const auto closeWindows = [windows = base::Ref(_services.UiAdapter.GetWindowsManager())] {
    if (windows) windows->CloseAll();
  };
  game::StartLevelController& levelController = _services.LevelController;
  if (levelController.TryContinueLevel(screenId, closeWindows)) return;

  const game::CrossSceneData crossSceneData{
      .Config = _services.Levels.GetLevelData(base::GameModeHelper::CurrentGameMode,
                                              game::LimitToUnlocked(_difficultyResolver.GetNextDifficulty()),
                                              base::GameType::Default),
      .LevelMetaInfo = std::make_shared<game::DefaultLevelMetaInfo>(),
      .From = screenId,
      .StartingGameWindowId = screenId};
  // The windows are closed inside the callback, so they stay open until the level controller asks
  // for the level data.
  levelController.StartLevelWithAds(platform::AdsPlacements::GameStartInterstitial,
                                    [closeWindows, crossSceneData] {
                                      closeWindows();
                                      return crossSceneData;
                                    });
}

}  // namespace tournaments
