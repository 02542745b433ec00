// A transport without a wire: a function of this program answers, and the answer arrives as it would from a
// server, some frames later and piece by piece, on the game's clock.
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
    Cut,     // half of the body, then the connection ends
    Stall,   // half of the body, then nothing
    Silent,  // not even the first byte
    Refused  // nobody is there
  };

  int status = 200;
  Headers headers;
  base::Bytes body;
  base::Path file;  // in the place of the body, read as it is sent
  End end = End::Whole;
  double delay = 0.05;  // seconds until the first byte
  double duration = 0;  // and from there until the last, at the least
};

class InProcessTransport final : public Transport {
 public:
  using Responder = std::function<Reply(SentRequest request)>;
  // `wayThere`: seconds until it is asked, of its reply's delay.
  InProcessTransport(const Engine& engine, Responder responder, double wayThere = 0)
      : _engine(engine), _responder(std::move(responder)), _wayThere(wayThere) {}

  void Begin(Transfer& transfer) override;
  void Forget(Transfer& transfer) override;
  void Step() override;
  std::vector<std::string> LookUp(const std::string& host) override;

  // Ends the connections to addresses that begin so and would never end by themselves.
  void ResetHanging(std::string_view addressStart);

 private:
  struct Exchange {
    Transfer& transfer;
    double startTime;
    base::Bytes uploaded;
    std::optional<double> uploadTime;  // of its end
    std::optional<Reply> reply;        // once all is uploaded
    double replyTime = 0;
    OpenFile file = FileAt({}, "");
    std::uint64_t size = 0;
  };

  void Upload(Exchange& exchange, double now);
  void Download(Exchange& exchange, double now);
  bool Deliver(Exchange& exchange, std::uint64_t end);

  const Engine& _engine;
  Responder _responder;
  double _wayThere;
  std::list<Exchange> _exchanges;
};

}  // namespace engine
