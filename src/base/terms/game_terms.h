// The modes, types and difficulties of levels. Their numbers are stored and sent to servers, so never change
// them.
#pragma once

#include <string>

#include "base/enum_names.h"

namespace base {

enum class GameMode {
  Classic = 0,
  Killer = 1,
  Jigsaw = 2,
  MoreLess = 3,
  Kakuro = 4,
  EvenOdd = 5,
  MathPuzzle = 6
};

constexpr auto NamesOf(GameMode) {
  return EnumNames<GameMode>({{GameMode::Classic, "Classic"},
                              {GameMode::Killer, "Killer"},
                              {GameMode::Jigsaw, "Jigsaw"},
                              {GameMode::MoreLess, "MoreLess"},
                              {GameMode::Kakuro, "Kakuro"},
                              {GameMode::EvenOdd, "EvenOdd"},
                              {GameMode::MathPuzzle, "MathPuzzle"}});
}

enum class GameType {
  Default = 0,
  LiveOps = 1,
  DailyChallenge = 2,
  MathPuzzle = 4,
  EventsLimited = 5,
  SudokuOfTheDay = 6
};

constexpr auto NamesOf(GameType) {
  return EnumNames<GameType>({{GameType::Default, "Default"},
                              {GameType::LiveOps, "LiveOps"},
                              {GameType::DailyChallenge, "DailyChallenge"},
                              {GameType::MathPuzzle, "MathPuzzle"},
                              {GameType::EventsLimited, "EventsLimited"},
                              {GameType::SudokuOfTheDay, "SudokuOfTheDay"}});
}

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

constexpr auto NamesOf(LevelDifficulty) {
  return EnumNames<LevelDifficulty>({{LevelDifficulty::Undefined, "Undefined"},
                                     {LevelDifficulty::Easy, "Easy"},
                                     {LevelDifficulty::Medium, "Medium"},
                                     {LevelDifficulty::Hard, "Hard"},
                                     {LevelDifficulty::Expert, "Expert"},
                                     {LevelDifficulty::Fast, "Fast"},
                                     {LevelDifficulty::Giant, "Giant"},
                                     {LevelDifficulty::Evil, "Evil"},
                                     {LevelDifficulty::Extreme, "Extreme"},
                                     {LevelDifficulty::Legend, "Legend"}});
}

// The level data that GlobalSignals passes to subscribers.
struct LevelSignalData {
  std::string Id;
  int Score = 0;
  float Time = 0;  // play time in seconds
  LevelDifficulty Difficulty = LevelDifficulty::Undefined;
  base::GameType GameType = base::GameType::Default;
};

}  // namespace base
