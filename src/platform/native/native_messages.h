// What the native side has to tell, until the game hears it: in order, on the main thread, in the step of a
// frame that runs posted actions, and never inside a call. An answer comes in the frame after the question.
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

class NativeMessages : public base::Tracked {
 public:
  explicit NativeMessages(engine::Engine& engine);

  void SetHandler(NativeMessageHandler handler) { _handler = std::move(handler); }
  // Heard in the next frame at the earliest; with a delay, that many seconds later.
  void Answer(std::string message, std::string data, float delay = 0);
  // What happens by itself is heard as soon as possible, also in the frame under way: there may be none
  // after it. Answers from before it come first.
  void Tell(std::string message, std::string data);

 private:
  struct Waiting {
    std::string message;
    std::string data;
    std::uint32_t frame = 0;  // not before it
    double time = 0;          // nor before that
  };
  bool IsDue(const Waiting& waiting) const;
  void Post();
  void Deliver();

  engine::Engine& _engine;
  NativeMessageHandler _handler;
  std::deque<Waiting> _waiting;
  bool _isPosted = false;
  base::Subscription _frameEnding;
};

}  // namespace platform
