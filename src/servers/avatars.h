// Handles all avatar-related requests to the user-profile service.
#pragma once

#include "servers/frame/call.h"

namespace servers {

Answer ListOwnedAvatars(const Call& call);
Answer RecordAvatars(const Call& call);
Answer RecordChosenAvatar(const Call& call);

}  // namespace servers
