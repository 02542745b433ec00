// The words that everybody uses for a level. The numbers are stored and sent: never change them.
#pragma once

#include <string>

namespace base {

enum class GameMode { Classic = 0, Killer = 1, Jigsaw = 2, MoreLess = 3, Kakuro = 4, EvenOdd = 5, MathPuzzle = 6 };

enum class GameType {
  Default = 0,
  LiveOps = 1,
  DailyChallenge = 2,
  MathPuzzle = 4,
  EventsLimited = 5,
  SudokuOfTheDay = 6
};

enum class LevelDifficulty {
  Undefined = -1,
  Easy = 0,
  Medium = 1,
  Hard = 2,
  Expert = 3,
  Fast = 4,
  Giant = 5,
  Evil = 6,
  Extreme = 7,
  Legend = 8
};

// What the signals of a level carry.
struct LevelSignalData {
  std::string Id;
  int Score = 0;
  float Time = 0;  // seconds played
  LevelDifficulty Difficulty = LevelDifficulty::Undefined;
  base::GameType GameType = base::GameType::Default;
};

}  // namespace base
