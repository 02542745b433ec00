/*
 * Plays the server's side of each transfer on the game's clock. Step() moves an exchange along:
 * Upload() collects the body, PrepareResponse() asks the responder once and fixes the time of the
 * first byte, and Download() hands over what is due. How far a download has come isn't stored here
 * but read from the transfer's ReceivedBytes(). An exchange only refers to its transfer, so a
 * transfer that is still listed must be passed to Forget() before it is destroyed.
 */
#include "engine/web/in_process_transport.h"

#include <algorithm>
#include <array>

#include "engine/engine.h"

namespace engine {

namespace {
// The maximum number of bytes that a transfer sends or receives in one frame. With this limit, even seven
// transfers at once leave most of the frame's time to the game.
constexpr std::uint64_t MaxBytesPerFrame = 512 << 10;

// Delivers the headers before the first bytes. Returns false if the transfer has failed.
bool DeliverHeaders(Transfer& transfer, const ServerResponse& response, std::uint64_t announcedSize) {
  // Status 0 marks a transfer without headers, so a response needs a different status.
  const bool wereDelivered = transfer.response.status != 0;
  if (wereDelivered) return true;
  // The status must be set before Expect(), which uses it to choose between file and memory: an
  // error's body goes to memory even if there is a target file.
  transfer.response.status = response.status;
  transfer.response.headers = response.headers;
  return transfer.Expect(announcedSize);
}

// Returns the fraction of the response that the server has sent by now.
double GetDueFraction(const ServerResponse& response, double secondsSinceFirstByte) {
  // With a duration of 2 s, a quarter is due after 0.5 s. A duration of 0 makes everything due at
  // once, without a division by zero.
  return response.duration > 0 ? std::min(secondsSinceFirstByte / response.duration, 1.0) : 1;
}

// Ends a transfer after the server has sent its last byte. A stalled transfer stays open.
void EndTransfer(Transfer& transfer, const ServerResponse& response) {
  using enum ServerResponse::Ending;
  if (response.end == Complete) transfer.Finish("HTTP/1.1 " + std::to_string(response.status));
  if (response.end == Truncated) transfer.Fail("Transferred a partial file");
}
}  // namespace

void InProcessTransport::Begin(Transfer& transfer) {
  _exchanges.push_back({transfer, _engine.GetRuntime().clock->Monotonic()});
  // Room for the whole body, so that Upload() can grow the buffer without moving it.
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
    // The limit runs from Begin(), so it includes the upload and the delays. It is checked after
    // Download(), so a response that is completed in this step still counts.
    const bool hasTimedOut = transfer.timeout > 0 && now - exchange.startTime >= transfer.timeout;
    if (hasTimedOut && transfer.IsTransferring()) transfer.Fail(std::string(RequestTimeoutError));
  }
  RemoveEndedExchanges();
}

void InProcessTransport::RemoveEndedExchanges() {
  // This also drops a transfer that is flushing its file: the transport's part is over by then.
  _exchanges.remove_if([](const Exchange& exchange) { return !exchange.transfer.IsTransferring(); });
}

void InProcessTransport::Upload(Exchange& exchange, double now) {
  const std::uint64_t bodySize = exchange.transfer.BodySize();
  base::Bytes& uploaded = exchange.uploaded;
  const std::size_t previousSize = uploaded.size();
  // A body of 1300 KiB takes three steps, which reach 512, 1024 and 1300 KiB. An empty body is
  // complete in the first.
  uploaded.resize(std::min(previousSize + MaxBytesPerFrame, bodySize));
  exchange.transfer.ReadBody(std::span(uploaded).subspan(previousSize));
  if (uploaded.size() < bodySize) return;

  if (!exchange.uploadEndTime) exchange.uploadEndTime = now;
  if (now - *exchange.uploadEndTime >= _requestDelay) PrepareResponse(exchange);
}

// Asks the responder for the response to an uploaded request.
void InProcessTransport::PrepareResponse(Exchange& exchange) {
  Transfer& transfer = exchange.transfer;
  SentRequest request{transfer.method, transfer.address, transfer.headers, std::move(exchange.uploaded)};
  const ServerResponse& response = exchange.response.emplace(_responder(std::move(request)));
  // Counts from the end of the upload, not from now. With a request delay of 0.2 s and a response
  // delay of 0.05 s, the first byte is already due here.
  exchange.responseTime = *exchange.uploadEndTime + response.delay;
  constexpr double MaxDelayOfSlowDevice = 0.5;
  if (_engine.Settings().isDeviceSlow)
    exchange.responseTime += _engine.GetRuntime().random.Value() * MaxDelayOfSlowDevice;
  exchange.contentSize = response.body.size();
  if (response.file.empty()) return;

  std::error_code error;
  exchange.contentSize = std::filesystem::file_size(response.file, error);
  exchange.file = OpenFileAt(response.file, "rb");
  // If file_size() fails, `contentSize` is meaningless, but Fail() keeps Step() from starting the
  // download.
  if (error || !exchange.file) transfer.Fail("Cannot read " + response.file.filename().string());
}

void InProcessTransport::Download(Exchange& exchange, double now) {
  using enum ServerResponse::Ending;
  Transfer& transfer = exchange.transfer;
  const ServerResponse& response = *exchange.response;
  if (now < exchange.responseTime || response.end == Silent) return;
  if (response.end == Refused) return transfer.Fail("Couldn't connect to server");

  const std::uint64_t announcedSize = transfer.method == Method::Head ? 0 : exchange.contentSize;
  if (!DeliverHeaders(transfer, response, announcedSize)) return;

  const std::uint64_t sentSize = response.end == Complete ? announcedSize : announcedSize / 2;
  const double dueFraction = GetDueFraction(response, now - exchange.responseTime);
  const auto dueSize = static_cast<std::uint64_t>(std::ceil(dueFraction * static_cast<double>(sentSize)));
  // Without a duration, a response of 3 MiB still takes six steps.
  const std::uint64_t targetSize = std::min(dueSize, transfer.ReceivedBytes() + MaxBytesPerFrame);
  if (!Deliver(exchange, targetSize)) return;

  // Both conditions are needed. Rounding up makes a body of one byte due long before its duration
  // is over, and the limit per frame can hold bytes back after the duration has passed.
  const bool isEverythingSent = targetSize >= sentSize && dueFraction >= 1;
  if (isEverythingSent) EndTransfer(transfer, response);
}

// Delivers the next bytes of the response, until `targetSize` bytes have arrived. Returns false if the
// transfer has failed.
bool InProcessTransport::Deliver(Exchange& exchange, std::uint64_t targetSize) {
  if (exchange.file) return DeliverFromFile(exchange, targetSize);
  const std::span<const std::uint8_t> body = exchange.response->body;
  const std::uint64_t receivedSize = exchange.transfer.ReceivedBytes();
  return exchange.transfer.Receive(body.subspan(receivedSize, targetSize - receivedSize));
}

bool InProcessTransport::DeliverFromFile(Exchange& exchange, std::uint64_t targetSize) {
  Transfer& transfer = exchange.transfer;
  // Copy the file in blocks that are small enough for the processor's cache.
  std::array<std::uint8_t, 64 << 10> block;
  while (transfer.ReceivedBytes() < targetSize) {
    const std::uint64_t remainingSize = targetSize - transfer.ReceivedBytes();
    const std::size_t blockSize = std::min<std::uint64_t>(remainingSize, block.size());
    // Reading one item of `blockSize` bytes succeeds only if the whole block is there, so a file
    // that has become shorter since its size was taken fails the transfer.
    const bool isRead = std::fread(block.data(), blockSize, 1, exchange.file.get()) == 1;
    if (!isRead) {
      transfer.Fail("Cannot read " + exchange.response->file.filename().string());
      return false;
    }
    if (!transfer.Receive(std::span(block).first(blockSize))) return false;
  }
  return true;
}

void InProcessTransport::ResetHangingRequests(std::string_view addressStart) {
  using enum ServerResponse::Ending;
  for (const Exchange& exchange : _exchanges) {
    if (!exchange.response) continue;
    // A silent response counts as hanging even before its delay is over, and a stalled one even
    // while its first half is still arriving.
    const bool isHanging = exchange.response->end == Silent || exchange.response->end == Stalled;
    if (isHanging && exchange.transfer.address.starts_with(addressStart))
      exchange.transfer.Fail("Connection reset by peer");
  }
  RemoveEndedExchanges();
}

std::vector<std::string> InProcessTransport::ResolveHost(const std::string& host) {
  const bool isOffline = _engine.GetDevice().reachability == Reachability::None;
  if (isOffline || host.empty() || host.find('/') != std::string::npos) return {};
  return {"127.0.0.1"};
}

}  // namespace engine
