// Reads a croco quest's rules and levels from its levels package.
#pragma once

#include <optional>

#include "features/croco/wire/quest_balance.h"
#include "features/events/wire/master_config.h"

namespace croco {

class CrocoQuestEvent;

inline constexpr std::uint8_t DefaultSegment = 0;

struct QuestLevels {
  CrocoQuestEventBalanceData Balance;
  CrocoQuestEventSequenceData Sequence;  // empty if any level of the game counts
};

// Returns the levels for one group of players (segment). If there are no valid ones, reports the error and
// returns std::nullopt.
std::optional<QuestLevels> ReadQuestLevels(const CrocoQuestEvent& event,
                                           const events::MasterConfigEventPackage& package,
                                           std::uint8_t segment);

}  // namespace croco
