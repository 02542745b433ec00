// Handles requests about the avatars that a player owns.
#pragma once

#include "servers/frame/call.h"

namespace servers {

Response ListOwnedAvatars(const Call& call);
Response RecordAvatars(const Call& call);
Response RecordChosenAvatar(const Call& call);

}  // namespace servers
