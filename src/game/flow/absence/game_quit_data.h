// Stores when the player last used the game and whether they were in a level. After the game was killed, the
// next launch reopens the level, unless the player was away for too long.
#pragma once

#include "base/date_time.h"
#include "core/saves/data_provider.h"
#include "core/saves/save_file.h"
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

// "load_game.dat": the level to reopen, and when the game went into the background.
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

namespace game {

using GameData = GameLoadData;

class GameQuitDataSerializationController {
 public:
  // If the file doesn't exist yet, imports the values that earlier versions stored in the preferences.
  GameQuitDataSerializationController(base::Path file, const core::IDataProvider& store);

  // Returns the time when the player last left the game, or std::nullopt if it is unknown.
  std::optional<base::DateTime> EnterInBackground() const;
  void SetEnterInBackground(base::DateTime time);
  bool IsPaused() const { return _file.Get().IsPaused; }
  void SetIsPaused(bool isPaused);
  const GameData& Data() const { return _file.Get().Data; }
  void SetData(GameData data);

 private:
  core::SaveFile<GameQuitData> _file;
};

}  // namespace game
