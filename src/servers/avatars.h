// Handles the requests to the user-profile service that are about a player's avatars.
#pragma once

#include "servers/frame/call.h"

namespace servers {

Response ListOwnedAvatars(const Call& call);
Response RecordAvatars(const Call& call);
Response RecordChosenAvatar(const Call& call);

}  // namespace servers
