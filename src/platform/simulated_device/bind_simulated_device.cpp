#include "platform/simulated_device/bind_simulated_device.h"

#include "engine/content/assets.h"
#include "platform/analytics/native_analytics.h"
#include "platform/services/vard_crashlytics.h"

namespace platform {

SimulatedDevice& BindSimulatedDevice(core::ContextBase& services, engine::Engine& engine,
                                     const base::Path& overrides) {
  const auto readAsset = [&engine](const std::string& name) { return engine.GetAssets().ReadText(name); };
  return BindSimulatedDevice(services, engine, LoadDeviceScript(readAsset, overrides));
}

SimulatedDevice& BindSimulatedDevice(core::ContextBase& services, engine::Engine& engine,
                                     DeviceScript script) {
  SimulatedDevice& native = services.BindWithImplementation<INativeLayer>(
      std::make_unique<SimulatedDevice>(engine, std::move(script)));
  services.Bind<core::IAnalyticsEvents>(std::make_unique<NativeAnalytics>());
  services.Bind(std::make_unique<VardCrashlytics>());
  return native;
}

}  // namespace platform
