// Level settings: which difficulties exist, how often each is selected, and how many points the player gets.
// assets/levels/README.md describes the file.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/play/score_handler.h"
#include "game/levels/difficulty/probability_algorithm.h"

namespace game {

struct DifficultySettings {
  base::LevelDifficulty ClassicDefaultDifficulty = base::LevelDifficulty::Medium;
  base::LevelDifficulty KillerDefaultDifficulty = base::LevelDifficulty::Medium;
  std::vector<base::LevelDifficulty> SupportedDifficulties;  // from easiest to hardest
  // How many wins at the next lower difficulty unlock a difficulty. Difficulties without an entry are always
  // available.
  std::map<base::LevelDifficulty, int> UnlockDifficultyData;
};

struct LevelSettings : DifficultySettings {
  ProbabilityAlgorithmData ProbabilityAlgorithm;
  game::ScoreHandlersSettings ScoreHandlersSettings;
};

// Returns std::nullopt and sets `error` if the text is invalid or lacks values for a difficulty.
std::optional<LevelSettings> ParseLevelSettings(std::string_view json, std::string& error);

}  // namespace game
