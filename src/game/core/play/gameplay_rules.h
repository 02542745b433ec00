// What remote configuration and test groups decide about play. The keys of the server stand beside.
#pragma once

#include "base/terms/game_modes.h"

namespace game {

class IGameplayRules {
 public:
  virtual ~IGameplayRules() = default;
  virtual int ScoreBalanceVersion() const = 0;            // "score_balance_version", 0
  virtual bool OnlyStandardDifficultyScores() const = 0;  // "score_only_standard" is 1
  virtual bool AutocompleteEnabled() const = 0;           // "autocomplete_enabled" is 1
  virtual bool KillerCageSumsChecked() const = 0;         // base::ExtendedParams::IsCheckCellsEnabled is 1
  virtual bool FastModeExists() const = 0;                // the player is offered this way to enter digits
  // The variant that the application is made for. A killer edition also judges cage sums.
  virtual base::GameMode ApplicationMode() const { return base::GameModeHelper::CurrentGameMode; }
};

}  // namespace game
