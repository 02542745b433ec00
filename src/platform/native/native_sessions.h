// Counts the player's sessions. A session continues if the player returns after at most a minute in the
// background. A desktop window can stay open for days, so a new session also starts with the first input or
// focus after an hour without either.
#pragma once

#include "base/signal.h"
#include "platform/native/native_memory.h"
#include "platform/native/native_messages.h"

namespace platform {

class NativeSessions {
 public:
  NativeSessions(engine::Engine& engine, NativeMessages& messages, NativeMemory& memory);

  void Initialize() { _current = _memory.CountSession(); }
  int Current() const { return _current; }
  // Reports the current session as started. No messages about sessions are sent before this call, so that the
  // game's services have time to subscribe. Only the first call has an effect.
  void Start();

 private:
  void OnPause(bool isPaused);
  void OnPlayerSeen();
  void BeginNext();
  double Now() const;
  void Tell(std::string_view state);
  std::string Describe(std::string_view state) const;

  engine::Engine& _engine;
  NativeMessages& _messages;
  NativeMemory& _memory;
  int _current = 0;
  bool _isStarted = false;
  double _pausedAt = 0;
  double _lastSeenAt;
  base::Subscription _paused, _focus, _frames;
};

}  // namespace platform
