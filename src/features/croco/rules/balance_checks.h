// These functions return the errors in a balance or in a sequence of levels, separated by commas. The result
// is empty if there are none.
#pragma once

#include "features/croco/wire/quest_balance.h"

namespace croco {

std::string FaultsOf(const CrocoQuestEventBalanceData& balance);
std::string FaultsOf(const CrocoQuestEventSequenceData& sequence);

}  // namespace croco
