// The services, each below the prefix "/NAME" of the root and in a file or folder of its own.
#pragma once

#include <span>

#include "servers/frame/call.h"

namespace servers {

Answer ServeContentDelivery(Call& call);
Answer ServeFiles(Call& call);
Answer ServeSupport(Call& call);
Answer ServeAwards(Call& call);
Answer ServeAvatars(Call& call);
Answer ServeProfile(Call& call);
Answer ServeDaily(Call& call);
Answer ServeEvents(Call& call);
Answer ServeTeamRace(Call& call);
Answer ServeTournaments(Call& call);
Answer ServeSeasons(Call& call);

struct Service {
  std::string_view name;
  Answer (*serve)(Call& call);  // none: it answers 404
  // In bytes, unpacked. A megabyte is more than a player has to tell who was offline for years.
  std::uint64_t largestBody = 1 << 20;
};

std::span<const Service> AllServices();
const Service* FindService(std::string_view name);

}  // namespace servers
