#include "servers/frame/built_in_servers.h"

#include <algorithm>
#include <array>

#include "base/gzip.h"
#include "base/number_text.h"
#include "engine/engine.h"
#include "servers/services.h"

namespace servers {

namespace {
using engine::ServerResponse;

constexpr std::array KnownFaults{"none", "hang", "cut", "garbage", "slow"};
// Delay each request a little, because the frame that sends it is often busy already, for example with
// opening a screen.
constexpr double SecondsToServer = 0.025;
// With the fault "slow", the first byte of a response arrives after this time, and the last byte after twice
// this time. No request times out that early.
constexpr double SlowSeconds = 2;

std::optional<int> ParseFaultStatus(std::string_view fault) {
  const auto status = base::ParseExactNumber<int>(fault);
  return status && *status >= 400 && *status <= 599 ? status : std::nullopt;
}

// Replaces the response with random bytes of the same length.
void ReplaceWithRandomBytes(ServerResponse& reply) {
  const std::size_t size = reply.file.empty() ? reply.body.size() : std::filesystem::file_size(reply.file);
  base::Random random(size);
  reply.file.clear();
  reply.body.resize(size > 0 ? size : 64);
  std::ranges::generate(reply.body, [&random] { return static_cast<std::uint8_t>(random.Next() >> 32); });
  if (reply.status == 304) reply.status = 200;
}
}  // namespace

BuiltInServers::BuiltInServers(engine::Engine& engine, Servers::Settings settings)
    : _engine(engine), _root(settings.root), _servers(std::move(settings)) {
  auto transport = std::make_unique<engine::InProcessTransport>(
      engine, [this](engine::SentRequest request) { return Respond(std::move(request)); }, SecondsToServer);
  _transport = transport.get();
  engine.GetWeb().SetTransport(std::move(transport));
}

base::DateTime BuiltInServers::Now() const {
  return _engine.GetRuntime().clock->UtcNow() - deviceClockOffset;
}

bool BuiltInServers::SimulateFault(std::string_view serviceName, std::string_view fault) {
  const bool isKnownFault = ParseFaultStatus(fault) || std::ranges::count(KnownFaults, fault) > 0;
  const bool affectsAllServices = serviceName == "all";
  const bool isKnownService = affectsAllServices || FindService(serviceName);
  if (!isKnownFault || !isKnownService) return false;
  for (const Service& service : AllServices()) {
    if (!affectsAllServices && service.name != serviceName) continue;
    _faults.insert_or_assign(std::string(service.name), fault);
    const bool isTransportInUse = _transport == &_engine.GetWeb().GetTransport();
    if (fault != "hang" && isTransportInUse)
      _transport->ResetHangingRequests(_root + "/" + std::string(service.name) + "/");
  }
  return true;
}

// Compresses JSON responses, as a real web server would.
static void CompressIfJson(ServerResponse& response) {
  const bool isJson = GetHeaderValue(response.headers, "Content-Type") == "application/json";
  if (!isJson || response.body.empty()) return;
  response.body = base::Compress(response.body);
  response.headers["Content-Encoding"] = "gzip";
}

ServerResponse BuiltInServers::Respond(engine::SentRequest request) {
  if (!request.address.starts_with(_root + "/")) return {.end = ServerResponse::Ending::Refused};
  request.address.erase(0, _root.size());
  const auto storedFault = _faults.find(Servers::GetServiceName(request.address));
  const std::string fault = storedFault == _faults.end() ? "" : storedFault->second;
  if (fault == "hang") return {.end = ServerResponse::Ending::Silent};
  if (const auto status = ParseFaultStatus(fault)) return {.status = *status};

  const bool acceptsGzip =
      GetHeaderValue(request.headers, "Accept-Encoding").find("gzip") != std::string::npos;
  Response response = _servers.Serve(std::move(request), Now());
  ServerResponse reply{.status = response.status,
                       .headers = std::move(response.headers),
                       .body = std::move(response.body),
                       .file = std::move(response.file)};
  if (acceptsGzip) CompressIfJson(reply);
  if (fault == "cut") reply.end = ServerResponse::Ending::Truncated;
  if (fault == "garbage") ReplaceWithRandomBytes(reply);
  if (fault == "slow") reply.delay = reply.duration = SlowSeconds;
  return reply;
}

}  // namespace servers
