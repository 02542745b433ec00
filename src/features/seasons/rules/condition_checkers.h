// The conditions that must be met before an event starts.
#pragma once

#include "core/schedule/start_conditions.h"
#include "features/seasons/rules/event_initialization_data.h"

namespace seasons {

// Creates the conditions for `requirements`. They store the player's progress in `progress`, which must
// outlive them.
std::vector<core::StartCondition> GetSelectionCheckers(const LiveopsEventConditionsMeta& requirements,
                                                       LiveopsEventConditionsMeta& progress,
                                                       const LiveOpsEventInitializationData& services);

}  // namespace seasons
