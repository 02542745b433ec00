// While an object of this class exists, the simulated device reports that its disk is full.
#pragma once

#include "core/services/project_context.h"
#include "platform/simulated_device/simulated_device.h"

namespace test {

class FullDisk final : public platform::INativeLayer {
 public:
  FullDisk() { SetNativeLayer(*this); }
  ~FullDisk() override { SetNativeLayer(_real); }

 private:
  static void SetNativeLayer(INativeLayer& layer) {
    core::ContextBase& services = core::ProjectContext::Current()->Services();
    services.Unbind(core::TypeKey::Of<INativeLayer>());
    services.BindExisting<INativeLayer>(layer);
  }
  platform::NativeValue Call(std::string_view module, std::string_view method,
                             std::span<const platform::NativeValue> arguments) override {
    if (method == "GetAvailableDiskMemoryBytes") return std::int64_t{0};
    return _real.Call(module, method, arguments);
  }

  INativeLayer& _real = core::ProjectContext::Get<INativeLayer>();
};

}  // namespace test
