// Checks catalogues of avatars. The functions return the errors that they find in one string for analytics,
// such as "cdn is null,models 0 and 2 have same avatar_id". The string is empty if the catalogue is valid.
#pragma once

#include "features/avatars/wire/catalogues.h"

namespace avatars {

std::string FindErrors(const AvatarsCatalogResponseBasicModel& catalogue);
std::string FindErrors(const AvatarsCatalogResponseSpecialModel& catalogue);
std::string FindErrors(const AvatarsCatalogResponseGeneralModel& catalogue);

}  // namespace avatars
