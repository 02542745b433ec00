// "load_game.dat": the level to reopen, and when the game went into the background.
#pragma once

#include "serialization/record.h"

namespace game {

struct GameLoadData {
  bool LoadGameScene = false;  // whether the next start reopens the level
  bool IsDcLevel = false;
  bool IsMathPuzzle = false;
  bool IsSudokuOfTheDay = false;
  std::string DcDate;  // the date of the daily challenge, in units of 100 ns, as decimal text

  bool operator==(const GameLoadData&) const = default;
};

struct GameQuitData {
  std::string EnterInBackground;  // UTC, in units of 100 ns, as decimal text
  bool IsPaused = false;
  GameLoadData Data;
  bool IsMigrated = false;

  bool operator==(const GameQuitData&) const = default;
};

}  // namespace game

template <>
struct serialization::Record<game::GameLoadData> {
  using Data = game::GameLoadData;
  static constexpr RecordInfo Info{.name = "GameLoadData", .classId = 2};
  static constexpr std::tuple Fields{Field{1, &Data::LoadGameScene}, Field{2, &Data::IsDcLevel},
                                     Field{3, &Data::IsMathPuzzle}, Field{4, &Data::IsSudokuOfTheDay},
                                     Field{5, &Data::DcDate}};
};

template <>
struct serialization::Record<game::GameQuitData> {
  using Quit = game::GameQuitData;
  static constexpr RecordInfo Info{.name = "GameQuitData", .classId = 1, .payloadType = 35};
  static constexpr std::tuple Fields{Field{1, &Quit::EnterInBackground}, Field{2, &Quit::IsPaused},
                                     Field{3, &Quit::Data}, Field{4, &Quit::IsMigrated}};
};
