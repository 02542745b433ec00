#include "platform/native/native_sessions.h"

#include "base/scope.h"
#include "engine/engine.h"

namespace platform {

namespace {
constexpr double LongestBreak = 60;  // seconds
constexpr std::string_view SessionMessage = "ELSessionStateChanged";
constexpr std::string_view ApplicationMessage = "ELApplicationStateChanged";
}  // namespace

NativeSessions::NativeSessions(engine::Engine& engine, NativeMessages& messages, NativeMemory& memory)
    : _engine(engine),
      _messages(messages),
      _memory(memory),
      _paused(engine.PauseChanged.Subscribe(base::Guarded([this](bool isPaused) { OnPause(isPaused); }))) {}

std::string NativeSessions::Describe(std::string_view state) const {
  return core::Json(core::Json::Object{{"state", std::string(state)}, {"id", _current}}).ToText();
}

void NativeSessions::Start() {
  if (std::exchange(_isStarted, true)) return;
  _messages.Answer(std::string(SessionMessage), Describe("started"));
}

void NativeSessions::OnPause(bool isPaused) {
  const auto tell = [this](std::string_view state) {
    if (_isStarted) _messages.Tell(std::string(SessionMessage), Describe(state));
  };
  const double now = _engine.GetRuntime().clock->Monotonic();
  _messages.Tell(std::string(ApplicationMessage),
                 isPaused ? R"({"state":"background"})" : R"({"state":"foreground"})");
  if (isPaused) {
    _leftAt = now;
    tell("may_stop");
  } else if (now - _leftAt <= LongestBreak) {
    tell("merged");
  } else {
    tell("stopped");
    _current = _memory.CountSession();
    tell("started");
  }
}

}  // namespace platform
