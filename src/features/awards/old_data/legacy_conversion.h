// Converts the awards of versions before 2.0 to the current records.
#pragma once

#include "core/saves/data_provider.h"
#include "features/awards/wire/award_models.h"
#include "features/awards/wire/legacy_awards.h"

namespace awards {

// Creates a record with the player's options, but without awards. These follow once they have their new ids.
AwardsDataModel CreateFromLegacy(const AwardsManagerData& legacyData);
// Copies all awards that have received their new ids since the last call. Returns true if there were any.
bool CopyAwardsWithNewIds(AwardsManagerData& legacyData, AwardsDataModel& data);

// --- Currently unused
// For code without an AwardsManager: reads and replaces the medals in the old data.
std::optional<std::vector<AwardEvent>> GetLegacyAwards(const core::IDataProvider& store);
void SetLegacyAwards(core::IDataProvider& store, std::vector<AwardEvent> awards);

}  // namespace awards
