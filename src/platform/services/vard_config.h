// The remote configuration. If it was made for another version of the game, the game first waits up to three
// seconds for a newer one.
#pragma once

#include "core/services/initialize.h"
#include "core/settings/config_controller.h"
#include "engine/motion/routine.h"
#include "platform/native/vard_dispatcher.h"

namespace platform {

// Thrown if remote data is read before it has arrived, which is a programming error.
struct VardInitializationException : std::logic_error {
  using logic_error::logic_error;
};

class VardConfig final : public core::EInitializeBase, public core::IConfigController {
 public:
  VardConfig();
  ~VardConfig() override { _timeout.Stop(); }

  std::vector<core::TypeKey> Dependencies() const override;
  bool IsConfigLoaded() const override { return _isReceived && !_waitsForNewerConfig; }
  std::string GetParamDictionaryJson() const override { return _configText; }

 private:
  void OnInitialize() override;
  void OnConfigUpdated(std::string text);
  void StopWaitingForNewerConfig();
  void InvokeConfigUpdate();
  const core::Json* FindValue(std::string_view key) const override;
  void ReportUnreadable(std::string_view key) const override;

  NativeListener _native;
  engine::RoutineHandle _timeout;
  bool _waitsForNewerConfig = true;
  bool _isReceived = false;
  std::string _configText;
  core::Json _values;
};

}  // namespace platform
