// A level of the math puzzle, with the positions of the player's tiles.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/equations/grid_text.h"

namespace math {

enum class MpFlags { None = 0, Tutorial = 1 };

struct MpLevelData {
  int Num = 0;  // 0-based; −1 for the tutorial
  std::string Code;
  std::optional<std::string> CustomLevelCode;  // a complete grid instead of a code
  MpFlags Flags = MpFlags::None;
  std::optional<std::vector<std::int16_t>> SavedData;  // from game::EquationGrid::GetSavedData()

  bool IsTutorial() const { return static_cast<int>(Flags) & static_cast<int>(MpFlags::Tutorial); }
  bool IsCustom() const;
  bool HasChanges() const { return SavedData && SavedData->size() > 1; }
  bool CanBePlayed() const;
  // Throws std::invalid_argument unless CanBePlayed() returns true.
  game::GridText MakeGrid() const;
};

}  // namespace math
