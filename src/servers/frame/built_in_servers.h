// The servers inside the game: they take the place of its transport and answer some frames later, on its
// clock. Tests and the driver make them fail.
#pragma once

#include "engine/web/in_process_transport.h"
#include "servers/frame/servers.h"

namespace servers {

class BuiltInServers {
 public:
  // The engine must run no frame after their end.
  BuiltInServers(engine::Engine& engine, Servers::Settings settings);

  // From now on a service, or "all", answers so; false for a word that is unknown.
  //   400 to 599  this status      hang  never                   The service does nothing.
  //   cut  half of the answer      garbage  as many other bytes  The service does its work.
  //   slow  after four seconds     none  as it should
  // What hangs loses its connection with that.
  bool Fail(std::string_view service, std::string_view how);

  base::DateTime Now() const;  // the true time
  base::TimeSpan deviceAhead;  // by how much the device's clock is wrong
  core::Json& Offer() { return _servers.Offer(); }

 private:
  engine::Reply Respond(engine::SentRequest request);

  engine::Engine& _engine;
  const std::string _root;
  Servers _servers;
  engine::InProcessTransport* _transport;
  std::map<std::string, std::string, std::less<>> _faults;  // by service
};

}  // namespace servers
