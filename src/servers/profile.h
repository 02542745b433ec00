// The part of the simulated user-profile service that other services use.
#pragma once

#include "servers/frame/call.h"

namespace servers {

// Returns the ids of the player's awards, or an empty list if the request doesn't identify the player.
std::vector<std::uint32_t> GetOwnedAwards(Call call);

}  // namespace servers
