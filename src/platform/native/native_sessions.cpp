#include "platform/native/native_sessions.h"

#include "base/scope.h"
#include "engine/engine.h"
#include "engine/input/input.h"

namespace platform {

namespace {
constexpr double LongestBreak = 60;  // how long a session survives in the background, in seconds
// How long the window may stay open without any input and without gaining focus, in seconds.
constexpr double LongestAbsence = 3600;
constexpr std::string_view SessionMessage = "ELSessionStateChanged";
constexpr std::string_view ApplicationMessage = "ELApplicationStateChanged";
}  // namespace

NativeSessions::NativeSessions(engine::Engine& engine, NativeMessages& messages, NativeMemory& memory)
    : _engine(engine),
      _messages(messages),
      _memory(memory),
      _lastSeenAt(Now()),
      _paused(
          engine.PauseChanged.Subscribe(base::CatchExceptions([this](bool isPaused) { OnPause(isPaused); }))),
      _focus(engine.FocusChanged.Subscribe(base::CatchExceptions([this](bool hasFocus) {
        if (hasFocus) OnPlayerSeen();
      }))),
      _frames(engine.FrameEnding.Subscribe(base::CatchExceptions([this] {
        if (_engine.GetInput().IsAnythingPressed()) OnPlayerSeen();
      }))) {}

double NativeSessions::Now() const {
  return _engine.GetRuntime().clock->MonotonicWithSleep();
}

std::string NativeSessions::Describe(std::string_view state) const {
  return core::Json(core::Json::Object{{"state", std::string(state)}, {"id", _current}}).ToText();
}

void NativeSessions::Start() {
  if (std::exchange(_isStarted, true)) return;
  _messages.Answer(std::string(SessionMessage), Describe("started"));
}

void NativeSessions::Tell(std::string_view state) {
  if (_isStarted) _messages.Tell(std::string(SessionMessage), Describe(state));
}

void NativeSessions::BeginNext() {
  Tell("stopped");
  _current = _memory.CountSession();
  Tell("started");
  // The engine reports the end of a pause and the return of the focus separately. Both together must start
  // only one session.
  _pausedAt = _lastSeenAt = Now();
}

void NativeSessions::OnPause(bool isPaused) {
  _messages.Tell(std::string(ApplicationMessage),
                 isPaused ? R"({"state":"background"})" : R"({"state":"foreground"})");
  if (isPaused) {
    _pausedAt = Now();
    Tell("may_stop");
  } else if (Now() - _pausedAt <= LongestBreak) {
    Tell("merged");
  } else {
    BeginNext();
  }
}

void NativeSessions::OnPlayerSeen() {
  if (Now() - _lastSeenAt > LongestAbsence) BeginNext();
  _lastSeenAt = Now();
}

}  // namespace platform
