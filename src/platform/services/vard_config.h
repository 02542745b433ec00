// The remote configuration. One that was made for this version of the game holds at once; any other is held
// back for three seconds after the start, so that a newer one can take its place before anybody reads it.
#pragma once

#include "core/services/initialize.h"
#include "core/settings/config_controller.h"
#include "engine/motion/routine.h"
#include "platform/native/vard_dispatcher.h"

namespace platform {

// A programming error: remote data was asked for before it had come.
struct VardInitializationException : std::logic_error {
  using logic_error::logic_error;
};

class VardConfig final : public core::EInitializeBase, public core::IConfigController {
 public:
  VardConfig();
  ~VardConfig() override { _wait.Stop(); }

  std::vector<core::TypeKey> Dependencies() const override;
  bool IsConfigLoaded() const override { return _isReceived && !_isHeldBack; }
  std::string GetParamDictionaryJson() const override { return _text; }

 private:
  void OnInitialize() override;
  void OnConfigUpdated(std::string text);
  void InvokeConfigUpdate();
  const core::Json* FindValue(std::string_view key) const override;
  void ReportUnreadable(std::string_view key) const override;

  NativeListener _native;
  engine::RoutineHandle _wait;
  bool _isHeldBack = true;
  bool _isReceived = false;
  std::string _text;
  core::Json _values;
};

}  // namespace platform
