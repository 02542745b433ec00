// Where every server is: one record made from one root, bound in the first wave. The services lie below
// prefixes of their own, for several of them answer the same method and path in different ways.
#pragma once

#include <string>

namespace content {

// No real host: the built-in servers answer in its place.
inline constexpr const char* BuiltInRoot = "https://servers.sudoku.example";

struct ServerAddresses {
  explicit ServerAddresses(const std::string& root) : Root(root, 0, root.find_last_not_of('/') + 1) {}

  std::string Root;
  // Bases. Whether one ends in a slash is what its client expects.
  std::string ContentDelivery = Root + "/content/api/v2/";
  std::string Awards = Root + "/awards/api/v1/";
  std::string Avatars = Root + "/avatars";
  std::string Profile = Root + "/profile";
  std::string Daily = Root + "/daily/";
  std::string Tournaments = Root + "/tournaments";
  std::string SupportUpload = Root + "/support";
  // Whole addresses.
  std::string EventsConfig = Root + "/events/api/v2/event_core";
  std::string EventsCoord = Root + "/events/api/v2/coord";
  std::string TeamRace = Root + "/race/1.0";
  std::string TeamRaceTime = Root + "/race/timestamp";
  std::string SeasonsEvent = Root + "/seasons/api/v1/event";
  std::string SeasonsCoord = Root + "/seasons/api/coord";
};

}  // namespace content
