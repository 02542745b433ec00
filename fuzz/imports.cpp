// Tests the import from the earlier Android and iOS apps. Reads their databases and preferences, and runs all
// conversions that don't need a running game. SQLite would reject most damaged database files, so each input
// contains the tables as JSON instead:
//
//   {"SeasonMedal": [{"date": "05.01.2021", "seasonId": 1000000, "medal": "GOLD"}]}
#include <algorithm>

#include "base/text.h"
#include "base/text_list.h"
#include "core/saves/preferences.h"
#include "features/migration/android/calendar_and_events.h"
#include "features/migration/android/cell_converters.h"
#include "features/migration/ios/old_values.h"
#include "features/migration/saves/calendar.h"
#include "features/migration/steps/exceptions.h"
#include "fuzz/frame/readers.h"
#include "game/levels/level_provider.h"
#include "tests/core/temporary_folder.h"

namespace fuzz {

namespace {
using namespace migration;
using core::Json;

const base::DateTime InstallDate(2020, 1, 1);

// A database with the tables of an earlier app. Its original rows are the seed. Fill() replaces them with the
// rows of an input.
class OldDatabase {
 public:
  explicit OldDatabase(const std::string& application) {
    base::WriteFileSafely(File(), "");
    _db.Open(File());
    _db.ExecuteQuery("PRAGMA synchronous = OFF");
    for (const std::string& statement : base::Split(SeedFile("fuzz/seeds/" + application + ".sql"), ';'))
      if (!base::Trim(statement).empty()) _db.ExecuteQuery(statement);
    for (const auto& table : _db.ExecuteSelectQuery("SELECT name FROM sqlite_master WHERE type = 'table'",
                                                    [](const core::DbRow& row) { return row.Text("name"); }))
      ReadTable(table);
  }
  base::Path File() const { return _folder.path / "sudoku.db"; }
  std::string Rows() const { return Json(_seed).ToText(); }

  // Replaces all rows with those of the input. Skips rows that the tables don't allow. Returns false if the
  // input isn't a JSON object.
  bool Fill(Input input) {
    const auto tables = Json::Parse(base::AsText(input));
    if (!tables || !tables->IsObject()) return false;
    _db.ExecuteQuery("BEGIN");
    for (const auto& [table, columns] : _columns) {
      _db.ExecuteQuery("DELETE FROM " + table);
      for (const Json& row : tables->Get(table).Items()) Insert(table, columns, row);
    }
    _db.ExecuteQuery("COMMIT");
    return true;
  }

 private:
  void ReadTable(const std::string& table) {
    std::vector<std::string>& columns = _columns[table];
    columns = _db.ExecuteSelectQuery("SELECT name FROM pragma_table_info('" + table + "')",
                                     [](const core::DbRow& row) { return row.Text("name"); });
    Json::List rows;
    _db.ForEachRow("SELECT * FROM " + table, [&](const core::DbRow& row) {
      Json::Object members;
      for (const std::string& column : columns)
        if (const std::string text = row.Text(column); !row.IsNull(column))
          members.emplace_back(
              column, text == std::to_string(row.Integer(column)) ? Json(row.Integer(column)) : Json(text));
      rows.emplace_back(std::move(members));
    });
    _seed.emplace_back(table, std::move(rows));
  }

  void Insert(const std::string& table, const std::vector<std::string>& columns, const Json& row) {
    std::vector<core::DbValue> values;
    for (const std::string& column : columns) {
      const Json& value = row.Get(column);
      if (value.IsInteger())
        values.emplace_back(*value.AsInteger());
      else if (value.IsNumber())
        values.emplace_back(*value.AsNumber());
      else
        values.push_back(value.IsText() ? core::DbValue(*value.AsText()) : core::DbValue());
    }
    std::string marks = "?";
    for (std::size_t i = 1; i < columns.size(); ++i) marks += ", ?";
    try {
      // List the column names, because the import of an iOS database adds more columns.
      _db.ExecuteQuery(
          base::Format("INSERT INTO {0} ({1}) VALUES ({2})", table, base::Join(columns, ", "), marks),
          values);
    } catch (const MigrationDbException&) {
    }
  }

  core::TemporaryFolder _folder;
  DbConnection _db;
  std::map<std::string, std::vector<std::string>> _columns;
  Json::Object _seed;
};

class NoLevels final : public game::ILevelProvider {
  using Level = std::optional<game::LevelConfig>;
  std::set<base::LevelDifficulty> GetAvailableDifficulties(base::GameMode) override { return {}; }
  Level TryGetLevelData(base::GameMode, const game::LevelProperties&) override { return {}; }
  Level TryGetLevelData(base::GameMode, base::LevelDifficulty, game::IExcludedLevelSaveManager&,
                        base::GameType) override {
    return {};
  }
  Level TryGetLevelData(base::GameMode, base::LevelDifficulty, base::GameType) override { return {}; }
  int GetFirstLevelId(base::GameMode, base::LevelDifficulty) override { return -1; }
};

int CountReadable(const DbDataProviderOldAndroid::Games& games) {
  NoLevels days;
  return static_cast<int>(std::ranges::count_if(games, [&days](const SudokuGameDTO* game) {
    try {
      ConvertSavedGame(*game, false, days);
      return true;
    } catch (const MigrationException&) {
      return false;
    }
  }));
}

Reader AndroidDatabase() {
  static OldDatabase database("android");
  const auto read = [](Input input) {
    if (!database.Fill(input)) return false;
    DbDataProviderOldAndroid old;
    old.Initialize(database.File());
    for (const SudokuGameDTO* game : old.GetDCLevels()) ParseOldDate(*game->dcDate, '-');
    for (const AchievementDTO& medal : old.GetAchievements()) ParseOldDate(medal.date, '.');
    old.KillerTutorialShown();
    return CountReadable(old.GetLevelsInProgress()) > 0;
  };
  return {"Android database", read, {database.Rows()}};
}

Reader IosDatabase() {
  static OldDatabase database("ios");
  const auto read = [](Input input) {
    if (!database.Fill(input)) return false;
    DbDataProviderOldIos old;
    old.Initialize(database.File());
    core::MemoryPreferences preferences;
    core::KeyValueDataProvider store(preferences);
    MigrateTrends(old.GetSettings(), store);
    OldSeasons::Read(old.GetSeasonalSettings(), old.GetSeasonalAwards(), InstallDate).Store(store);
    daily::DailyChallengeCommonData calendar;
    for (const DcLevelDTO& level : old.GetDCLevels())
      if (const auto day = TryMakeDate(level.year, level.month, level.day))
        FillDcFromLevelProgress(calendar, *day, static_cast<float>(level.percentage) / 100);
    old.GetDcMonths();
    old.GetStreaks(false);
    return !old.GetCompletedLevels().empty() && !old.GetStartedLevels().empty();
  };
  return {"iOS database", read, {database.Rows()}};
}

bool ReadAndroidPreferences(Input input) {
  static const core::TemporaryFolder folder;
  const std::string name(PrefUtils::PreferencesFileName);
  base::MakeFolder(folder.path / "shared_prefs");
  base::WriteFileSafely(folder.path / "shared_prefs" / (name + ".xml"), input);
  core::MemoryPreferences preferences;
  core::KeyValueDataProvider store(preferences);
  const SeasonMedalNewDTO medal{1600000000, 1000000, "GOLD"};
  try {
    return MigrateOldLiveOpsData(PrefUtils(folder.path, name), {&medal, 1}, InstallDate, store);
  } catch (const std::runtime_error&) {
    return false;  // the real import would only lose this event
  }
}
}  // namespace

std::vector<Reader> Readers() {
  return {AndroidDatabase(),
          IosDatabase(),
          {"Android preferences", ReadAndroidPreferences, {SeedFile("fuzz/seeds/android.xml")}}};
}

}  // namespace fuzz
