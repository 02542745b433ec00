#include "engine/web/in_process_transport.h"

#include <algorithm>
#include <array>

#include "engine/engine.h"

namespace engine {

namespace {
// The maximum number of bytes that a transfer sends or receives in one frame. With this limit, even seven
// transfers at once leave most of the frame's time to the game.
constexpr std::uint64_t MaxBytesPerFrame = 512 << 10;
}  // namespace

void InProcessTransport::Begin(Transfer& transfer) {
  _exchanges.push_back({transfer, _engine.GetRuntime().clock->Monotonic()});
  _exchanges.back().uploaded.reserve(transfer.BodySize());
}

void InProcessTransport::Forget(Transfer& transfer) {
  _exchanges.remove_if([&](const Exchange& exchange) { return &exchange.transfer == &transfer; });
}

void InProcessTransport::Step() {
  const double now = _engine.GetRuntime().clock->Monotonic();
  for (Exchange& exchange : _exchanges) {
    Transfer& transfer = exchange.transfer;
    if (!exchange.response) Upload(exchange, now);
    if (exchange.response && transfer.IsTransferring()) Download(exchange, now);
    if (transfer.IsTransferring() && transfer.timeout > 0 && now - exchange.startTime >= transfer.timeout)
      transfer.Fail(std::string(RequestTimeoutError));
  }
  _exchanges.remove_if([](const Exchange& exchange) { return !exchange.transfer.IsTransferring(); });
}

void InProcessTransport::Upload(Exchange& exchange, double now) {
  Transfer& transfer = exchange.transfer;
  base::Bytes& body = exchange.uploaded;
  const std::size_t before = body.size();
  body.resize(std::min(before + MaxBytesPerFrame, transfer.BodySize()));
  transfer.ReadBody(std::span(body).subspan(before));
  if (body.size() < transfer.BodySize()) return;
  if (!exchange.uploadEndTime) exchange.uploadEndTime = now;
  if (now - *exchange.uploadEndTime < _requestDelay) return;

  const ServerResponse& response = exchange.response.emplace(
      _responder({transfer.method, transfer.address, transfer.headers, std::move(body)}));
  exchange.responseTime = *exchange.uploadEndTime + response.delay;
  exchange.size = response.body.size();
  if (response.file.empty()) return;
  std::error_code error;
  exchange.size = std::filesystem::file_size(response.file, error);
  exchange.file = OpenFileAt(response.file, "rb");
  if (error || !exchange.file) transfer.Fail("Cannot read " + response.file.filename().string());
}

void InProcessTransport::Download(Exchange& exchange, double now) {
  using enum ServerResponse::Ending;
  Transfer& transfer = exchange.transfer;
  const ServerResponse& response = *exchange.response;
  if (now < exchange.responseTime || response.end == Silent) return;
  if (response.end == Refused) return transfer.Fail("Couldn't connect to server");

  const std::uint64_t size = transfer.method == Method::Head ? 0 : exchange.size;
  if (transfer.response.status == 0) {
    transfer.response.status = response.status;
    transfer.response.headers = response.headers;
    if (!transfer.Expect(size)) return;
  }
  const std::uint64_t sentSize = response.end == Complete ? size : size / 2;
  const double fraction =
      response.duration > 0 ? std::min((now - exchange.responseTime) / response.duration, 1.0) : 1;
  const auto dueSize = static_cast<std::uint64_t>(std::ceil(fraction * static_cast<double>(sentSize)));
  const std::uint64_t targetSize = std::min(dueSize, transfer.ReceivedBytes() + MaxBytesPerFrame);
  if (!Deliver(exchange, targetSize) || targetSize < sentSize || fraction < 1) return;

  if (response.end == Complete) transfer.Finish("HTTP/1.1 " + std::to_string(response.status));
  if (response.end == Truncated) transfer.Fail("Transferred a partial file");
}

// Delivers the bytes of the response up to position `end`. Returns false if the transfer has failed.
bool InProcessTransport::Deliver(Exchange& exchange, std::uint64_t end) {
  Transfer& transfer = exchange.transfer;
  const base::Bytes& body = exchange.response->body;
  const std::uint64_t from = transfer.ReceivedBytes();
  if (!exchange.file) return transfer.Receive(std::span(body).subspan(from, end - from));
  // Copy the file in blocks that are small enough for the processor's cache.
  std::array<std::uint8_t, 64 << 10> block;
  do {
    const std::size_t size = std::min<std::uint64_t>(end - transfer.ReceivedBytes(), block.size());
    if (size > 0 && std::fread(block.data(), size, 1, exchange.file.get()) != 1)
      transfer.Fail("Cannot read " + exchange.response->file.filename().string());
    else
      transfer.Receive(std::span(block).first(size));
  } while (transfer.IsTransferring() && transfer.ReceivedBytes() < end);
  return transfer.IsTransferring();
}

void InProcessTransport::ResetHangingRequests(std::string_view addressStart) {
  _exchanges.remove_if([&](Exchange& exchange) {
    const bool hangs = exchange.response && (exchange.response->end == ServerResponse::Ending::Silent ||
                                             exchange.response->end == ServerResponse::Ending::Stalled);
    if (!hangs || !exchange.transfer.address.starts_with(addressStart)) return false;
    exchange.transfer.Fail("Connection reset by peer");
    return true;
  });
}

std::vector<std::string> InProcessTransport::ResolveHost(const std::string& host) {
  const bool isOffline = _engine.GetDevice().reachability == Reachability::None;
  if (isOffline || host.empty() || host.find('/') != std::string::npos) return {};
  return {"127.0.0.1"};
}

}  // namespace engine
