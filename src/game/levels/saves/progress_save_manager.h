// Stores the saved games of ordinary levels in a database. If one is damaged, it is moved to files next to
// the database, and treated as missing.
#pragma once

#include "game/levels/saves/base_save_manager.h"
#include "game/levels/saves/save_managers.h"
#include "game/levels/saves/saved_game_rows.h"

namespace game {

class ProgressSaveManager final : public IProgressSaveManager, private BaseSaveManager {
 public:
  // `findPuzzle` finds the puzzles for old saved games that contain only the puzzle's number. If it is empty,
  // they are skipped.
  explicit ProgressSaveManager(core::DbProvider& database, PuzzleFinder findPuzzle = {})
      : BaseSaveManager(database), _findPuzzle(std::move(findPuzzle)) {}

  bool LevelProgressExists(base::GameMode mode, base::LevelDifficulty difficulty) override;
  // Only saves classic and killer levels. Others can't be continued.
  void SaveLevelProgress(const BoardModel& model) override;
  // Returns the saved game whose level was started last.
  std::optional<LevelProgress> LoadLevelProgress(base::GameMode mode) override;
  void ClearSavedProgress(base::GameMode mode) override;

 private:
  PuzzleFinder _findPuzzle;
};

}  // namespace game
