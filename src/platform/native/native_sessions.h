// Counts the player's sessions. A session continues if the player returns after at most a minute in the
// background. A desktop window can stay open for days, so a new session also starts with the first input or
// focus after an hour without either.
#pragma once

#include "base/signal.h"
#include "platform/native/native_messages.h"
#include "platform/native/native_storage.h"

namespace platform {

class NativeSessions {
 public:
  NativeSessions(engine::Engine& engine, NativeMessages& messages, NativeStorage& storage);

  void Initialize() { _sessionNumber = _storage.StartNewSession(); }
  int Current() const { return _sessionNumber; }
  // Reports the current session as started. No messages about sessions are sent before this call, so that the
  // game's services have time to subscribe. Only the first call has an effect.
  void Start();

 private:
  void OnPause(bool isPaused);
  void OnActivity();
  void StartNextSession();
  double Now() const;
  void SendState(std::string_view state);
  std::string MakeStateJson(std::string_view state) const;

  engine::Engine& _engine;
  NativeMessages& _messages;
  NativeStorage& _storage;
  int _sessionNumber = 0;
  bool _isStarted = false;
  double _pauseTime = 0;
  double _lastActivityTime;
  base::Subscription _pauseChanged, _focusChanged, _frameEnding;
};

}  // namespace platform
