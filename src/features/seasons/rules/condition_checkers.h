// The conditions that must be met before an event starts. They are part of the server's configuration.
#pragma once

#include "core/schedule/start_conditions.h"
#include "features/seasons/rules/event_initialization_data.h"

namespace seasons {

// Creates the conditions that `target` describes. They track the player's progress in `current`, which must
// outlive them.
std::vector<core::StartCondition> GetSelectionCheckers(const LiveopsEventConditionsMeta& target,
                                                       LiveopsEventConditionsMeta& current,
                                                       const LiveOpsEventInitializationData& data);

}  // namespace seasons
