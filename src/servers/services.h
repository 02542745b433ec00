// The table of all services. Each service has the address prefix "/NAME", and its own file or folder in this
// module.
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
  Answer (*serve)(Call& call);  // null: always responds with 404
  // The maximum size of a request body in bytes, after decompression. One megabyte is enough even for a
  // player who was offline for years.
  std::uint64_t largestBody = 1 << 20;
};

std::span<const Service> AllServices();
const Service* FindService(std::string_view name);

}  // namespace servers
