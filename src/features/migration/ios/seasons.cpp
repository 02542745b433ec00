/*
 * Translates the old season settings and awards into the progress of the new seasonal events. Read
 * finds the best award of each season, derives the result of the first season from the settings
 * and those awards, and then completes that season's awards or restarts it if the player is still
 * in it. Store writes the progress, and the restarted event if there is one. It doesn't write
 * Awards, which stay in the struct for the caller.
 */
#include "features/migration/ios/seasons.h"

#include "base/runtime.h"
#include "base/terms/constants.h"
#include "base/terms/game_modes.h"
#include "base/time_utils.h"
#include "features/migration/saves/seasonal_progress.h"
#include "features/seasons/rules/live_ops_time.h"
#include "features/seasons/rules/progress_collection.h"

namespace migration {

namespace {
// Store's key, EventId and CurrentEventId are all taken from this constant, so they name the same
// event.
constexpr int IosStartEventId =
    base::GameModeHelper::CurrentGameMode == base::GameMode::Classic ? 3005 : 3973;
constexpr int FirstSeason = 1;
using SeasonState = game::LiveOpsEventState;

SeasonalAwardDTO CreateBestAwardOfFirstSeason() {
  constexpr int BestAward = 1;
  const std::int64_t now = base::ToUnixTimestamp(base::Runtime::Current().clock->UtcNow());
  return {.season_id = FirstSeason, .theme = "mapuniversstart", .type = BestAward, .tl = now};
}

// The values of the old setting "state" for the season that the player is in.
namespace OldSeasonState {
constexpr int Running = 2, Ending = 3, Won = 4, Over = 5;
}

// A win of the last level is recognised although the state is still Ending. If either setting is
// missing, the comparison with an empty optional is false.
bool HasWonLastLevelOfFirstSeason(const SettingsDTO& seasonalSettings) {
  constexpr int LastLevel = 16;
  return seasonalSettings.TryGet("state") == OldSeasonState::Ending &&
         seasonalSettings.TryGet("level_id") == LastLevel;
}

// Returns Idle if the player is still in the first season, or hasn't started it.
SeasonState ReadFirstSeasonResult(const SettingsDTO& seasonalSettings, int currentSeason,
                                  SeasonState resultFromAwards) {
  // In a later season the first one is over, so the awards decide. A missing season id arrives
  // here as -1 and gives Idle.
  if (currentSeason != FirstSeason) return currentSeason > FirstSeason ? resultFromAwards : SeasonState::Idle;
  const auto state = seasonalSettings.TryGet("state");
  if (state == OldSeasonState::Over) return resultFromAwards;
  const bool isWon = state == OldSeasonState::Won || HasWonLastLevelOfFirstSeason(seasonalSettings);
  return isWon ? SeasonState::Won : SeasonState::Idle;
}

// Lets the player begin the first season again. Its levels and awards aren't imported.
void RestartFirstSeason(const SettingsDTO& seasonalSettings, OldSeasons& imported) {
  const bool isRunning = seasonalSettings.TryGet("state") == OldSeasonState::Running;
  if (isRunning)
    imported.RunningStartEvent = seasons::LiveOpsEventProgress{
        .EventId = std::to_string(IosStartEventId),
        .StartTimeLong = seasons::LiveOpsTimeManager::ToLiveOpsLong(seasons::LiveOpsTimeManager::Now())};
  const auto isOfFirstSeason = [](const SeasonalAwardDTO& award) { return award.season_id == FirstSeason; };
  std::erase_if(imported.Awards, isOfFirstSeason);
}

void AddMissingAwardOfFirstSeason(const SettingsDTO& seasonalSettings, SeasonState resultFromAwards,
                                  std::vector<SeasonalAwardDTO>& awards) {
  // Only state Ending at level 16 qualifies, and an award of type 1 that is already in the list
  // prevents a second one.
  const bool isBestAwardStillDue =
      HasWonLastLevelOfFirstSeason(seasonalSettings) && resultFromAwards != SeasonState::Won;
  if (isBestAwardStillDue) awards.push_back(CreateBestAwardOfFirstSeason());
}
}  // namespace

OldSeasons OldSeasons::Read(const SettingsDTO& seasonalSettings, std::vector<SeasonalAwardDTO> awards,
                            base::DateTime installDate) {
  std::map<int, int> bestAwards;
  for (const SeasonalAwardDTO& award : awards) {
    const auto [bestAward, isNew] = bestAwards.try_emplace(award.season_id, award.type);
    // Lower types are better: awards of types 3, 1 and 2 leave 1, which getState reports as Won.
    // Types 2 and 3 leave 2, which is Lost, and a season without awards is Missed.
    bestAward->second = std::min(bestAward->second, award.type);
  }
  const auto getState = [&](int id) {
    if (!bestAwards.contains(id)) return SeasonState::Missed;
    return bestAwards.at(id) == 1 ? SeasonState::Won : SeasonState::Lost;
  };
  // `awards` is moved from here, so bestAwards has to be filled before.
  OldSeasons result{.Common = seasons::LiveOpsCommonProgress::Create(
                        std::string(base::ModuleConstants::Version), "1.0", core::LocalTime(installDate)),
                    .Awards = std::move(awards)};
  seasons::LiveOpsCommonProgress& common = result.Common;
  common.UpdateModuleDateLong = common.InstallDateLong;

  const int currentSeason = seasonalSettings.TryGet("season_id").value_or(-1);
  const SeasonState resultFromAwards = getState(FirstSeason);
  const SeasonState firstSeason = ReadFirstSeasonResult(seasonalSettings, currentSeason, resultFromAwards);
  const bool isFirstSeasonFinished = firstSeason != SeasonState::Idle;
  if (isFirstSeasonFinished) common.FinishedEvents.push_back({.Id = FirstSeason, .State = firstSeason});
  if (currentSeason == FirstSeason) {
    if (isFirstSeasonFinished)
      AddMissingAwardOfFirstSeason(seasonalSettings, resultFromAwards, result.Awards);
    else
      RestartFirstSeason(seasonalSettings, result);
  }
  for (const auto& [id, type] : bestAwards)
    if (id != currentSeason) common.FinishedEvents.push_back({.Id = id, .State = getState(id)});

  common.IsOldUser = !common.FinishedEvents.empty();
  // For example, with no season id and a first-season award of type 2, firstSeason is Idle, but
  // the list of finished events isn't empty, so the start event becomes Lost. Without any finished
  // event it stays Idle.
  common.StartEventState = common.IsOldUser && !isFirstSeasonFinished ? resultFromAwards : firstSeason;
  if (!common.IsOldUser && currentSeason == FirstSeason) common.CurrentEventId = IosStartEventId;
  return result;
}

void OldSeasons::Store(core::IDataProvider& store) const {
  seasons::SudokuLiveOpsProgressCollection collection(store);
  if (RunningStartEvent) collection.SetProgress(IosStartEventId, *RunningStartEvent);
  ImportSeasonalProgress({Common}, store);
}

}  // namespace migration
