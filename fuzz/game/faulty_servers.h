// Simulated servers that send responses and files in a valid format, but with wrong values.
#pragma once

#include <map>
#include <optional>

#include "base/random.h"
#include "engine/web/in_process_transport.h"
#include "servers/frame/servers.h"
#include "tests/core/temporary_folder.h"

namespace fuzz {

// Maps descriptions such as "damaged links" to their counts.
using DamageCounts = std::map<std::string, int>;

class FaultyServers {
 public:
  FaultyServers(base::Random& random, DamageCounts& damageCounts);

  // Replaces the game's own simulated servers. Call this before the game runs its first frame.
  void ReplaceServersOf(engine::Engine& engine);
  // Damages some of the files that the servers offer in this folder. The checksums that the servers send
  // match the damaged files.
  void DamageFiles(std::string_view folder);
  // Puts decompression bombs into all files that the servers offer in this folder.
  void AddDecompressionBombs(std::string_view folder);

  // Half of the responses of these services are damaged, and a tenth of all others. If the list is empty, no
  // responses are damaged.
  std::vector<std::string> testedServices;
  // If true, the services in `testedServices` send times in milliseconds instead of seconds, and no responses
  // are damaged.
  bool convertsTimesToMilliseconds = false;

 private:
  engine::ServerResponse Respond(engine::SentRequest request, base::DateTime now);
  void InsertFaults(servers::Response& response, const std::string& service);
  void DamageResponse(servers::Response& response);

  base::Random& _random;
  DamageCounts& _damageCounts;
  core::TemporaryFolder _servedFolder;
  std::optional<servers::Servers> _servers;
};

}  // namespace fuzz
