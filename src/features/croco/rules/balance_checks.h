// What is wrong with a balance or a sequence, as tokens between commas; empty when it is valid.
#pragma once

#include "features/croco/wire/quest_balance.h"

namespace croco {

std::string FaultsOf(const CrocoQuestEventBalanceData& balance);
std::string FaultsOf(const CrocoQuestEventSequenceData& sequence);

}  // namespace croco
