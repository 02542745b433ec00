// Implements the gameplay rules that depend on the remote configuration.
#pragma once

#include "game/core/play/gameplay_rules.h"

namespace game {

class FastModeHelper;

// Always uses the latest remote configuration, except for FastModeExists(), which doesn't change while the
// game runs.
class GameplayRules final : public IGameplayRules {
 public:
  explicit GameplayRules(const FastModeHelper& fastModeHelper) : _fastModeHelper(fastModeHelper) {}
  int ScoreBalanceVersion() const override;
  bool OnlyStandardDifficultyScores() const override;
  bool AutocompleteEnabled() const override;
  bool KillerCageSumsChecked() const override;
  bool FastModeExists() const override;

 private:
  const FastModeHelper& _fastModeHelper;
};

}  // namespace game
