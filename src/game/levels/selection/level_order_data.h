// The order in which the player gets the levels of each difficulty.
#pragma once

#include "core/saves/save_file.h"
#include "game/levels/packs/level_order_files.h"
#include "serialization/record.h"

namespace game {

// "diff_order.dat": for each difficulty, the position of the next level in its list of levels.
struct DifficultiesOrderData {
  std::map<int, int> Orders{{0, 0}, {1, 0}, {2, 0}, {3, 0}, {6, 0}, {7, 0}};

  bool operator==(const DifficultiesOrderData&) const = default;
};

// The ids of all levels of one difficulty, in a fixed order. Only some players get the levels in this order.
// The file with this list ships with the game.
struct LevelOrderData {
  std::vector<int> Levels;

  bool operator==(const LevelOrderData&) const = default;
};

}  // namespace game

template <>
struct serialization::Record<game::DifficultiesOrderData> {
  using Data = game::DifficultiesOrderData;
  static constexpr RecordInfo Info{.name = "DifficultiesOrderData", .classId = 230, .payloadType = 23};
  static constexpr std::tuple Fields{Field{1, &Data::Orders}};
};

template <>
struct serialization::Record<game::LevelOrderData> {
  using Data = game::LevelOrderData;
  static constexpr RecordInfo Info{.name = "LevelOrderData", .classId = 240, .payloadType = 24};
  static constexpr std::tuple Fields{Field{1, &Data::Levels, FieldRule::List}};
};

namespace game {

// The order of the levels: a list of level ids for each difficulty.
class LevelOrderSerializationController {
 public:
  explicit LevelOrderSerializationController(const std::vector<DifficultyOrderFile>& files);
  int GetLevelsCount(base::LevelDifficulty difficulty) const;
  int GetLevelId(base::LevelDifficulty difficulty, int index) const;  // 0 if there is none

 private:
  std::map<base::LevelDifficulty, std::vector<int>> _levels;
};

// Stores how far the player has got in each difficulty's list of levels.
class DifficultiesOrderSerializationController {
 public:
  explicit DifficultiesOrderSerializationController(base::Path file) : _file(std::move(file)) {}
  static bool IsDifficultySupported(base::LevelDifficulty difficulty);
  // Returns −1 if this difficulty has no fixed order.
  int GetNextIndexByDifficulty(base::LevelDifficulty difficulty) const;
  void UpdateNextIndexByDifficulty(base::LevelDifficulty difficulty);
  void ResetNextIndexByDifficulty(base::LevelDifficulty difficulty);

 private:
  void SetNextIndex(base::LevelDifficulty difficulty, int index);
  core::SaveFile<DifficultiesOrderData> _file;
};

}  // namespace game
