#include "engine/web/in_process_transport.h"

#include <algorithm>
#include <array>

#include "engine/engine.h"

namespace engine {

namespace {
// The most bytes that one transfer sends or receives in a frame. With this limit, even seven transfers at
// once leave most of the frame's time to the game.
constexpr std::uint64_t BytesInAFrame = 512 << 10;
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
    if (!exchange.reply) Upload(exchange, now);
    if (exchange.reply && transfer.IsOnTheWire()) Download(exchange, now);
    if (transfer.IsOnTheWire() && transfer.timeout > 0 && now - exchange.startTime >= transfer.timeout)
      transfer.Fail(std::string(RequestTimeoutError));
  }
  _exchanges.remove_if([](const Exchange& exchange) { return !exchange.transfer.IsOnTheWire(); });
}

void InProcessTransport::Upload(Exchange& exchange, double now) {
  Transfer& transfer = exchange.transfer;
  base::Bytes& body = exchange.uploaded;
  const std::size_t before = body.size();
  body.resize(std::min(before + BytesInAFrame, transfer.BodySize()));
  transfer.ReadBody(std::span(body).subspan(before));
  if (body.size() < transfer.BodySize()) return;
  if (!exchange.uploadTime) exchange.uploadTime = now;
  if (now - *exchange.uploadTime < _requestDelay) return;

  const Reply& reply = exchange.reply.emplace(
      _responder({transfer.method, transfer.address, transfer.headers, std::move(body)}));
  exchange.replyTime = *exchange.uploadTime + reply.delay;
  exchange.size = reply.body.size();
  if (reply.file.empty()) return;
  std::error_code error;
  exchange.size = std::filesystem::file_size(reply.file, error);
  exchange.file = FileAt(reply.file, "rb");
  if (error || !exchange.file) transfer.Fail("Cannot read " + reply.file.filename().string());
}

void InProcessTransport::Download(Exchange& exchange, double now) {
  using enum Reply::End;
  Transfer& transfer = exchange.transfer;
  const Reply& reply = *exchange.reply;
  if (now < exchange.replyTime || reply.end == Silent) return;
  if (reply.end == Refused) return transfer.Fail("Couldn't connect to server");

  const std::uint64_t size = transfer.method == Method::Head ? 0 : exchange.size;
  if (transfer.response.status == 0) {
    transfer.response.status = reply.status;
    transfer.response.headers = reply.headers;
    if (!transfer.Expect(size)) return;
  }
  const std::uint64_t last = reply.end == Whole ? size : size / 2;
  const double fraction = reply.duration > 0 ? std::min((now - exchange.replyTime) / reply.duration, 1.0) : 1;
  const auto due = static_cast<std::uint64_t>(std::ceil(fraction * static_cast<double>(last)));
  const std::uint64_t end = std::min(due, transfer.ReceivedBytes() + BytesInAFrame);
  if (!Deliver(exchange, end) || end < last || fraction < 1) return;

  if (reply.end == Whole) transfer.Finish("HTTP/1.1 " + std::to_string(reply.status));
  if (reply.end == Cut) transfer.Fail("Transferred a partial file");
}

// Delivers the bytes of the response up to position `end`. Returns false if the transfer has failed.
bool InProcessTransport::Deliver(Exchange& exchange, std::uint64_t end) {
  Transfer& transfer = exchange.transfer;
  const base::Bytes& body = exchange.reply->body;
  const std::uint64_t from = transfer.ReceivedBytes();
  if (!exchange.file) return transfer.Receive(std::span(body).subspan(from, end - from));
  // Copy the file in blocks that are small enough for the processor's cache.
  std::array<std::uint8_t, 64 << 10> block;
  do {
    const std::size_t size = std::min<std::uint64_t>(end - transfer.ReceivedBytes(), block.size());
    if (size > 0 && std::fread(block.data(), size, 1, exchange.file.get()) != 1)
      transfer.Fail("Cannot read " + exchange.reply->file.filename().string());
    else
      transfer.Receive(std::span(block).first(size));
  } while (transfer.IsOnTheWire() && transfer.ReceivedBytes() < end);
  return transfer.IsOnTheWire();
}

void InProcessTransport::ResetHanging(std::string_view addressStart) {
  _exchanges.remove_if([&](Exchange& exchange) {
    const bool hangs = exchange.reply && (exchange.reply->end == Reply::End::Silent ||
                                          exchange.reply->end == Reply::End::Stall);
    if (!hangs || !exchange.transfer.address.starts_with(addressStart)) return false;
    exchange.transfer.Fail("Connection reset by peer");
    return true;
  });
}

std::vector<std::string> InProcessTransport::LookUp(const std::string& host) {
  const bool isOffline = _engine.GetDevice().reachability == Reachability::None;
  if (isOffline || host.empty() || host.find('/') != std::string::npos) return {};
  return {"127.0.0.1"};
}

}  // namespace engine
