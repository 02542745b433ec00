/*
 * Steps one place up or down a fixed list of difficulties that runs from easy to hard, without
 * leaving its ends.
 */
#include "game/levels/difficulty/level_data_utils.h"

#include <algorithm>
#include <array>

namespace game {

using base::LevelDifficulty;

namespace {
constexpr std::array FromEasyToHard{
    LevelDifficulty::Easy, LevelDifficulty::Medium,  LevelDifficulty::Hard,  LevelDifficulty::Expert,
    LevelDifficulty::Evil, LevelDifficulty::Extreme, LevelDifficulty::Legend};
}  // namespace

LevelDifficulty LevelDataUtils::GetPreviousDifficulty(LevelDifficulty difficulty) {
  const auto position = std::ranges::find(FromEasyToHard, difficulty);
  // A difficulty that isn't in the list gives end(). Stepping back from there would return Legend,
  // so it is excluded.
  const bool hasPrevious = position != FromEasyToHard.begin() && position != FromEasyToHard.end();
  return hasPrevious ? *std::prev(position) : LevelDifficulty::Easy;
}

LevelDifficulty LevelDataUtils::GetNextDifficulty(LevelDifficulty difficulty) {
  const auto position = std::ranges::find(FromEasyToHard, difficulty);
  // For an unlisted difficulty, the position is end(), which isn't below the last element, so the
  // result is Legend.
  const bool hasNext = position < std::prev(FromEasyToHard.end());
  return hasNext ? *std::next(position) : LevelDifficulty::Legend;
}

}  // namespace game
