#include "platform/native/native_messages.h"

#include <algorithm>

#include "base/scope.h"
#include "engine/engine.h"

namespace platform {

NativeMessages::NativeMessages(engine::Engine& engine)
    : _engine(engine),
      _frameEnding(engine.FrameEnding.Subscribe(base::CatchExceptions([this] { Post(); }))) {}

void NativeMessages::Answer(std::string message, std::string data, float delay) {
  const double now = _engine.GetRuntime().clock->Monotonic();
  _pending.push_back({std::move(message), std::move(data), _engine.FrameNumber() + 1, now + delay});
  Post();
}

void NativeMessages::Tell(std::string message, std::string data) {
  const std::uint32_t frame = _engine.FrameNumber();
  for (PendingMessage& earlier : _pending) earlier.frame = std::min(earlier.frame, frame);
  _pending.push_back({std::move(message), std::move(data), frame});
  Post();
}

// Schedules the delivery of pending messages. Messages that aren't due yet are scheduled again at the end of
// each frame. If Deliver() did this itself, the engine would run into an endless loop.
void NativeMessages::Post() {
  if (_pending.empty() || std::exchange(_isPosted, true)) return;
  _engine.Post([self = base::Ref(this)] {
    if (self) self->Deliver();
  });
}

bool NativeMessages::IsDue(const PendingMessage& pending) const {
  return pending.frame <= _engine.FrameNumber() && pending.time <= _engine.GetRuntime().clock->Monotonic();
}

void NativeMessages::Deliver() {
  const base::Ref self(this);  // a message may end the game and destroy this object
  while (self) {
    const auto next =
        std::ranges::find_if(_pending, [this](const PendingMessage& each) { return IsDue(each); });
    if (next == _pending.end()) break;
    const PendingMessage due = std::move(*next);
    _pending.erase(next);
    engine::RunSafely("NativeMessages." + due.message, [&] {
      if (_handler) _handler(due.message, due.data);
    });
  }
  if (self) _isPosted = false;
}

}  // namespace platform
