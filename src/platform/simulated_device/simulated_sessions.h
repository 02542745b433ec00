// Counts the player's sessions. A new one starts after more than a minute in the background. On a desktop,
// where a window can stay open for days, it also starts with the first input after an hour without any.
#pragma once

#include "base/signal.h"
#include "platform/simulated_device/simulated_messages.h"
#include "platform/simulated_device/simulated_storage.h"

namespace platform {

class SimulatedSessions {
 public:
  SimulatedSessions(engine::Engine& engine, SimulatedMessages& messages, SimulatedStorage& storage);

  void Initialize() { _sessionNumber = _storage.StartNewSession(); }
  int Current() const { return _sessionNumber; }
  // Sends the first message about the current session. Call this when the game's services have subscribed.
  // Only the first call has an effect.
  void Start();

 private:
  void OnPause(bool isPaused);
  void OnActivity();
  void StartNextSession();
  double Now() const;
  void SendState(std::string_view state);
  std::string MakeStateJson(std::string_view state) const;

  engine::Engine& _engine;
  SimulatedMessages& _messages;
  SimulatedStorage& _storage;
  int _sessionNumber = 0;
  bool _isStarted = false;
  double _pauseTime = 0;
  double _lastActivityTime;
  base::Subscription _pauseChanged, _focusChanged, _frameEnding;
};

}  // namespace platform
