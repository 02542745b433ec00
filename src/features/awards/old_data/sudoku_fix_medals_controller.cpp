/*
 * Imports the medals of recurring events from the save database and claims them as awards.
 * ReMigrationMedals() controls the run: it checks the saved state, looks for the table, imports
 * the medals and only then records completion. The import reads all rows, gives each medal its
 * season name, looks up the award id for that name and passes all claims to the AwardsManager in
 * one call.
 */
#include "features/awards/old_data/sudoku_fix_medals_controller.h"

#include "base/runtime.h"
#include "base/terms/keys.h"
#include "features/awards/awards_manager.h"
#include "features/awards/old_data/medal_names.h"
#include "features/awards/old_data/season_medals.h"
#include "features/awards/wire/medal_table.h"
#include "serialization/serializer.h"

namespace awards {

namespace {
constexpr std::string_view FixMedalsStateKey = base::KeyValueConsts::ReMigrationMedalsState;
constexpr std::string_view FixMedalsTag = "[Awards.FixMedals]";

std::vector<ClaimAwardModel> CreateClaims(const std::vector<SeasonMedalNewDTO>& medals,
                                          const AwardsMigrationData& medalTable) {
  // This object and the list of used ids must outlive the loop. Created per medal, they would
  // restart the season count at 1 and forget which ids are taken.
  MedalsManagerAndroid medalNames;
  std::vector<int> alreadyUsedIds;  // GetAwardId adds each id that it returns
  std::vector<ClaimAwardModel> claims;
  for (const SeasonMedalNewDTO& medal : medals) {
    const bool isOfRecurringEvent = medalNames.IsUniversalMedal(medal.medal);
    if (!isOfRecurringEvent) continue;
    const std::string nameWithSeason = medalNames.GetMedalName(medal.medal, medal.seasonId);
    const int awardId = medalTable.GetAwardId(nameWithSeason, alreadyUsedIds);
    const bool isFound = awardId >= 1;
    if (isFound) claims.push_back(ToClaim(medal, awardId));
  }
  return claims;
}
}  // namespace

void SudokuFixMedalsController::ReMigrationMedals(AwardsManager& awardsManager) {
  constexpr int Completed = 1;
  if (_services.store.GetValue(FixMedalsStateKey, 0) == Completed) return;
  try {
    const std::optional<bool> hasMedals = HasMedalTable();
    // No value means that the database wasn't opened, so the state stays unset for another try. A
    // missing table is different: there is nothing to import, and the state is set below.
    if (!hasMedals) return;
    if (*hasMedals) ImportMedals(awardsManager);
    // Must stay after the import. If a DbException is thrown before this line, the state remains
    // unset and the next launch repeats the import.
    _services.store.SetValue(FixMedalsStateKey, Completed);
  } catch (const core::DbException& exception) {
    base::LogWarning(FixMedalsTag, exception.what());
  }
}

std::optional<bool> SudokuFixMedalsController::HasMedalTable() const {
  const auto tableExists = [](core::DbCommand& command) -> std::optional<bool> {
    constexpr auto Query = "SELECT count(*) FROM sqlite_master WHERE type='table' AND name='season_medal'";
    // count(*) yields one row even if no table matches, so at(0) has a row to read.
    return command.Select(Query).at(0).Integer("count(*)") == 1;
  };
  return _services.database.DoTransactionCommand(tableExists, "SudokuFixMedalsController");
}

void SudokuFixMedalsController::ImportMedals(AwardsManager& awardsManager) const {
  const std::vector<SeasonMedalNewDTO> medals = _services.database.DoCommand(&GetMedals);
  if (medals.empty()) return;
  const auto medalTable = serialization::TryDeserialize<AwardsMigrationData>(_services.readMedalTable());
  constexpr bool saveAwardsData = true;
  awardsManager.ClaimAwards(CreateClaims(medals, medalTable.value_or(AwardsMigrationData{})), saveAwardsData);
}

}  // namespace awards
