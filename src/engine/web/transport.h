// Sends requests to servers and receives the responses. There are two implementations: one uses libcurl, and
// the other calls a function in this program instead of a server (in_process_transport.h).
#pragma once

#include <memory>
#include <string>
#include <vector>

namespace engine {

class Engine;
class Transfer;

class Transport {
 public:
  virtual ~Transport() = default;
  // Starts a transfer. The transport handles it until it calls Finish or Fail on the transfer, or until
  // Forget is called.
  virtual void Begin(Transfer& transfer) = 0;
  virtual void Forget(Transfer& transfer) = 0;  // stops handling the transfer, if it still does
  virtual void Step() = 0;                      // called in each frame while there are requests

  // Returns the IP addresses of a host, or an empty list if the host is unknown. This may block.
  virtual std::vector<std::string> ResolveHost(const std::string& host) = 0;
  // A ping is simulated by a request to this address, see ping_request.h. If the address is empty, no request
  // is sent, and pings succeed while the device is online.
  virtual std::string ProbeAddress() const { return {}; }
};

std::unique_ptr<Transport> MakeCurlTransport(const Engine& engine, std::string probeAddress = {});

}  // namespace engine
