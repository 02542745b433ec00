// Queues the simulated device's messages, and delivers them on the main thread, but never during a call from
// the game.
#pragma once

#include <cstdint>
#include <deque>
#include <string>

#include "base/ref.h"
#include "base/signal.h"
#include "platform/native/native_layer.h"

namespace engine {
class Engine;
}

namespace platform {

class SimulatedMessages : public base::Tracked {
 public:
  explicit SimulatedMessages(engine::Engine& engine);

  void SetHandler(NativeMessageHandler handler) { _handler = std::move(handler); }
  // Queues the response to a call. It is delivered after `delay` seconds, but not before the next frame.
  void SendResponse(std::string message, std::string data, float delay = 0);
  // Queues a message that isn't a response to a call, for example when the game moves to the background. The
  // message may arrive in the current frame, because there may not be another frame for a while.
  void SendMessage(std::string message, std::string data);

 private:
  struct PendingMessage {
    std::string message;
    std::string data;
    std::uint32_t frame = 0;  // the first frame in which the message may be delivered
    double time = 0;          // the earliest delivery, in seconds on the monotonic clock
  };
  bool IsDue(const PendingMessage& pending) const;
  void ScheduleDelivery();
  void DeliverDueMessages();

  engine::Engine& _engine;
  NativeMessageHandler _handler;
  std::deque<PendingMessage> _pendingMessages;
  bool _isDeliveryScheduled = false;
  base::Subscription _frameEnding;
};

}  // namespace platform
