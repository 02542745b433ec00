#include "servers/services.h"

#include <algorithm>

namespace servers {

namespace {
constexpr Service Services[]{
    // Tells clients which files they have to download.
    {"content", ServeContentDelivery},
    // Returns the files that clients download.
    {"cdn", ServeFiles},
    // Receives databases that players send to customer support.
    {"support", ServeSupportUploads, engine::MaxBodySize},
    // Returns the catalogue of awards.
    {"awards", ServeAwards},
    // Returns the catalogues of avatars.
    {"avatars", ServeAvatars},
    // Stores the awards and avatars that a player owns.
    {"profile", ServeProfile},
    // Lists the months of the daily challenge.
    {"daily", ServeDaily},
    // Lists the current live events.
    {"events", ServeEvents},
    // Returns the teams and scores of a team race.
    {"race", ServeTeamRace},
    // Runs the tournaments. The puzzle of the day gets the server time from this service.
    {"tournaments", ServeTournaments},
    // Lists the current seasonal events.
    {"seasons", ServeSeasons},
};
}  // namespace

std::span<const Service> AllServices() {
  return Services;
}

const Service* FindService(std::string_view name) {
  const Service* found = std::ranges::find(Services, name, &Service::name);
  return found == std::end(Services) ? nullptr : found;
}

}  // namespace servers
