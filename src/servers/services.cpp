#include "servers/services.h"

#include <algorithm>

namespace servers {

namespace {
constexpr Service Services[]{
    // Which files are new, by their resource ids.
    {"content", ServeContentDelivery},
    // The files themselves, for everybody.
    {"cdn", ServeFiles},
    // Takes a player's databases.
    {"support", ServeSupport, engine::LargestBody},
    // The catalogue of awards.
    {"awards", ServeAwards},
    // The catalogues of avatars.
    {"avatars", ServeAvatars},
    // The awards and avatars that a player owns.
    {"profile", ServeProfile},
    // The months of the daily challenge.
    {"daily", ServeDaily},
    // Which live events run.
    {"events", ServeEvents},
    // The teams and scores of a team race.
    {"race", ServeTeamRace},
    // Tournaments, and the time for the puzzle of the day.
    {"tournaments", ServeTournaments},
    // Which seasonal events run.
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
