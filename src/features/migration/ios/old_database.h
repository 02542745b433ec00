// The database of the old iOS app. Times are in Unix seconds.
#pragma once

#include <map>

#include "base/number_text.h"
#include "base/terms/game_terms.h"
#include "features/migration/saves/db_connection.h"

namespace migration {

namespace DbDataConvertersIos {
inline constexpr int OldDefaultGameType = 0, OldDcGameType = 1, OldLiveOpsGameType = 2;
base::LevelDifficulty GameDifficulty(int code);
base::GameType GameType(int code);
}  // namespace DbDataConvertersIos

inline constexpr std::array OldIosDifficulties{base::LevelDifficulty::Easy, base::LevelDifficulty::Medium,
                                               base::LevelDifficulty::Hard, base::LevelDifficulty::Expert,
                                               base::LevelDifficulty::Evil};

struct StartedGameDTO {
  int id;
  std::int64_t tl;
  int difficulty, lid, type, mode;
};
struct CompletedGameDTO : StartedGameDTO {
  int gametime, mistakes, hints_used, tips_used, score;
};
using CompletedGamesDTO = std::map<base::GameType, std::vector<CompletedGameDTO>>;
struct DcLevelDTO {
  int year, month, day, lid, difficulty, percentage, mistakes, tips_counter, tips_used_counter,
      undos_used_counter, mistakes_global, wait_restart;
};
struct DcMonthDTO {
  int year, month, days;
  std::string data;  // one character per day, '1' if the player won
};
struct SeasonalAwardDTO {
  int season_id;
  std::string theme;
  int type;  // 1 is the best award
  std::int64_t tl;
};
struct StreakDTO {
  int id, streak;
  std::int64_t tl;
  int gameType, difficulty, statistics, mode;
};

struct SettingsDTO {
  std::string Text(std::string_view key) const;  // empty if the key is missing
  template <class T = int>
  std::optional<T> TryGet(std::string_view key) const {
    return base::ParseNumber<T>(Text(key));
  }
  std::optional<bool> TryGetBool(std::string_view key) const;

  std::map<std::string, std::string, std::less<>> Values;
};

// The contents of the tables that are imported.
struct OldIosData {
  SettingsDTO Settings, SeasonalSettings;
  std::vector<SeasonalAwardDTO> SeasonalAwards;
  std::int64_t InstallTime = 0;  // 0 if unknown
  std::vector<DcMonthDTO> Months;
  // The newest levels come first.
  std::vector<StartedGameDTO> Started;
  CompletedGamesDTO Completed;
  std::vector<DcLevelDTO> Daily;
};

class DbDataProviderOldIos {
 public:
  // Opens the file, and adds any columns that were introduced by later versions of the old app.
  void Initialize(const base::Path& file);
  void Destroy() { _db.Close(); }

  int GetCompletedLevelsCount();
  std::int64_t GetInstallDate();  // 0 if unknown
  // GetCompletedLevels() and GetStartedLevels() only return levels that count towards the statistics.
  CompletedGamesDTO GetCompletedLevels();
  std::vector<StartedGameDTO> GetStartedLevels();
  std::vector<DcLevelDTO> GetDCLevels();
  std::vector<DcMonthDTO> GetDcMonths();
  std::vector<SeasonalAwardDTO> GetSeasonalAwards();
  SettingsDTO GetSettings() { return ReadSettings("settings"); }
  SettingsDTO GetSeasonalSettings() { return ReadSettings("seasonal_settings"); }

  // --- Currently unused
  int GetSessionsCount();
  std::vector<StreakDTO> GetStreaks(bool noMistakes);

 private:
  SettingsDTO ReadSettings(const std::string& table);
  void AddColumnIfNotExist(const std::string& table, const std::string& column,
                           const std::string& definition);
  DbConnection _db;
};

}  // namespace migration
