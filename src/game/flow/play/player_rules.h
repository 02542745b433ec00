// Implements the gameplay rules that depend on the remote configuration. Also stores the result of the last
// level.
#pragma once

#include "core/saves/data_provider.h"
#include "game/core/play/gameplay_rules.h"
#include "game/core/play/level_services.h"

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

class LastGameResultStore final : public ILastGameResultStore {
 public:
  explicit LastGameResultStore(core::IDataProvider& store) : _store(store) {}
  std::optional<LastGameResult> Load() override;
  void Store(std::optional<LastGameResult> result) override;

 private:
  core::IDataProvider& _store;
};

}  // namespace game
