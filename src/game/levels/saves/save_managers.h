// Interfaces for saving and loading levels. There can be one saved game for each game mode, each daily
// challenge, and each level of an event.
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

// Stores which levels the player has won, lost or given up, and the results of the wins.
class ICommonSaveManager : public IStartedLevels {
 public:
  virtual void AddCompletedLevel(const BoardModel& model) = 0;  // also records that the level was started
  // Returns the difficulty of the saved game whose level was started last.
  virtual std::optional<base::LevelDifficulty> TryGetLastSavedDifficulty(base::GameMode mode) = 0;
  virtual void ClearAllData() = 0;
};

// Stores which levels the player has already played. They aren't selected again until all others of their
// difficulty have been used.
class IExcludedLevelSaveManager {
 public:
  virtual ~IExcludedLevelSaveManager() = default;
  virtual std::vector<int> GetExcludedLevels(base::GameMode mode, base::LevelDifficulty difficulty,
                                             base::GameType gameType) = 0;
  virtual void AddExcludedLevel(const LevelConfig& config, base::GameType gameType) = 0;
  virtual void ResetExcludedLevels(base::GameMode mode, base::LevelDifficulty difficulty,
                                   base::GameType gameType) = 0;
};

// The saved game of an ordinary level. Each mode can have one.
class IProgressSaveManager {
 public:
  virtual ~IProgressSaveManager() = default;
  virtual bool LevelProgressExists(base::GameMode mode, base::LevelDifficulty difficulty) = 0;
  virtual void SaveLevelProgress(const BoardModel& model) = 0;
  virtual std::optional<LevelProgress> LoadLevelProgress(base::GameMode mode) = 0;
  virtual void ClearSavedProgress(base::GameMode mode) = 0;
};

// --- daily challenges and events; the Clear functions return false if there was nothing to delete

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
  virtual bool ClearLiveOpsProgress(int eventId) = 0;  // deletes the saved games of all levels of the event
  virtual bool ClearLiveOpsProgress(int eventId, const std::string& levelId) = 0;
};

// Saves the puzzle of the day.
class ISudokuOfTheDaySaveManager {
 public:
  virtual ~ISudokuOfTheDaySaveManager() = default;
  virtual void SaveLevelProgress(const BoardModel& model) = 0;
  virtual std::optional<LevelProgress> LoadLevelProgress() = 0;
  virtual void ClearSavedProgress() = 0;
};

}  // namespace game
