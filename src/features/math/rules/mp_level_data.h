// One level of the math puzzle, with the player's placements once it was opened.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/equations/grid_text.h"

namespace math {

enum class MpFlags { None = 0, Tutorial = 1 };

struct MpLevelData {
  int Num = 0;  // its line in the list; -1 for the tutorial's
  std::string Code;
  std::optional<std::string> CustomLevelCode;  // a whole grid instead of a code
  MpFlags Flags = MpFlags::None;
  std::optional<std::vector<std::int16_t>> SavedData;  // see game::EquationGrid

  bool IsTutorial() const { return static_cast<int>(Flags) & static_cast<int>(MpFlags::Tutorial); }
  bool IsCustom() const;
  bool HasChanges() const { return SavedData && SavedData->size() > 1; }
  bool CanBePlayed() const;
  // Throws std::invalid_argument unless it can be played.
  game::GridText MakeGrid() const;
};

}  // namespace math
