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

// Delay each request a little, because the frame that sends it is often busy already, for example with
// opening a screen.
constexpr double SecondsToServer = 0.025;
// With the fault "slow", the first byte of a response arrives after this time, and the last byte after twice
// this time. No request times out that early.
constexpr double SlowSeconds = 2;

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

std::optional<BuiltInServers::Fault> BuiltInServers::Fault::Parse(std::string_view text) {
  constexpr std::array NamedFaults{std::pair{"none", Kind::None}, std::pair{"hang", Kind::Hang},
                                   std::pair{"cut", Kind::Cut}, std::pair{"garbage", Kind::Garbage},
                                   std::pair{"slow", Kind::Slow}};
  for (const auto& [name, kind] : NamedFaults)
    if (text == name) return Fault{kind};
  const auto status = base::ParseExactNumber<int>(text);
  const bool isErrorStatus = status && *status >= 400 && *status <= 599;
  return isErrorStatus ? std::optional(Fault{Kind::ErrorStatus, *status}) : std::nullopt;
}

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

bool BuiltInServers::SimulateFault(std::string_view serviceName, std::string_view faultName) {
  const std::optional<Fault> fault = Fault::Parse(faultName);
  const bool affectsAllServices = serviceName == "all";
  const bool isKnownService = affectsAllServices || FindService(serviceName);
  if (!fault || !isKnownService) return false;
  for (const Service& service : AllServices()) {
    if (!affectsAllServices && service.name != serviceName) continue;
    _faults.insert_or_assign(std::string(service.name), *fault);
    const bool isTransportInUse = _transport == &_engine.GetWeb().GetTransport();
    if (fault->kind != Fault::Kind::Hang && isTransportInUse)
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
  const Fault fault = storedFault == _faults.end() ? Fault() : storedFault->second;
  using enum Fault::Kind;
  if (fault.kind == Hang) return {.end = ServerResponse::Ending::Silent};
  if (fault.kind == ErrorStatus) return {.status = fault.status};

  const bool acceptsGzip =
      GetHeaderValue(request.headers, "Accept-Encoding").find("gzip") != std::string::npos;
  Response response = _servers.Serve(std::move(request), Now());
  ServerResponse reply{.status = response.status,
                       .headers = std::move(response.headers),
                       .body = std::move(response.body),
                       .file = std::move(response.file)};
  if (acceptsGzip) CompressIfJson(reply);
  if (fault.kind == Cut) reply.end = ServerResponse::Ending::Truncated;
  if (fault.kind == Garbage) ReplaceWithRandomBytes(reply);
  if (fault.kind == Slow) reply.delay = reply.duration = SlowSeconds;
  return reply;
}

}  // namespace servers
