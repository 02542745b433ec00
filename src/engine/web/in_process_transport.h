// A transport that doesn't use a network. Instead, a function in this program creates the responses. They
// arrive like those of a real server: after several frames and in several pieces, timed by the game's clock.
//
//   web.SetTransport(std::make_unique<InProcessTransport>(engine, [](const SentRequest& request) {
//     return ServerResponse{.status = request.method == Method::Get ? 200 : 405};
//   }));
#pragma once

#include <functional>
#include <list>

#include "engine/web/transfer.h"
#include "engine/web/transport.h"

namespace engine {

struct ServerResponse {
  enum class Ending {
    Complete,
    Truncated,  // sends half of the body, then closes the connection
    Stalled,    // sends half of the body, then nothing more
    Silent,     // sends nothing at all
    Refused     // refuses the connection
  };

  int status = 200;
  Headers headers;
  base::Bytes body;
  base::Path file;  // sent in place of `body`; it is read while it is being sent
  Ending end = Ending::Complete;
  double delay = 0.05;  // seconds between the end of the upload and the first byte of the response
  double duration = 0;  // minimum number of seconds between the first and the last byte
};

class InProcessTransport final : public Transport {
 public:
  using Responder = std::function<ServerResponse(SentRequest request)>;
  // `requestDelay` is the number of seconds between the end of the upload and the call to the responder. It
  // is included in the response's `delay`.
  InProcessTransport(const Engine& engine, Responder responder, double requestDelay = 0)
      : _engine(engine), _responder(std::move(responder)), _requestDelay(requestDelay) {}

  void Begin(Transfer& transfer) override;
  void Forget(Transfer& transfer) override;
  void Step() override;
  std::vector<std::string> ResolveHost(const std::string& host) override;

  // Fails all hanging requests whose address starts with `addressStart`.
  void ResetHangingRequests(std::string_view addressStart);

 private:
  struct Exchange {
    Transfer& transfer;
    double startTime;
    base::Bytes uploaded;
    std::optional<double> uploadEndTime;     // when the upload ended
    std::optional<ServerResponse> response;  // set when everything has been uploaded
    double responseTime = 0;
    OpenFile file = OpenFileAt({}, "");
    std::uint64_t contentSize = 0;  // of `file`, or of the response's body
  };

  void Upload(Exchange& exchange, double now);
  void PrepareResponse(Exchange& exchange);
  void Download(Exchange& exchange, double now);
  bool Deliver(Exchange& exchange, std::uint64_t targetSize);
  bool DeliverFromFile(Exchange& exchange, std::uint64_t targetSize);
  void RemoveEndedExchanges();

  const Engine& _engine;
  Responder _responder;
  double _requestDelay;
  std::list<Exchange> _exchanges;
};

}  // namespace engine
