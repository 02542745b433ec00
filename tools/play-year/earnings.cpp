#include "tools/play-year/earnings.h"

#include "app/sudoku_project_context.h"
#include "base/text.h"
#include "core/saves/db_provider.h"
#include "core/settings/profiles.h"
#include "features/avatars/avatars_controller.h"
#include "features/avatars/rules/avatars_data_controller.h"
#include "features/awards/awards_manager.h"
#include "features/awards/rules/awards_data_manager.h"
#include "features/book/book_event.h"
#include "features/croco/quest_event.h"
#include "features/daily/daily_challenge_context.h"
#include "features/daily/daily_challenge_controller.h"
#include "features/events/content/master_config_source.h"
#include "features/events/events_processor.h"
#include "features/holiday/preparation_event.h"
#include "features/math/rules/math_progress.h"
#include "features/puzzle_of_the_day/rules/serialization_controller.h"
#include "features/ranks/rules/user_progress_manager.h"
#include "features/seasons/live_ops_controller.h"
#include "features/stars/rules/diff_progress_storage.h"
#include "features/team_race/race_event.h"
#include "features/tournaments/tournaments_controller.h"
#include "features/tournaments/wire/constants.h"
#include "features/tournaments/wire/stored.h"
#include "game/equations/equation_grid.h"
#include "game/levels/saves/save_managers.h"

namespace year {

namespace {
using base::Format;
using core::ProjectContext;
using Earnings = std::vector<Earning>;
using enum Earning::Kind;

Earning PrizeCalled(std::string name) {
  return {.name = std::move(name), .amount = 1, .kind = Prize};
}

// Returns true if a saved math level is solved but not yet counted as won. This can happen if the game is
// killed while the last tile is still moving into its hole.
bool IsSolvedButNotWon(const std::optional<math::MpLevelData>& level) {
  if (!level || !level->HasChanges()) return false;
  const std::span holesOfTiles = std::span(*level->SavedData).subspan(1);
  const bool areAllTilesPlaced = std::ranges::count(holesOfTiles, game::EquationGrid::None) == 0;
  return areAllTilesPlaced && game::EquationGrid(level->MakeGrid(), *level->SavedData).CalculateEquations();
}

std::int64_t CountWinsInStatistics() {
  const auto countWins = [](core::DbCommand& command) {
    constexpr std::string_view OrdinaryAndDailyWins =
        "SELECT (SELECT COUNT(*) FROM statistics JOIN completed_levels USING (id))"
        " + (SELECT COUNT(*) FROM dc_completed_levels) AS wins";
    return command.Select(OrdinaryAndDailyWins)[0].Integer("wins");
  };
  constexpr std::string_view NameInErrorLog = "play-year";
  return ProjectContext::Get<core::DbProvider>().DoTransactionCommand(countWins, NameInErrorLog);
}

void AddWins(Earnings& earnings) {
  const auto& profile = ProjectContext::Get<core::GameProfileManager>();
  const auto winsOutsideEvents = profile.TotalFinishedLevelsForLo();
  earnings.push_back({.name = "wins", .amount = profile.TotalFinishedLevels(), .kind = ExactlyPerWin});
  earnings.push_back({.name = "wins outside events", .amount = winsOutsideEvents});
  earnings.push_back({.name = "wins in the statistics", .amount = CountWinsInStatistics()});
  if (const auto* math = ProjectContext::GetInstance<math::MathProgress>()) {
    const int solvedButUncountedLevels = IsSolvedButNotWon(math->StartedLevel()) ? 1 : 0;
    earnings.push_back({.name = "math levels",
                        .amount = math->LevelNum() + solvedButUncountedLevels,
                        .increasesWith = &WinTotals::mathWins});
  }
}

void AddStars(Earnings& earnings) {
  constexpr int MaxStarsPerWin = 3;
  const auto* storage = ProjectContext::GetInstance<stars::DiffProgressStorage>();
  if (!storage) return;
  int stars = 0;
  for (const auto& [difficulty, name] : NamesOf(base::LevelDifficulty())) {
    const stars::LevelAndProgress reached = storage->GetLevelAndProgress(difficulty);
    const int starsOnThisLevel = reached.Progress;
    stars += starsOnThisLevel;
    for (int level = 1; level < reached.Level; ++level) stars += stars::GetGoal(storage->Type(), level);
  }
  earnings.push_back({.name = "stars", .amount = stars, .maxPerWin = MaxStarsPerWin});
}

void AddExperience(Earnings& earnings) {
  const auto* ranks = ProjectContext::GetInstance<ranks::UserProgressManager>();
  if (!ranks || ranks->Type() == ranks::UserProgressType::None) return;
  int maxPerWin = 0;
  for (const auto& [difficulty, experience] : ranks->GetDifficultiesExperience())
    maxPerWin = std::max(maxPerWin, experience);
  earnings.push_back({.name = "experience", .amount = ranks->Experience(), .maxPerWin = maxPerWin});
}

void AddDailyChallenges(Earnings& earnings) {
  if (!ProjectContext::GetInstance<daily::DailyChallengeController>()) return;
  int completedDays = 0;
  for (const daily::DailyChallengeMonthData& month :
       daily::DailyChallengeContext::Get().Progress.Data().Months) {
    completedDays += month.CompletedDays();
    if (month.IsAwardReceived) earnings.push_back(PrizeCalled("month " + month.Key));
  }
  earnings.push_back({.name = "days", .amount = completedDays});
}

void AddPuzzlesOfTheDay(Earnings& earnings) {
  using puzzle_of_the_day::SudokuOfTheDaySerializationController;
  if (const auto* puzzles = ProjectContext::GetInstance<SudokuOfTheDaySerializationController>())
    earnings.push_back({.name = "puzzles of the day", .amount = std::ssize(puzzles->Data().Statistic)});
}

void AddAwards(Earnings& earnings) {
  const auto* manager = awards::AwardsManager::Instance();
  if (!manager) return;
  const awards::AwardsDataModel& data = manager->DataManager().Data;
  for (const awards::AwardChallengeModel& cup : data.ChallengeModels)
    if (cup.IsAccepted()) earnings.push_back(PrizeCalled(Format("cup {0}", cup.AwardId)));
  for (const awards::AwardEventModel& medal : data.EventModels)
    earnings.push_back(PrizeCalled(Format("medal {0}", medal.AwardId)));
}

void AddAvatars(Earnings& earnings) {
  constexpr std::uint32_t RuleThatCountsPoints = 0;
  const auto* controller = ProjectContext::GetInstance<avatars::AvatarsController>();
  if (!controller || !controller->IsBasicEnabled()) return;
  Earning progress{.name = "progress of avatars"};
  bool isAnyProgressInPoints = false;
  for (const avatars::AvatarBasicModel& avatar : controller->DataController().Data.BasicModels) {
    if (avatar.IsUnlocked()) earnings.push_back(PrizeCalled(Format("avatar {0}", avatar.Id)));
    progress.amount += avatar.GetProgress().Current;
    isAnyProgressInPoints |= avatar.RuleType() == RuleThatCountsPoints;
  }
  // If any avatar counts points, allow the total progress to increase by one for each point. A win gives many
  // points, so this limit is also high enough for the avatars that count wins.
  if (isAnyProgressInPoints) progress.increasesWith = &WinTotals::points;
  earnings.push_back(progress);
}

void AddSeason(Earnings& earnings) {
  const auto* controller = seasons::LiveOpsController::Instance();
  if (!controller || !controller->GetAllLevels()) return;
  earnings.push_back({.name = Format("season {0}", controller->CurrentEventId()),
                      .amount = controller->GetLevelsCount(seasons::LiveOpsLevelState::Complete),
                      .kind = EventProgress});
}

void AddTournamentScore(Earnings& earnings) {
  const auto* controller = tournaments::TournamentsController::Instance();
  const auto tournament = controller ? controller->CurrentTournament() : nullptr;
  if (!tournament) return;
  Earning score{.name = "tournament " + tournament->Id,
                .amount = tournament->TotalScore(),
                .kind = ServerScore,
                .increasesWith = &WinTotals::points,
                .isFromSavedResponse = tournament->WaitingForUpdate()};
  const auto unsentGames = ProjectContext::Get<core::IDataProvider>().GetValue<tournaments::SavedGameResults>(
      tournaments::Constants::TournamentsSavedGameResultsDataKey);
  for (const auto& unsentGame : unsentGames) score.unsentAmount += unsentGame.Result.GameInfo.score;
  earnings.push_back(score);
}

template <class ChainEvent>
void AddChainEvent(const events::EventInstance& event, const std::string& name, Earnings& earnings) {
  const auto* chain = dynamic_cast<const ChainEvent*>(&event);
  if (chain && chain->HasBalance())
    earnings.push_back({.name = name, .amount = chain->CurrentLevelIndex(), .kind = EventProgress});
}

void AddCrocoQuest(croco::CrocoQuestEvent& quest, const std::string& name, Earnings& earnings) {
  // Each attempt at the quest is a separate earning, because its progress starts at 0.
  const croco::CrocoQuestEventData& data = quest.Progress().EventData();
  earnings.push_back({.name = Format("{0}/{1}", name, data.GameplayData.AttemptNumber),
                      .amount = data.ProgressActual.LevelsFinished,
                      .kind = EventProgress});
}

void AddTeamRaceScore(team_race::TeamRaceEvent& race, const std::string& name, Earnings& earnings) {
  const auto& team = race.Response().Users;
  const auto player = std::ranges::find(team, true, &team_race::TeamRaceResponseUserDataModel::Me);
  Earning score{.name = name,
                .amount = player == team.end() ? 0 : player->Score,
                .kind = ServerScore,
                .increasesWith = &WinTotals::points,
                .awaitsServerResponse = race.Backend().LastResponseTime() == 0,
                .lastsUntil = race.FinishDate()};
  const team_race::CompletedLevels& unsentLevels = race.Progress().CompletedLevels;
  for (const auto& [levelNumber, level] : unsentLevels) score.unsentAmount += level.Score;
  earnings.push_back(score);
}

void AddEvent(events::EventInstance& event, Earnings& earnings) {
  const std::string name = Format("{0} {1}", event.Module().Info().EventTypeName, event.EventId());
  AddChainEvent<holiday::PreparationEvent>(event, name, earnings);
  AddChainEvent<book::BookStoryEvent>(event, name, earnings);
  if (auto* quest = dynamic_cast<croco::CrocoQuestEvent*>(&event)) AddCrocoQuest(*quest, name, earnings);
  if (auto* race = dynamic_cast<team_race::TeamRaceEvent*>(&event)) AddTeamRaceScore(*race, name, earnings);
}

void AddEvents(Earnings& earnings) {
  const auto* controller = events::EventsController::Instance();
  if (!controller || !controller->IsEnabled()) return;
  for (const events::EventModule* module : controller->Processor().EnabledModules())
    for (const auto& event : module->Instances())
      if (!event->IsRetired()) AddEvent(*event, earnings);
}
}  // namespace

std::optional<std::vector<Earning>> ReadEarnings() {
  const auto* project = ProjectContext::GetInstance<app::SudokuProjectContext>();
  if (!project || !project->IsInit()) return std::nullopt;
  Earnings earnings;
  AddWins(earnings);
  AddStars(earnings);
  AddExperience(earnings);
  AddDailyChallenges(earnings);
  AddPuzzlesOfTheDay(earnings);
  AddAwards(earnings);
  AddAvatars(earnings);
  AddSeason(earnings);
  AddTournamentScore(earnings);
  AddEvents(earnings);
  return earnings;
}

bool HasLoadedEventList() {
  const auto* controller = events::EventsController::Instance();
  return controller && controller->IsEnabled() && controller->Configuration().CurrentMasterConfig();
}

std::vector<base::DateTime> FindStartedDailyChallenges(base::DateTime lastDay) {
  constexpr int CheckedDays = 35;
  auto& saves = ProjectContext::Get<game::IDcSaveManager>();
  std::vector<base::DateTime> startedDays;
  for (int daysBefore = 0; daysBefore < CheckedDays; ++daysBefore) {
    const base::DateTime day = lastDay.AddDays(-daysBefore);
    const auto savedGame = saves.LoadDcLevelProgress(day);
    if (savedGame && savedGame->Data) startedDays.push_back(day);
  }
  return startedDays;
}

}  // namespace year
