// A level of the math puzzle. Once it has been opened, it also contains the positions of the player's tiles.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/equations/grid_text.h"

namespace math {

enum class MpFlags { None = 0, Tutorial = 1 };

struct MpLevelData {
  int Num = 0;  // starts at 0; −1 for the tutorial
  std::string Code;
  std::optional<std::string> CustomLevelCode;  // a complete grid instead of a code
  MpFlags Flags = MpFlags::None;
  std::optional<std::vector<std::int16_t>> SavedData;  // the result of game::EquationGrid::GetSavedData

  bool IsTutorial() const { return static_cast<int>(Flags) & static_cast<int>(MpFlags::Tutorial); }
  bool IsCustom() const;
  bool HasChanges() const { return SavedData && SavedData->size() > 1; }
  bool CanBePlayed() const;
  // Throws std::invalid_argument if CanBePlayed returns false.
  game::GridText MakeGrid() const;
};

}  // namespace math
