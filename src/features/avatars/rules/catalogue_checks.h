// What is wrong with a catalogue, as it is reported: "avatar_id is 0,models 0 and 2 have same avatar_id".
// Empty for a sound one.
#pragma once

#include "features/avatars/wire/catalogues.h"

namespace avatars {

std::string FaultsOf(const AvatarsCatalogResponseBasicModel& catalogue);
std::string FaultsOf(const AvatarsCatalogResponseSpecialModel& catalogue);
std::string FaultsOf(const AvatarsCatalogResponseGeneralModel& catalogue);

}  // namespace avatars
