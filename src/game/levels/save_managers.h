// Where games are kept, seen by those who save and load them. A game in progress is one record: for each mode
// of ordinary games, for each day of the daily challenge, for each level of an event.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/date_time.h"
#include "game/core/board/board_model.h"
#include "game/core/level/level_progress.h"
#include "game/core/play/level_services.h"

namespace game {

// The games that were played: begun, won, and how.
class ICommonSaveManager : public IStartedLevels {
 public:
  virtual void AddCompletedLevel(const BoardModel& model) = 0;  // with its beginning
  // Of the level dealt last among those whose games are saved.
  virtual std::optional<base::LevelDifficulty> TryGetLastSavedDifficulty(base::GameMode mode) = 0;
  virtual void ClearAllData() = 0;
};

// The levels that were dealt already; none comes twice until all of its difficulty were played.
class IExcludedLevelSaveManager {
 public:
  virtual ~IExcludedLevelSaveManager() = default;
  virtual std::vector<int> GetExcludedLevels(base::GameMode mode, base::LevelDifficulty difficulty,
                                             base::GameType gameType) = 0;
  virtual void AddExcludedLevel(const LevelConfig& config, base::GameType gameType) = 0;
  virtual void ResetExcludedLevels(base::GameMode mode, base::LevelDifficulty difficulty,
                                   base::GameType gameType) = 0;
};

// The ordinary game in progress, one for each mode.
class IProgressSaveManager {
 public:
  virtual ~IProgressSaveManager() = default;
  virtual bool LevelProgressExists(base::GameMode mode, base::LevelDifficulty difficulty) = 0;
  virtual void SaveLevelProgress(const BoardModel& model) = 0;
  virtual std::optional<LevelProgress> LoadLevelProgress(base::GameMode mode) = 0;
  virtual void ClearSavedProgress(base::GameMode mode) = 0;
};

// --- of days and events. Clearing answers whether there was something to clear.

class IDcSaveManager {
 public:
  virtual ~IDcSaveManager() = default;
  virtual void SaveDcLevelProgress(base::DateTime date, const BoardModel& model) = 0;
  virtual std::optional<LevelProgress> LoadDcLevelProgress(base::DateTime date) = 0;
  virtual bool ClearDcProgress(base::DateTime date) = 0;
  virtual void AddCompletedDcLevel(const BoardModel& model, base::DateTime date) = 0;
};

class ILiveOpsSaveManager {
 public:
  virtual ~ILiveOpsSaveManager() = default;
  virtual void SaveLiveOpsLevelProgress(int eventId, const BoardModel& model, const std::string& levelId) = 0;
  virtual std::optional<LevelProgress> LoadLiveOpsLevelProgress(int eventId, const std::string& levelId) = 0;
  virtual bool ClearLiveOpsProgress(int eventId) = 0;  // all its levels
  virtual bool ClearLiveOpsProgress(int eventId, const std::string& levelId) = 0;
};

// Bound by its feature.
class ISudokuOfTheDaySaveManager {
 public:
  virtual ~ISudokuOfTheDaySaveManager() = default;
  virtual void SaveLevelProgress(const BoardModel& model) = 0;
  virtual std::optional<LevelProgress> LoadLevelProgress() = 0;
  virtual void ClearSavedProgress() = 0;
};

}  // namespace game
