// Counts the player's sessions by the application's comings and goings: whoever is back within a minute
// goes on with the old one. A window that stays open has no such break; there the player's return to it, or
// their first touch, begins the next session after an hour without either.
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
  // By then everybody listens. Once; from then on the application's pauses count.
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
  double _leftAt = 0;
  double _seenAt;
  base::Subscription _paused, _focus, _frames;
};

}  // namespace platform
