// Reads the files of the old Android app without changing them.
#pragma once

#include "base/terms/game_terms.h"
#include "features/migration/saves/db_connection.h"

namespace migration {

namespace DbDataConvertersAndroid {
base::LevelDifficulty GameComplexity(std::string_view text);
base::GameMode GameMode(std::string_view text);
base::GameType GameType(const std::optional<std::string>& dcDate, int seasonId);
}  // namespace DbDataConvertersAndroid

// A level in the old database. Times are in milliseconds.
struct SudokuGameDTO {
  std::string type, complexity, state, cells, solution;
  std::optional<std::string> dcDate;
  std::int64_t lastPlayed = 0;
  int id = 0, seasonId = 0, levelId = 0, time = 0, hintsLeft = 0, attempt = 0, mistakesLimit = 0,
      mistakesCount = 0, mistakesCountAll = 0, score = 0, scoreTime = 0, hintsEnded = 0, hintsZero = 0,
      erases = 0, undoes = 0, notesFilled = 0, pencilOn = 0, pencilOff = 0;
};

struct AchievementDTO {
  std::string date;  // empty if the player hasn't received the medal
  int seasonId = 0;
  std::string medal;
};

class DbDataProviderOldAndroid {
 public:
  using Games = std::vector<const SudokuGameDTO*>;  // in table order

  void Initialize(const base::Path& file) { _db.Open(file, /*isReadOnly*/ true); }
  void Destroy();
  int GetCompletedLevelsCount();
  const std::vector<SudokuGameDTO>& GetLevels();  // only reads the database once
  Games GetStartedLevels();
  Games GetCompletedLevels();  // without daily challenges
  Games GetDCLevels();
  Games GetLevelsInProgress();
  std::vector<AchievementDTO> GetAchievements();
  bool ClassicTutorialShown();
  bool KillerTutorialShown();

 private:
  Games Filter(bool (*isIncluded)(const SudokuGameDTO&));
  DbConnection _db;
  std::optional<std::vector<SudokuGameDTO>> _oldLevelsData;
};

}  // namespace migration
