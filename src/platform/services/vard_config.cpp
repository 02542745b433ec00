/*
 * Receives the configuration as JSON text from the native module, and decides when the game may
 * read it. OnConfigUpdated() stores each text that arrives, and InvokeConfigUpdate() announces it
 * once the wait for a newer one is over. The wait ends when a config for this version of the game
 * arrives or when the timeout runs out.
 */
#include "platform/services/vard_config.h"

#include <algorithm>

#include "base/terms/constants.h"
#include "core/scene/frames.h"
#include "platform/analytics/handled_exception.h"
#include "platform/native/android_invoker.h"
#include "platform/services/vard_app_controller.h"

namespace platform {

namespace {
constexpr float NewerConfigTimeout = 3;  // seconds of real time

void ReportInvalidConfig(HandledExceptionReason reason, std::optional<std::string> object,
                         std::string message) {
  WrappersException("[config]", reason, std::move(object), std::move(message));
}
}  // namespace

// The time counts from construction, not from OnInitialize(). If it runs out before any config has
// arrived, nothing is announced yet, but the next config is accepted whatever its version.
VardConfig::VardConfig()
    : _timeout(core::InvokeAction([this] { StopWaitingForNewerConfig(); }, NewerConfigTimeout,
                                  core::RealTime::Yes)) {}

std::vector<core::TypeKey> VardConfig::Dependencies() const {
  return core::Types<VardAppController>();
}

void VardConfig::OnInitialize() {
  _native.On("EConfigReceived", [this](const core::Json& data) {
    const core::Json& text = data.Get("config");
    // A null config is treated as empty text and reported as missing. Other types are ignored.
    if (data.IsObject() && (text.IsText() || text.IsNull())) OnConfigUpdated(text.AsText().value_or(""));
  });
  AndroidInvoker::CallStatic(AndroidModule::Config, "ConfigInit");
}

void VardConfig::OnConfigUpdated(std::string text) {
  std::string error = "no JSON object";
  _values = core::Json::Parse(text, &error).value_or(core::Json());
  if (text.empty())
    ReportInvalidConfig(HandledExceptionReason::no_data, std::nullopt, "empty config json from module");
  else if (!_values.IsObject())
    ReportInvalidConfig(HandledExceptionReason::parse_error, "_configJson", error);
  // Only the text of a JSON object is kept. Invalid text still counts as received: it has no
  // version, so it doesn't end the wait, but after the timeout the service starts without values.
  _configText = _values.IsObject() ? std::move(text) : "";
  _isReceived = true;

  const core::Json& version = _values.Get("config_app_version");
  const bool isForThisVersion = version.IsText() && version.AsText() == base::ModuleConstants::Version;
  if (isForThisVersion) {
    // A config for another version leaves the timer running, and InvokeConfigUpdate() holds it
    // back until then.
    _timeout.Stop();
    _waitsForNewerConfig = false;
  }
  InvokeConfigUpdate();
}

void VardConfig::StopWaitingForNewerConfig() {
  _waitsForNewerConfig = false;
  InvokeConfigUpdate();
}

void VardConfig::InvokeConfigUpdate() {
  if (!IsConfigLoaded()) return;
  // This must come before the signal, because FindValue() throws until the service is initialized.
  // Later configs only raise the signal.
  if (!IsInitialized()) SetInitialized();
  ConfigUpdated.Invoke();
}

// Keys are case-sensitive here, so don't use Json::Find(), which may ignore case.
const core::Json* VardConfig::FindValue(std::string_view key) const {
  if (!IsInitialized()) throw VardInitializationException("Wait for ConfigUpdated event");
  const core::Json::Object& members = _values.Members();
  const auto found = std::ranges::find(members, key, &std::pair<std::string, core::Json>::first);
  return found == members.end() ? nullptr : &found->second;
}

void VardConfig::ReportUnreadable(std::string_view key) const {
  ReportInvalidConfig(HandledExceptionReason::parse_error, std::string(key),
                      "the value doesn't have the expected type");
}

}  // namespace platform
