// Lists all simulated services. Addresses start with the name of the service, such as
// "/awards/api/v1/awards".
#pragma once

#include <span>

#include "servers/frame/call.h"

namespace servers {

Response ServeContentDelivery(Call& call);
Response ServeFiles(Call& call);
Response ServeSupportUploads(Call& call);
Response ServeAwards(Call& call);
Response ServeAvatars(Call& call);
Response ServeProfile(Call& call);
Response ServeDaily(Call& call);
Response ServeEvents(Call& call);
Response ServeTeamRace(Call& call);
Response ServeTournaments(Call& call);
Response ServeSeasons(Call& call);

struct Service {
  std::string_view name;
  Response (*serve)(Call& call);  // null: always responds with 404
  // The maximum size of a request body in bytes, after decompression. One megabyte is enough even after years
  // offline.
  std::uint64_t maxBodySize = 1 << 20;
};

std::span<const Service> AllServices();
const Service* FindService(std::string_view name);

}  // namespace servers
