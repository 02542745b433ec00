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
#include "game/levels/save_managers.h"

namespace year {

namespace {
using base::Format;
using core::ProjectContext;
using Earnings = std::vector<Earning>;
using enum Earning::Kind;

// Returns true if a saved math level is solved but not yet counted as won. This happens if the game ends
// before the last tile has reached its hole. The win is then counted when the window opens the next time.
bool IsSolvedButNotWon(const std::optional<math::MpLevelData>& level) {
  if (!level || !level->HasChanges()) return false;
  const std::span placed = std::span(*level->SavedData).subspan(1);
  return std::ranges::count(placed, game::EquationGrid::None) == 0 &&
         game::EquationGrid(level->MakeGrid(), *level->SavedData).CalculateEquations();
}

void ReadWins(Earnings& all) {
  const auto& profile = ProjectContext::Get<core::GameProfileManager>();
  all.push_back({"wins", profile.TotalFinishedLevels(), Exact});
  all.push_back({"wins outside events", profile.TotalFinishedLevelsForLo()});
  const auto count = [](core::DbCommand& command) {
    constexpr std::string_view Games =
        "SELECT (SELECT COUNT(*) FROM statistics JOIN completed_levels USING (id))"
        " + (SELECT COUNT(*) FROM dc_completed_levels) AS games";
    return command.Select(Games)[0].Integer("games");
  };
  all.push_back({"wins in the statistics",
                 ProjectContext::Get<core::DbProvider>().DoTransactionCommand(count, "play-year")});
  if (const auto* math = ProjectContext::GetInstance<math::MathProgress>())
    all.push_back({"math levels", math->LevelNum() + IsSolvedButNotWon(math->StartedLevel()), Lasting, 1,
                   &WinTotals::mathWins});
}

void ReadProgress(Earnings& all) {
  constexpr int MostStars = 3;
  if (const auto* storage = ProjectContext::GetInstance<stars::DiffProgressStorage>()) {
    int sum = 0;
    for (const auto& [difficulty, name] : NamesOf(base::LevelDifficulty())) {
      const stars::LevelAndProgress reached = storage->GetLevelAndProgress(difficulty);
      sum += reached.Progress;
      for (int level = 1; level < reached.Level; ++level) sum += stars::GetGoal(storage->Type(), level);
    }
    all.push_back({"stars", sum, Lasting, MostStars});
  }
  const auto* ranks = ProjectContext::GetInstance<ranks::UserProgressManager>();
  if (!ranks || ranks->Type() == ranks::UserProgressType::None) return;
  int most = 0;
  for (const auto& [difficulty, gain] : ranks->GetDifficultiesExperience()) most = std::max(most, gain);
  all.push_back({"experience", ranks->Experience(), Lasting, most});
}

void ReadDays(Earnings& all) {
  if (ProjectContext::GetInstance<daily::DailyChallengeController>()) {
    int days = 0;
    for (const daily::DailyChallengeMonthData& month :
         daily::DailyChallengeContext::Get().Progress.Data().Months) {
      days += month.CompletedDays();
      if (month.IsAwardReceived) all.push_back({"month " + month.Key, 1, Prize});
    }
    all.push_back({"days", days});
  }
  using puzzle_of_the_day::SudokuOfTheDaySerializationController;
  if (const auto* puzzles = ProjectContext::GetInstance<SudokuOfTheDaySerializationController>())
    all.push_back({"puzzles of the day", std::ssize(puzzles->Data().Statistic)});
}

void ReadAwards(Earnings& all) {
  const auto* manager = awards::AwardsManager::Instance();
  if (!manager) return;
  const awards::AwardsDataModel& data = manager->DataManager().Data;
  for (const awards::AwardChallengeModel& cup : data.ChallengeModels)
    if (cup.IsAccepted()) all.push_back({Format("cup {0}", cup.AwardId), 1, Prize});
  for (const awards::AwardEventModel& medal : data.EventModels)
    all.push_back({Format("medal {0}", medal.AwardId), 1, Prize});
}

void ReadAvatars(Earnings& all) {
  constexpr std::uint32_t CountsPoints = 0;
  const auto* controller = ProjectContext::GetInstance<avatars::AvatarsController>();
  if (!controller || !controller->IsBasicEnabled()) return;
  Earning progress{"progress of avatars"};
  for (const avatars::AvatarBasicModel& avatar : controller->DataController().Data.BasicModels) {
    if (avatar.IsUnlocked()) all.push_back({Format("avatar {0}", avatar.Id), 1, Prize});
    progress.amount += avatar.GetProgress().Current;
    if (avatar.RuleType() == CountsPoints) progress.per = &WinTotals::points;
  }
  all.push_back(progress);
}

void ReadSeason(Earnings& all) {
  const auto* controller = seasons::LiveOpsController::Instance();
  if (!controller || !controller->GetAllLevels()) return;
  all.push_back({Format("season {0}", controller->CurrentEventId()),
                 controller->GetLevelsCount(seasons::LiveOpsLevelState::Complete), OfEvent});
}

void ReadTournament(Earnings& all) {
  const auto* controller = tournaments::TournamentsController::Instance();
  const auto tournament = controller ? controller->CurrentTournament() : nullptr;
  if (!tournament) return;
  Earning score{"tournament " + tournament->Id, tournament->TotalScore(), OfServer, 1, &WinTotals::points};
  for (const auto& game : ProjectContext::Get<core::IDataProvider>().GetValue<tournaments::SavedGameResults>(
           tournaments::Constants::TournamentsSavedGameResultsDataKey))
    score.unsent += game.Result.GameInfo.score;
  all.push_back(score);
}

template <class Chain>
void ReadChain(const events::EventInstance& event, const std::string& name, Earnings& all) {
  if (const auto* chain = dynamic_cast<const Chain*>(&event); chain && chain->HasBalance())
    all.push_back({name, chain->CurrentLevelIndex(), OfEvent});
}

void ReadEvent(events::EventInstance& event, Earnings& all) {
  const std::string name = Format("{0} {1}", event.Module().Info().EventTypeName, event.EventId());
  ReadChain<holiday::PreparationEvent>(event, name, all);
  ReadChain<book::BookStoryEvent>(event, name, all);
  if (auto* quest = dynamic_cast<croco::CrocoQuestEvent*>(&event)) {
    // Each attempt is a separate earning, because the progress starts again at 0.
    const croco::CrocoQuestEventData& data = quest->Progress().EventData();
    all.push_back({Format("{0}/{1}", name, data.GameplayData.AttemptNumber),
                   data.ProgressActual.LevelsFinished, OfEvent});
  }
  if (auto* race = dynamic_cast<team_race::TeamRaceEvent*>(&event)) {
    const auto& team = race->Response().Users;
    const auto player = std::ranges::find(team, true, &team_race::TeamRaceResponseUserDataModel::Me);
    Earning score{name, player == team.end() ? 0 : player->Score, OfServer, 1, &WinTotals::points};
    for (const auto& [number, level] : race->Progress().CompletedLevels) score.unsent += level.Score;
    score.lastsUntil = event.FinishDate();
    score.isOld = race->Backend().LastResponseTime() == 0;
    all.push_back(score);
  }
}

void ReadEvents(Earnings& all) {
  const auto* controller = events::EventsController::Instance();
  if (!controller || !controller->IsEnabled()) return;
  for (const events::EventModule* module : controller->Processor().EnabledModules())
    for (const auto& event : module->Instances())
      if (!event->IsRetired()) ReadEvent(*event, all);
}
}  // namespace

std::optional<std::vector<Earning>> ReadEarnings() {
  const auto* project = ProjectContext::GetInstance<app::SudokuProjectContext>();
  if (!project || !project->IsInit()) return std::nullopt;
  Earnings all;
  for (const auto read :
       {ReadWins, ReadProgress, ReadDays, ReadAwards, ReadAvatars, ReadSeason, ReadTournament, ReadEvents})
    read(all);
  return all;
}

bool KnowsLiveEvents() {
  const auto* controller = events::EventsController::Instance();
  return controller && controller->IsEnabled() && controller->Configuration().CurrentMasterConfig();
}

std::vector<base::DateTime> ReadBegunDays(base::DateTime last) {
  auto& saves = ProjectContext::Get<game::IDcSaveManager>();
  std::vector<base::DateTime> begun;
  for (int day = 0; day < 35; ++day)
    if (const auto game = saves.LoadDcLevelProgress(last.AddDays(-day)); game && game->Data)
      begun.push_back(last.AddDays(-day));
  return begun;
}

}  // namespace year
