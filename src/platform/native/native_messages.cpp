#include "platform/native/native_messages.h"

#include <algorithm>

#include "base/scope.h"
#include "engine/engine.h"

namespace platform {

NativeMessages::NativeMessages(engine::Engine& engine)
    : _engine(engine), _frameEnding(engine.FrameEnding.Subscribe(base::Guarded([this] { Post(); }))) {}

void NativeMessages::Answer(std::string message, std::string data, float delay) {
  const double now = _engine.GetRuntime().clock->Monotonic();
  _waiting.push_back({std::move(message), std::move(data), _engine.FrameNumber() + 1, now + delay});
  Post();
}

void NativeMessages::Tell(std::string message, std::string data) {
  const std::uint32_t frame = _engine.FrameNumber();
  for (Waiting& earlier : _waiting) earlier.frame = std::min(earlier.frame, frame);
  _waiting.push_back({std::move(message), std::move(data), frame});
  Post();
}

// An action that posts itself again would run for ever, so what has to wait is posted by the frame's end.
void NativeMessages::Post() {
  if (_waiting.empty() || std::exchange(_isPosted, true)) return;
  _engine.Post([self = base::Ref(this)] {
    if (self) self->Deliver();
  });
}

bool NativeMessages::IsDue(const Waiting& waiting) const {
  return waiting.frame <= _engine.FrameNumber() && waiting.time <= _engine.GetRuntime().clock->Monotonic();
}

void NativeMessages::Deliver() {
  const base::Ref self(this);  // a message may end the game
  while (self) {
    const auto next = std::ranges::find_if(_waiting, [this](const Waiting& each) { return IsDue(each); });
    if (next == _waiting.end()) break;
    const Waiting due = std::move(*next);
    _waiting.erase(next);
    engine::Guard("NativeMessages." + due.message, [&] {
      if (_handler) _handler(due.message, due.data);
    });
  }
  if (self) _isPosted = false;
}

}  // namespace platform
