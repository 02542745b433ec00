// Checks a croco quest's rules (its balance) and its sequence of levels. FaultsOf() returns the errors,
// separated by commas, or an empty string if there are none.
#pragma once

#include "features/croco/wire/quest_balance.h"

namespace croco {

std::string FaultsOf(const CrocoQuestEventBalanceData& balance);
std::string FaultsOf(const CrocoQuestEventSequenceData& sequence);

}  // namespace croco
