// The addresses of all servers, which are derived from one root address. Each server has its own path,
// because several of them respond differently to the same request.
#pragma once

#include <string>

namespace content {

// A host that doesn't exist. Requests to it go to the simulated servers inside the game.
inline constexpr const char* BuiltInRoot = "https://servers.sudoku.example";

struct ServerAddresses {
  explicit ServerAddresses(const std::string& root) : Root(root, 0, root.find_last_not_of('/') + 1) {}

  std::string Root;
  // Base addresses. Some end with a slash because their clients expect one.
  std::string ContentDelivery = Root + "/content/api/v2/";
  std::string Awards = Root + "/awards/api/v1/";
  std::string Avatars = Root + "/avatars";
  std::string Profile = Root + "/profile";
  std::string Daily = Root + "/daily/";
  std::string Tournaments = Root + "/tournaments";
  std::string SupportUpload = Root + "/support";
  // Complete addresses.
  std::string EventsConfig = Root + "/events/api/v2/event_core";
  std::string EventsCdnList = Root + "/events/api/v2/coord";
  std::string TeamRace = Root + "/race/1.0";
  std::string TeamRaceTime = Root + "/race/timestamp";
  std::string SeasonsEvent = Root + "/seasons/api/v1/event";
  std::string SeasonsCdnList = Root + "/seasons/api/coord";
};

}  // namespace content
