// The settings of the levels: the difficulties, how often each is selected, and the points. They are read
// from a text that is described in assets/levels/README.md.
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
  std::vector<base::LevelDifficulty> SupportedDifficulties;  // from easiest to hardest
  // How many wins unlock a difficulty. Difficulties without an entry are always available.
  std::map<base::LevelDifficulty, int> UnlockDifficultyData;
  ProbabilityAlgorithmData ProbabilityAlgorithm;
  game::ScoreHandlersSettings ScoreHandlersSettings;
};

// Returns std::nullopt and the reason in `fault` if the text is invalid or if values for a supported
// difficulty are missing.
std::optional<LevelSettings> ParseLevelSettings(std::string_view json, std::string& fault);

}  // namespace game
