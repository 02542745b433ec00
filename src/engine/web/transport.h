// What carries requests to servers and their answers back. There are two: libcurl, and one that asks a
// function of this program (in_process_transport.h).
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
  // From now on it feeds the transfer, until it ends it with Finish or Fail or is told to forget it.
  virtual void Begin(Transfer& transfer) = 0;
  virtual void Forget(Transfer& transfer) = 0;  // harmless for one that it doesn't have
  virtual void Step() = 0;                      // in every frame in which a transfer runs

  // The numeric addresses of a host; none when it is unknown. May block.
  virtual std::vector<std::string> LookUp(const std::string& host) = 0;
  // Who stands for the internet when it is pinged (echo.h); empty: the device answers by itself.
  virtual std::string ProbeAddress() const { return {}; }
};

std::unique_ptr<Transport> MakeCurlTransport(const Engine& engine, std::string probeAddress = {});

}  // namespace engine
