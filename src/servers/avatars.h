// The list of avatars that the simulated servers share.
#pragma once

#include "features/avatars/wire/avatar_list.h"
#include "servers/frame/call.h"

namespace servers {

avatars::AvatarList ReadAvatarList(const Call& call);

}  // namespace servers
