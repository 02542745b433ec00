// What is laid down about the levels beside the puzzles themselves: difficulties, their weights, points.
// assets/levels/README.md describes the text that it is read from.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/play/score_handler.h"
#include "game/levels/probability_algorithm.h"

namespace game {

struct LevelSettings {
  base::LevelDifficulty ClassicDefaultDifficulty = base::LevelDifficulty::Medium;
  base::LevelDifficulty KillerDefaultDifficulty = base::LevelDifficulty::Medium;
  std::vector<base::LevelDifficulty> SupportedDifficulties;   // from the easiest on
  std::map<base::LevelDifficulty, int> UnlockDifficultyData;  // games to win before; missing: none
  ProbabilityAlgorithmData ProbabilityAlgorithm;
  game::ScoreHandlersSettings ScoreHandlersSettings;
};

// None, with the reason in `fault`, also for tables that leave a supported difficulty out.
std::optional<LevelSettings> ParseLevelSettings(std::string_view json, std::string& fault);

}  // namespace game
