#include "platform/simulated_device/simulated_messages.h"

#include <algorithm>

#include "base/scope.h"
#include "engine/engine.h"

namespace platform {

SimulatedMessages::SimulatedMessages(engine::Engine& engine)
    : _engine(engine),
      _frameEnding(engine.FrameEnding.Subscribe(base::CatchExceptions([this] { ScheduleDelivery(); }))) {}

void SimulatedMessages::SendResponse(std::string message, std::string data, float delay) {
  const double now = _engine.GetRuntime().clock->Monotonic();
  _pendingMessages.push_back({std::move(message), std::move(data), _engine.FrameNumber() + 1, now + delay});
  ScheduleDelivery();
}

void SimulatedMessages::SendMessage(std::string message, std::string data) {
  const std::uint32_t frame = _engine.FrameNumber();
  for (PendingMessage& previous : _pendingMessages) previous.frame = std::min(previous.frame, frame);
  _pendingMessages.push_back({std::move(message), std::move(data), frame});
  ScheduleDelivery();
}

// Don't call this from DeliverDueMessages(): the engine runs posted actions until none are left, so a message
// that isn't due yet would cause an endless loop.
void SimulatedMessages::ScheduleDelivery() {
  if (_pendingMessages.empty() || _isDeliveryScheduled) return;
  _isDeliveryScheduled = true;
  _engine.Post([self = base::Ref(this)] {
    if (self) self->DeliverDueMessages();
  });
}

bool SimulatedMessages::IsDue(const PendingMessage& pending) const {
  return pending.frame <= _engine.FrameNumber() && pending.time <= _engine.GetRuntime().clock->Monotonic();
}

void SimulatedMessages::DeliverDueMessages() {
  const base::Ref self(this);  // a message may end the game and destroy this object
  while (self) {
    const auto next = std::ranges::find_if(_pendingMessages,
                                           [this](const PendingMessage& message) { return IsDue(message); });
    if (next == _pendingMessages.end()) break;
    const PendingMessage dueMessage = std::move(*next);
    _pendingMessages.erase(next);
    engine::RunSafely("SimulatedMessages." + dueMessage.message, [&] {
      if (_handler) _handler(dueMessage.message, dueMessage.data);
    });
  }
  if (self) _isDeliveryScheduled = false;
}

}  // namespace platform
