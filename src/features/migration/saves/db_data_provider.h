// Writes the imported data to the save database in one transaction. If writing fails, the existing data
// doesn't change.
#pragma once

#include <atomic>

#include "base/terms/game_terms.h"
#include "features/awards/old_data/season_medals.h"
#include "features/migration/saves/db_connection.h"

namespace migration {

struct CompletedLevelDTO {
  int id = 0;
  std::int64_t time_unix = 0;
};
struct DCCompletedLevelDTO {
  int id = 0;
  std::int64_t time_unix = 0, date_unix = 0;
};
struct ExcludedLevelDTO {
  std::optional<int> id;  // std::nullopt lets the table assign an id
  int level_id = 0;
  base::GameMode mode{};
  base::GameType game_type{};
  base::LevelDifficulty difficulty{};
  bool operator==(const ExcludedLevelDTO&) const = default;
};
struct StartedLevelDTO : ExcludedLevelDTO {
  std::int64_t time_unix = 0;
};
struct StatisticDTO {
  int id = 0;
  float time_played = 0;
  int score = 0, mistakes = 0;
};
struct SavedProgressDTO {
  std::optional<int> id;  // for an ordinary level: the id of its row in excluded_levels
  std::string date;
  int event_id = 0, level_id = 0;
  base::Bytes config, data;
  int serializer = 0;  // only used when rows are read
};
struct CupDTO {
  std::string receipt_time_unix;
};
using awards::SeasonMedalNewDTO;

class DbDataProvider {
 public:
  explicit DbDataProvider(base::Path file) : _file(std::move(file)) {}
  void Initialize();  // throws if the file is missing, because only the game creates it
  void Destroy();     // if called before Commit, undoes all changes and deletes the copy of the database

  // Begins the transaction. If the tables contain data, first saves a copy of the database under an unused
  // name such as "db_before_import_1.sqlite".
  //
  // If the data was already imported, this function and all later calls write nothing.
  void BeginImport();
  void Clear();   // deletes the rows of all imported tables
  void Commit();  // ends the transaction, and marks the data as imported

  void SetCompletedLevels(std::span<const CompletedLevelDTO> rows);
  void SetStartedLevels(std::span<const StartedLevelDTO> rows);
  void SetExcludedLevels(std::span<const ExcludedLevelDTO> rows);
  void SetStatistics(std::span<const StatisticDTO> rows, bool isDailyChallenge);
  void SetDCCompletedLevels(std::span<const DCCompletedLevelDTO> rows);
  void SetCups(std::span<const CupDTO> rows);
  void SetMedals(std::span<const SeasonMedalNewDTO> rows);
  void SetSavedProgress(std::span<const SavedProgressDTO> rows);
  void SetSavedProgress(SavedProgressDTO progress, const ExcludedLevelDTO& level);
  void SetDCSavedProgresses(std::span<const SavedProgressDTO> rows);
  void SetLiveopsSavedProgresses(std::span<const SavedProgressDTO> rows);

  // The number of rows written so far, which can be read on any thread.
  std::atomic<int> CompletedLevelsMigrated = 0, StartedLevelsMigrated = 0;

  std::vector<DCCompletedLevelDTO> GetDcCompletedLevels();
  std::vector<SavedProgressDTO> GetDcSavedProgresees();

  // --- Currently unused
  std::vector<SavedProgressDTO> GetLiveopsSavedProgresees();
  std::vector<ExcludedLevelDTO> GetLiveopsCompletedLevels();
  std::vector<CupDTO> GetCups();
  std::vector<SeasonMedalNewDTO> GetMedals();
  std::vector<base::DateTime> GetDates();  // the days of saved daily challenges

 private:
  template <class Row, class GetRowValues>
  void InsertRows(const std::string& tableAndColumns, std::span<const Row> rows, GetRowValues getRowValues,
                  std::atomic<int>* writtenRows = nullptr);
  void SaveDatabaseCopy();

  base::Path _file;
  std::optional<base::Path> _copyToDeleteUnlessCommitted;
  bool _isAlreadyImported = false;
  DbConnection _db;
};

}  // namespace migration
