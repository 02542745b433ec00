// The rules of progress, on the record of "dp.dat". Wins fill the goal of their difficulty, by their stars or
// one for each game; a full goal raises the difficulty's level. Every event is written at once.
#pragma once

#include "base/terms/game_terms.h"
#include "core/saves/save_file.h"
#include "features/stars/wire/difficulty_progress.h"

namespace stars {

enum class DiffProgressType { None = 0, Stars_1 = 1, Stars_2 = 2, Games = 3 };

int GoalOf(DiffProgressType type, int level);
// One for solving, one for being in time, one for making no mistake.
int StarsOf(int seconds, int limitInMinutes, int allMistakes);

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
  base::LevelDifficulty ActiveDifficulty() const;  // of the level started last
  LevelAndProgress GetLevelAndProgress(base::LevelDifficulty difficulty) const;

  // A level that was begun and is neither solved nor saved ends the streak.
  void StartLevel(int id, base::LevelDifficulty difficulty, bool hasSavedGame);
  // The level solved last earns only what it has improved by.
  void SolveLevel(int id, base::LevelDifficulty difficulty, int stars);
  void SetStreak(int streak);

 private:
  void AddProgress(base::LevelDifficulty difficulty, int added);

  DiffProgressType _type;
  core::SaveFile<DiffProgressData> _file;
};

}  // namespace stars
