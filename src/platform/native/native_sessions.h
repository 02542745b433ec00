// Counts the player's sessions by the application's comings and goings: whoever is back within a minute
// goes on with the old one. A window that stays open has no such break, neither behind others nor while the
// computer sleeps; there an hour without the player ends a session.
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
  void OnFrame();
  void BeginNext();
  double Now() const;
  void Tell(std::string_view state);
  std::string Describe(std::string_view state) const;

  engine::Engine& _engine;
  NativeMessages& _messages;
  NativeMemory& _memory;
  int _current = 0;
  bool _isStarted = false;
  bool _hasFocus = true;
  double _seenAt;  // when the player was last there
  base::Subscription _paused, _focus, _frames;
};

}  // namespace platform
