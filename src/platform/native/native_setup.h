// Adds the simulated device to the service container, together with the services for analytics and crash
// reports. Call this before any other service is added. `overrides` is a script that changes the default
// behaviour, see LoadNativeScript(). Throws std::runtime_error with the file name and the reason if a script
// can't be read.
//
//   SimulatedDevice& native = BindSimulatedDevice(project.Services(), engine);
#pragma once

#include "core/services/context.h"
#include "platform/native/simulated_device.h"

namespace platform {

SimulatedDevice& BindSimulatedDevice(core::ContextBase& services, engine::Engine& engine,
                                     const base::Path& overrides = {});
SimulatedDevice& BindSimulatedDevice(core::ContextBase& services, engine::Engine& engine,
                                     NativeScript script);

}  // namespace platform
