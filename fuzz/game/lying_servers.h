// The built-in services, with answers and files that are well formed but wrong.
#pragma once

#include <map>
#include <optional>

#include "base/random.h"
#include "engine/web/in_process_transport.h"
#include "servers/frame/servers.h"
#include "tests/core/temporary_folder.h"

namespace fuzz {

// What was damaged, and how often.
using Tally = std::map<std::string, int>;

class LyingServers {
 public:
  LyingServers(base::Random& random, Tally& tally);

  // Takes the place of the servers of a game that has run no frame yet.
  void Serve(engine::Engine& engine);
  // Some of those in this folder. Sizes and checksums in the answers fit them.
  void DamageFiles(std::string_view folder);
  void PutBombs(std::string_view folder);  // into all of them

  std::vector<std::string> lying;  // these in every second answer, and then the others in every tenth
  bool tellsMilliseconds = false;  // those that lie, in the place of all other damage

 private:
  engine::Reply Respond(engine::SentRequest request, base::DateTime now);
  void DamageAnswer(servers::Answer& answer);

  base::Random& _random;
  Tally& _tally;
  core::TemporaryFolder _served;
  std::optional<servers::Servers> _servers;
};

}  // namespace fuzz
