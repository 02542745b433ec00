// A transport that doesn't use a network. A function of this program creates the responses. They arrive like
// those of a real server: after some frames and in several pieces, according to the clock of the game.
//
//   web.SetTransport(std::make_unique<InProcessTransport>(engine, [](const SentRequest& request) {
//     return Reply{.status = request.method == Method::Get ? 200 : 405};
//   }));
#pragma once

#include <functional>
#include <list>

#include "engine/web/transfer.h"
#include "engine/web/transport.h"

namespace engine {

struct Reply {
  enum class End {
    Whole,
    Cut,     // sends half of the body, then closes the connection
    Stall,   // sends half of the body, then nothing more
    Silent,  // sends nothing at all
    Refused  // refuses the connection
  };

  int status = 200;
  Headers headers;
  base::Bytes body;
  base::Path file;  // sent in place of `body`; it is read while it is being sent
  End end = End::Whole;
  double delay = 0.05;  // seconds from the end of the upload until the first byte of the response
  double duration = 0;  // minimum number of seconds from the first byte to the last one
};

class InProcessTransport final : public Transport {
 public:
  using Responder = std::function<Reply(SentRequest request)>;
  // `requestDelay` is the number of seconds from the end of the upload until the responder is called. It is a
  // part of the delay of the reply.
  InProcessTransport(const Engine& engine, Responder responder, double requestDelay = 0)
      : _engine(engine), _responder(std::move(responder)), _requestDelay(requestDelay) {}

  void Begin(Transfer& transfer) override;
  void Forget(Transfer& transfer) override;
  void Step() override;
  std::vector<std::string> LookUp(const std::string& host) override;

  // Fails the requests to addresses with this beginning that would otherwise never end.
  void ResetHanging(std::string_view addressStart);

 private:
  struct Exchange {
    Transfer& transfer;
    double startTime;
    base::Bytes uploaded;
    std::optional<double> uploadTime;  // when the upload ended
    std::optional<Reply> reply;        // set when everything has been uploaded
    double replyTime = 0;
    OpenFile file = FileAt({}, "");
    std::uint64_t size = 0;
  };

  void Upload(Exchange& exchange, double now);
  void Download(Exchange& exchange, double now);
  bool Deliver(Exchange& exchange, std::uint64_t end);

  const Engine& _engine;
  Responder _responder;
  double _requestDelay;
  std::list<Exchange> _exchanges;
};

}  // namespace engine
