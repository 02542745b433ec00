// The requests to the user-profile service that are about avatars.
#pragma once

#include "servers/frame/call.h"

namespace servers {

Answer ListOwnedAvatars(const Call& call);
Answer RecordAvatars(const Call& call);
Answer RecordChosenAvatar(const Call& call);

}  // namespace servers
