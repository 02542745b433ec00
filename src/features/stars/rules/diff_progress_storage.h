// Stores the player's progress level in each difficulty. It rises when the player has earned enough stars or,
// in the variant without stars, won enough levels.
#pragma once

#include "base/terms/game_terms.h"
#include "core/saves/save_file.h"
#include "features/stars/wire/difficulty_progress.h"

namespace stars {

enum class DiffProgressType { None = 0, Stars_1 = 1, Stars_2 = 2, Games = 3 };

int GetGoal(DiffProgressType type, int level);
// Returns one star for solving the level, plus one for staying within the time limit, plus one for making no
// mistakes.
int CalculateStars(int seconds, int limitInMinutes, int allMistakes);

struct LevelAndProgress {
  int Level = 1;
  int Progress = 0;
  int Goal = 0;
  bool operator==(const LevelAndProgress&) const = default;
};

class DiffProgressStorage {
 public:
  DiffProgressStorage(DiffProgressType type, base::Path file) : _type(type), _file(std::move(file)) {}

  DiffProgressType Type() const { return _type; }
  bool HasStars() const { return _type == DiffProgressType::Stars_1 || _type == DiffProgressType::Stars_2; }
  int Streak() const { return _file.Get().Streak; }
  int LastResolvedLevelStars() const { return _file.Get().LastResolvedLevel.Stars; }
  base::LevelDifficulty ActiveDifficulty() const;  // the difficulty of the level that was started last
  LevelAndProgress GetLevelAndProgress(base::LevelDifficulty difficulty) const;

  // Ends the streak if the previous level wasn't solved and there is no saved game.
  void StartLevel(int id, base::LevelDifficulty difficulty, bool hasSavedGame);
  // If the player solves the same level twice in a row, only additional stars are counted.
  void AddSolvedLevel(int id, base::LevelDifficulty difficulty, int stars);
  void SetStreak(int streak);

 private:
  LevelAndProgress ReadProgress(const DiffProgressData& data, base::LevelDifficulty difficulty) const;
  void AddProgress(DiffProgressData& data, base::LevelDifficulty difficulty, int addedPoints) const;

  DiffProgressType _type;
  core::SaveFile<DiffProgressData> _file;
};

}  // namespace stars
