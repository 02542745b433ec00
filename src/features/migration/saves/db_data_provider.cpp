#include "features/migration/saves/db_data_provider.h"

#include <algorithm>
#include <utility>

#include "base/number_text.h"
#include "base/time_utils.h"
#include "features/migration/steps/exceptions.h"

namespace migration {

using core::DbRow;

namespace {
constexpr std::size_t RowsPerStatement = 401;
constexpr std::array ImportedTables{"excluded_levels",
                                    "started_levels",
                                    "saved_progress",
                                    "dc_statistics",
                                    "statistics",
                                    "dc_completed_levels",
                                    "completed_levels",
                                    "dc_saved_progress",
                                    "liveops_saved_progress",
                                    "season_medal",
                                    "cups"};

// Returns the placeholders of one row, for example "(?,?,?)".
std::string MakePlaceholders(std::size_t columnCount) {
  std::string placeholders = "(?";
  for (std::size_t column = 1; column < columnCount; ++column) placeholders += ",?";
  return placeholders + ")";
}

base::Path FindUnusedCopyName(const base::Path& folder) {
  for (int number = 1;; ++number) {
    const base::Path copy = folder / ("db_before_import_" + std::to_string(number) + ".sqlite");
    if (!base::FileExists(copy)) return copy;
  }
}

auto ToDbValues(const auto&... values) {
  return std::array{core::DbParameter("", values).value...};
}
}  // namespace

void DbDataProvider::Initialize() {
  if (!base::FileExists(_file)) throw MigrationException("Failed to initialize new Database");
  _db.Open(_file);
}

void DbDataProvider::Destroy() {
  _db.Close();
  // If nothing was committed, the existing data is unchanged, so delete the copy to save disk space.
  if (!_copyToDeleteUnlessCommitted) return;
  base::DeleteFile(*_copyToDeleteUnlessCommitted);
  _copyToDeleteUnlessCommitted.reset();
}

void DbDataProvider::SaveDatabaseCopy() {
  const base::Path unfinishedCopy = _file.parent_path() / "db_before_import.part";
  base::DeleteFile(unfinishedCopy);
  _copyToDeleteUnlessCommitted = unfinishedCopy;
  _db.ExecuteQuery("VACUUM INTO ?;", ToDbValues(unfinishedCopy.string()));
  const base::Path copy = FindUnusedCopyName(_file.parent_path());
  if (!base::MoveFileOver(unfinishedCopy, copy))
    throw MigrationException("Can't save a copy of the existing games");
  _copyToDeleteUnlessCommitted = copy;
}

void DbDataProvider::BeginImport() {
  _isAlreadyImported = _db.SelectNumber("PRAGMA application_id;") != 0;
  if (_isAlreadyImported) return;
  const auto hasRows = [this](const std::string& table) {
    return _db.SelectNumber("SELECT EXISTS(SELECT 1 FROM " + table + ");") != 0;
  };
  if (std::ranges::any_of(ImportedTables, hasRows)) SaveDatabaseCopy();
  _db.ExecuteQuery("BEGIN IMMEDIATE;");
}

void DbDataProvider::Clear() {
  if (_isAlreadyImported) return;
  for (const std::string table : ImportedTables) _db.ExecuteQuery("DELETE FROM " + table + ";");
}

// Doesn't compact the database file, because the game does that on the next launch.
void DbDataProvider::Commit() {
  if (_isAlreadyImported) return;
  // The game itself doesn't use SQLite's application id, so any value except 0 means "already imported".
  constexpr const char* MarkAsImported = "PRAGMA application_id = 1;";
  _db.ExecuteQuery(MarkAsImported);
  _db.ExecuteQuery("COMMIT;");
  _copyToDeleteUnlessCommitted.reset();
}

// --- writing

// Inserts the rows in batches. If a batch contains the same row several times, inserts it only once.
template <class Row, class GetRowValues>
void DbDataProvider::InsertRows(const std::string& tableAndColumns, std::span<const Row> rows,
                                GetRowValues getRowValues, std::atomic<int>* writtenRows) {
  if (_isAlreadyImported) return;
  for (std::size_t firstRow = 0; firstRow < rows.size(); firstRow += RowsPerStatement) {
    const auto batch = rows.subspan(firstRow, std::min(RowsPerStatement, rows.size() - firstRow));
    std::string placeholders;
    std::vector<core::DbValue> values;
    for (const Row& row : batch) {
      auto rowValues = getRowValues(row);
      if (!placeholders.empty()) placeholders += ',';
      placeholders += MakePlaceholders(rowValues.size());
      for (core::DbValue& value : rowValues) values.push_back(std::move(value));
    }
    _db.ExecuteQuery(
        "INSERT INTO " + tableAndColumns + " SELECT DISTINCT * FROM (VALUES " + placeholders + ");", values);
    if (writtenRows) *writtenRows = static_cast<int>(firstRow + batch.size());
  }
}

void DbDataProvider::SetCompletedLevels(std::span<const CompletedLevelDTO> rows) {
  InsertRows(
      "completed_levels (id, time_unix)", rows,
      [](const auto& row) { return ToDbValues(row.id, row.time_unix); }, &CompletedLevelsMigrated);
}

void DbDataProvider::SetStartedLevels(std::span<const StartedLevelDTO> rows) {
  const auto values = [](const auto& row) {
    return ToDbValues(row.id, row.level_id, row.mode, row.game_type, row.difficulty, row.time_unix);
  };
  InsertRows("started_levels (id, level_id, mode, game_type, difficulty, time_unix)", rows, values,
             &StartedLevelsMigrated);
}

void DbDataProvider::SetExcludedLevels(std::span<const ExcludedLevelDTO> rows) {
  InsertRows("excluded_levels (id, level_id, mode, game_type, difficulty)", rows, [](const auto& row) {
    return ToDbValues(row.id, row.level_id, row.mode, row.game_type, row.difficulty);
  });
}

void DbDataProvider::SetStatistics(std::span<const StatisticDTO> rows, bool isDailyChallenge) {
  InsertRows(
      std::string(isDailyChallenge ? "dc_statistics" : "statistics") + " (id, time_played, score, mistakes)",
      rows, [](const auto& row) { return ToDbValues(row.id, row.time_played, row.score, row.mistakes); });
}

void DbDataProvider::SetDCCompletedLevels(std::span<const DCCompletedLevelDTO> rows) {
  InsertRows("dc_completed_levels (id, time_unix, date_unix)", rows,
             [](const auto& row) { return ToDbValues(row.id, row.time_unix, row.date_unix); });
}

void DbDataProvider::SetCups(std::span<const CupDTO> rows) {
  InsertRows("cups (receipt_time_unix)", rows,
             [](const auto& row) { return ToDbValues(row.receipt_time_unix); });
}

void DbDataProvider::SetMedals(std::span<const SeasonMedalNewDTO> rows) {
  InsertRows("season_medal (receipt_time_unix, seasonId, medal)", rows,
             [](const auto& row) { return ToDbValues(row.receipt_time_unix, row.seasonId, row.medal); });
}

void DbDataProvider::SetSavedProgress(std::span<const SavedProgressDTO> rows) {
  InsertRows("saved_progress (excluded_id, data, level)", rows,
             [](const auto& row) { return ToDbValues(row.id, row.data, row.config); });
}

void DbDataProvider::SetSavedProgress(SavedProgressDTO progress, const ExcludedLevelDTO& level) {
  SetExcludedLevels({&level, 1});
  progress.id = static_cast<int>(_db.SelectNumber("SELECT last_insert_rowid();"));
  SetSavedProgress({&progress, 1});
}

void DbDataProvider::SetDCSavedProgresses(std::span<const SavedProgressDTO> rows) {
  InsertRows("dc_saved_progress (id, date, config, data)", rows,
             [](const auto& row) { return ToDbValues(row.id, row.date, row.config, row.data); });
}

void DbDataProvider::SetLiveopsSavedProgresses(std::span<const SavedProgressDTO> rows) {
  InsertRows("liveops_saved_progress (id, event_id, level_id, config, data)", rows, [](const auto& row) {
    return ToDbValues(row.id, row.event_id, row.level_id, row.config, row.data);
  });
}

// --- reading

std::vector<DCCompletedLevelDTO> DbDataProvider::GetDcCompletedLevels() {
  return _db.ExecuteSelectQuery(
      "SELECT id, time_unix, date_unix FROM dc_completed_levels;", [](const DbRow& row) {
        return DCCompletedLevelDTO{ReadInt(row, "id"), row.Integer("time_unix"), row.Integer("date_unix")};
      });
}

std::vector<SavedProgressDTO> DbDataProvider::GetDcSavedProgresees() {
  return _db.ExecuteSelectQuery("SELECT * FROM dc_saved_progress;", [](const DbRow& row) {
    return SavedProgressDTO{.id = ReadInt(row, "id"),
                            .date = row.Text("date"),
                            .config = row.Blob("config"),
                            .data = row.Blob("data"),
                            .serializer = ReadInt(row, "serializer")};
  });
}

std::vector<SavedProgressDTO> DbDataProvider::GetLiveopsSavedProgresees() {
  return _db.ExecuteSelectQuery("SELECT * FROM liveops_saved_progress;", [](const DbRow& row) {
    return SavedProgressDTO{.id = ReadInt(row, "id"),
                            .event_id = ReadInt(row, "event_id"),
                            .level_id = ReadInt(row, "level_id"),
                            .config = row.Blob("config"),
                            .data = row.Blob("data"),
                            .serializer = ReadInt(row, "serializer")};
  });
}

std::vector<ExcludedLevelDTO> DbDataProvider::GetLiveopsCompletedLevels() {
  return _db.ExecuteSelectQuery("SELECT * FROM excluded_levels WHERE game_type=1;", [](const DbRow& row) {
    return ExcludedLevelDTO{.id = ReadInt(row, "id"),
                            .level_id = ReadInt(row, "level_id"),
                            .mode = static_cast<base::GameMode>(ReadInt(row, "mode")),
                            .difficulty = static_cast<base::LevelDifficulty>(ReadInt(row, "difficulty"))};
  });
}

std::vector<CupDTO> DbDataProvider::GetCups() {
  return _db.ExecuteSelectQuery("SELECT receipt_time_unix FROM cups;",
                                [](const DbRow& row) { return CupDTO{row.Text("receipt_time_unix")}; });
}

std::vector<SeasonMedalNewDTO> DbDataProvider::GetMedals() {
  return _db.ExecuteSelectQuery("SELECT * FROM season_medal;", [](const DbRow& row) {
    return SeasonMedalNewDTO{row.Integer("receipt_time_unix"), ReadInt(row, "seasonId"), row.Text("medal")};
  });
}

std::vector<base::DateTime> DbDataProvider::GetDates() {
  std::vector<base::DateTime> dates;
  _db.ForEachRow("SELECT date FROM dc_saved_progress", [&](const DbRow& row) {
    if (const auto seconds = base::ParseNumber<std::int64_t>(row.Text("date")))
      dates.push_back(base::DayOfTimestamp(*seconds));
  });
  return dates;
}

}  // namespace migration
