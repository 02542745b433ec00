// What an event waits for before it starts, by the conditions of its entry.
#pragma once

#include "core/schedule/start_conditions.h"
#include "features/seasons/rules/event_initialization_data.h"

namespace seasons {

// They write into `current` how far the player has come; it must live as long as they watch.
std::vector<core::StartCondition> GetSelectionCheckers(const LiveopsEventConditionsMeta& target,
                                                       LiveopsEventConditionsMeta& current,
                                                       const LiveOpsEventInitializationData& data);

}  // namespace seasons
