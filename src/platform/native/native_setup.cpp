#include "platform/native/native_setup.h"

#include "engine/content/assets.h"
#include "platform/analytics/native_analytics.h"
#include "platform/services/vard_crashlytics.h"

namespace platform {

NativeStandIn& BindNativeStandIn(core::ContextBase& services, engine::Engine& engine,
                                 const base::Path& laidOver) {
  const std::string shipped = engine.GetAssets().ReadText("config/native").value_or("{}");
  const auto text = laidOver.empty() ? std::optional(std::string()) : base::ReadText(laidOver);
  if (!text) throw std::runtime_error(laidOver.string() + ": cannot be read");
  std::string error;
  auto script = ReadNativeScript(shipped, *text, &error);
  if (!script)
    throw std::runtime_error((laidOver.empty() ? "config/native" : laidOver.string()) + ": " + error);
  return BindNativeStandIn(services, engine, *std::move(script));
}

NativeStandIn& BindNativeStandIn(core::ContextBase& services, engine::Engine& engine, NativeScript script) {
  NativeStandIn& native = services.BindWithImplementation<INativeLayer>(
      std::make_unique<NativeStandIn>(engine, std::move(script)));
  services.Bind<core::IAnalyticsEvents>(std::make_unique<NativeAnalytics>());
  services.Bind(std::make_unique<VardCrashlytics>());
  return native;
}

}  // namespace platform
