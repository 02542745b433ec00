// What remote configuration and test groups decide about play. The keys are those of the server.
#pragma once

#include <string_view>

#include "base/terms/game_terms.h"

namespace game {

class IGameplayRules {
 public:
  virtual ~IGameplayRules() = default;
  virtual int RemoteValue(std::string_view key, int byDefault) const = 0;
  // Whether this player is offered the fast mode of entering digits.
  virtual bool FastModeExists() const = 0;
  // The variant that the application is made for. A killer edition also judges cage sums.
  virtual base::GameMode ApplicationMode() const { return base::GameMode::Classic; }
};

namespace remote_keys {
inline constexpr std::string_view ScoreBalanceVersion = "score_balance_version";
inline constexpr std::string_view OnlyStandardScores = "score_only_standard";
inline constexpr std::string_view Autocomplete = "autocomplete_enabled";
// Its first letter is the Cyrillic es: the server knows it so.
inline constexpr std::string_view KillerCageSums = "\u0441hec_cells_sum_enable";
}  // namespace remote_keys

}  // namespace game
