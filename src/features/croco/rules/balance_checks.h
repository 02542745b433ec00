// Validates a croco quest's configuration. FindErrors() returns the errors, separated by commas, or an empty
// string if there are none.
#pragma once

#include "features/croco/wire/quest_balance.h"

namespace croco {

std::string FindErrors(const CrocoQuestEventBalanceData& balance);
std::string FindErrors(const CrocoQuestEventSequenceData& sequence);

}  // namespace croco
