#include "platform/simulated_device/simulated_sessions.h"

#include "base/scope.h"
#include "engine/engine.h"
#include "engine/input/input.h"

namespace platform {

namespace {
constexpr double MaxBackgroundSeconds = 60;  // how long a session survives in the background, in seconds
// How long the window may stay open without any input and without gaining focus, in seconds.
constexpr double MaxInactiveSeconds = 3600;
constexpr std::string_view SessionMessage = "ELSessionStateChanged";
constexpr std::string_view SessionStarted = "started", SessionEnded = "stopped";
constexpr std::string_view SessionMayEnd = "may_stop", SessionContinues = "merged";
constexpr std::string_view ApplicationMessage = "ELApplicationStateChanged";
}  // namespace

SimulatedSessions::SimulatedSessions(engine::Engine& engine, SimulatedMessages& messages,
                                     SimulatedStorage& storage)
    : _engine(engine),
      _messages(messages),
      _storage(storage),
      _lastActivityTime(Now()),
      _pauseChanged(
          engine.PauseChanged.Subscribe(base::CatchExceptions([this](bool isPaused) { OnPause(isPaused); }))),
      _focusChanged(engine.FocusChanged.Subscribe(base::CatchExceptions([this](bool hasFocus) {
        if (hasFocus) OnActivity();
      }))),
      _frameEnding(engine.FrameEnding.Subscribe(base::CatchExceptions([this] {
        if (_engine.GetInput().IsAnythingPressed()) OnActivity();
      }))) {}

double SimulatedSessions::Now() const {
  return _engine.GetRuntime().clock->MonotonicWithSleep();
}

std::string SimulatedSessions::MakeStateJson(std::string_view state) const {
  return core::Json(core::Json::Object{{"state", std::string(state)}, {"id", _sessionNumber}}).ToText();
}

void SimulatedSessions::Start() {
  if (_isStarted) return;
  _isStarted = true;
  _messages.SendResponse(std::string(SessionMessage), MakeStateJson(SessionStarted));
}

void SimulatedSessions::SendState(std::string_view state) {
  if (_isStarted) _messages.SendMessage(std::string(SessionMessage), MakeStateJson(state));
}

void SimulatedSessions::StartNextSession() {
  SendState(SessionEnded);
  _sessionNumber = _storage.StartNewSession();
  SendState(SessionStarted);
  // The engine reports separately that the pause has ended and that the focus has returned. Start only one
  // session for both.
  _pauseTime = _lastActivityTime = Now();
}

void SimulatedSessions::OnPause(bool isPaused) {
  _messages.SendMessage(std::string(ApplicationMessage),
                        isPaused ? R"({"state":"background"})" : R"({"state":"foreground"})");
  if (isPaused) {
    _pauseTime = Now();
    SendState(SessionMayEnd);
  } else if (Now() - _pauseTime <= MaxBackgroundSeconds) {
    SendState(SessionContinues);
  } else {
    StartNextSession();
  }
}

void SimulatedSessions::OnActivity() {
  if (Now() - _lastActivityTime > MaxInactiveSeconds) StartNextSession();
  _lastActivityTime = Now();
}

}  // namespace platform
