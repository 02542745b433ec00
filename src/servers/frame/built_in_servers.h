// Runs the simulated servers inside the game, so that no network is needed. Tests can make the services fail.
#pragma once

#include "engine/web/in_process_transport.h"
#include "servers/frame/servers.h"

namespace servers {

class BuiltInServers {
 public:
  // Destroy this object only after the engine has run its last frame.
  BuiltInServers(engine::Engine& engine, Servers::Settings settings);

  // Makes a service fail, or work again. `serviceName` is one of the names in services.cpp, or "all". Returns
  // false if an argument is unknown. Possible values of `faultName`:
  //   400 to 599  returns this HTTP status without running the service
  //   hang        never responds, and doesn't run the service
  //   cut         runs the service, but sends only half of the response
  //   garbage     runs the service, but sends random bytes
  //   slow        runs the service and responds after 4 seconds
  //   none        works normally
  // All values except "hang" also end requests that are still waiting because of an earlier "hang".
  bool SimulateFault(std::string_view serviceName, std::string_view faultName);

  base::DateTime Now() const;        // server time, UTC
  base::TimeSpan deviceClockOffset;  // how far the device clock is ahead of the server time
  core::Json& ServiceSettings() { return _servers.ServiceSettings(); }

 private:
  struct Fault {
    enum class Kind { None, ErrorStatus, Hang, Cut, Garbage, Slow };
    static std::optional<Fault> Parse(std::string_view text);

    Kind kind = Kind::None;
    int status = 0;  // only for ErrorStatus
  };
  engine::ServerResponse Respond(engine::SentRequest request);

  engine::Engine& _engine;
  const std::string _root;
  Servers _servers;
  engine::InProcessTransport* _transport;
  std::map<std::string, Fault, std::less<>> _faults;  // by service name
};

}  // namespace servers
