/*
 * Answers the seasonal events' questions about the player and turns their requests to play into
 * level starts. A normal request is looked up in the controller, checked, packed into a
 * LiveOpsLevelInfo and handed to `_levelStart`; a request that fails a check is reported to
 * analytics and dropped. The debug path skips the lookup and builds the info from the puzzle
 * number. The event and level ids in that info later identify the saved game.
 */
#include "features/seasons/host/app_state_sender.h"

#include "base/terms/game_modes.h"
#include "base/terms/keys.h"
#include "core/saves/preferences.h"
#include "core/settings/profiles.h"
#include "game/flow/kinds/level_meta_infos.h"
#include "platform/services/vard_app_controller.h"

namespace seasons {

using Sender = SudokuLiveOpsAppStateSender;

namespace {
// Both ends are allowed: 1 and 7 pass, while 0 and 8 are rejected before the difficulty is
// converted.
constexpr int MinDifficulty = 1, MaxDifficulty = 7;

// Stage and difficulty come from the level found in the controller, the other values from the
// request. Difficulty stays on the event's own scale here; RequestLevelStart passes the converted
// one separately.
std::shared_ptr<game::LiveOpsLevelInfo> CreateLevelInfo(int eventId, const PlayRequestData& request,
                                                        const LiveOpsLevel& level) {
  const auto info = std::make_shared<game::LiveOpsLevelInfo>();
  info->EventId = eventId;
  info->LOLevelId = request.LevelId;
  info->LOLevelNum = request.LevelNum;
  info->Stage = level.Stage;
  info->Difficulty = level.Difficulty;
  info->LOLevelProgress = request.LevelProgress;
  return info;
}
}  // namespace

SudokuLiveOpsAppStateSender::SudokuLiveOpsAppStateSender(Services services)
    : _services(services), _levelStart(services.Levels, services.UiAdapter) {
  // Session states other than `started` are ignored. The callback uses `this`, so the subscription
  // belongs to `_scope`, the last member and the first to be destroyed.
  _scope.Listen(services.App.SessionStateChanged, [this](platform::VardSessionState state) {
    if (state == platform::VardSessionState::started) SessionChanged.Invoke();
  });
}

// --- the player

// Only earlier versions of the game set MoreLessTutorialShown. For newer players, this function returns
// false.
bool Sender::IsTutorialComplete() const {
  return _services.Preferences.GetNumber(base::KeyValueConsts::MoreLessTutorialShown).value_or(0) != 0;
}

int Sender::SessionNumber() const {
  return _services.App.SessionNumber();
}

int Sender::LevelsComplete() const {
  return static_cast<int>(_services.Profile.TotalFinishedLevelsForLo());
}

core::LocalTime Sender::InstallDate() const {
  const base::DateTime installDate = _services.App.InstallDate();
  // A date of any kind other than Utc is taken as local already. At UTC+2, an install at 23:00 UTC
  // becomes 01:00 on the next day.
  const bool isUtc = installDate.Kind() == base::DateKind::Utc;
  return core::LocalTime(isUtc ? installDate.ToLocalTime() : installDate);
}

// Universal events are rated by the player's level in Killer, other events by the level in the
// current game mode. The mode must be set before `difficulties` is moved into the user level
// resolver.
int Sender::GetContentSegment() {
  const LiveOpsController& controller = _services.Controller;
  const game::UserLevelServices& services = _services.Levels.UserLevel;
  auto difficulties = services.DifficultyResolvers.GetResolver();
  difficulties->SetGameMode(controller.IsUniversalEvent() ? base::GameMode::Killer
                                                          : base::GameModeHelper::CurrentGameMode);
  game::LiveOpsUserLevelResolver userLevel(services, std::move(difficulties));
  // The lambda borrows `userLevel`, so the segment has to be computed before this function
  // returns.
  return game::EventSegmentResolverBase(this,
                                        [&] { return userLevel.GetUserLevel(controller.CurrentEventId()); })
      .GetSegment();
}

// --- levels

void Sender::RequestLevelStart(const PlayRequestData& request) {
  const LiveOpsLevel* level = _services.Controller.GetLevel(request.LevelId);
  const auto reportError = [&request](std::string_view reason) {
    LiveOpsAnalytics::HandledException("config", reason, "level",
                                       "level can't be started. level id: " + request.LevelId);
  };
  if (!level) return reportError("no_data");
  const int difficulty = level->Difficulty;
  if (difficulty < MinDifficulty || difficulty > MaxDifficulty) return reportError("invalid_difficulty");
  const int eventId = _services.Controller.CurrentEventId();
  _levelStart.RequestLevelStart({.EventId = eventId,
                                 .LevelId = request.LevelId,
                                 .Difficulty = game::LiveOpsDifficultyConverter::FromLiveOps(difficulty),
                                 .LevelNum = request.LevelNum,
                                 .LevelInfo = CreateLevelInfo(eventId, request, *level),
                                 .PlayButton = request.PlayButton});
}

// The puzzle number doubles as level id and level number: 42 gives id "42" and number 42. Stage
// and progress keep their defaults, and the difficulty is converted in the opposite direction to
// RequestLevelStart.
bool Sender::RequestLevelStartDebug(int levelId, base::LevelDifficulty difficulty) {
  const auto info = std::make_shared<game::LiveOpsLevelInfo>();
  info->EventId = _services.Controller.CurrentEventId();
  info->LOLevelId = std::to_string(levelId);
  info->LOLevelNum = levelId;
  info->Difficulty = game::LiveOpsDifficultyConverter::ToLiveOps(difficulty);
  return _levelStart.RequestLevelStartDebug(info->EventId, levelId, difficulty, info);
}

}  // namespace seasons
