// Gameplay rules. Most of them come from the remote configuration, and the comments contain their keys.
#pragma once

#include "base/terms/game_modes.h"

namespace game {

class IGameplayRules {
 public:
  virtual ~IGameplayRules() = default;
  virtual int ScoreBalanceVersion() const = 0;            // "score_balance_version", 0 by default
  virtual bool OnlyStandardDifficultyScores() const = 0;  // true if "score_only_standard" is 1
  virtual bool AutocompleteEnabled() const = 0;           // true if "autocomplete_enabled" is 1
  virtual bool KillerCageSumsChecked() const = 0;  // true if base::ExtendedParams::IsCheckCellsEnabled is 1
  virtual bool FastModeExists() const = 0;         // fast mode is available to this player
  // The variant that this edition of the game was built for.
  virtual base::GameMode ApplicationMode() const { return base::GameModeHelper::CurrentGameMode; }
};

}  // namespace game
