#include "features/math/rules/mp_level_data.h"

#include <stdexcept>

#include "base/text.h"
#include "game/equations/math_puzzle_generator.h"

namespace math {

bool MpLevelData::IsCustom() const {
  return CustomLevelCode && !base::Trim(*CustomLevelCode).empty();
}

bool MpLevelData::CanBePlayed() const {
  if (IsCustom()) return game::GridText::FromCustomCode(*CustomLevelCode).has_value();
  const auto params = game::MpGenParams::Decode(Code);
  return params && params->IsWithinLimits();
}

game::GridText MpLevelData::MakeGrid() const {
  if (!IsCustom()) return game::MathPuzzleGenerator().GenerateLevel(Code);
  if (auto grid = game::GridText::FromCustomCode(*CustomLevelCode)) return *std::move(grid);
  throw std::invalid_argument("Wrong level info");
}

}  // namespace math
