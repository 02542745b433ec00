// Adds the simulated device to the service container, together with the services for analytics and crash
// reports. Must run before any other service is added. `overrides` can change the device's behaviour, see
// LoadDeviceScript(), whose exceptions are passed on.
//
//   SimulatedDevice& native = BindSimulatedDevice(project.Services(), engine);
#pragma once

#include "core/services/context.h"
#include "platform/simulated_device/simulated_device.h"

namespace platform {

SimulatedDevice& BindSimulatedDevice(core::ContextBase& services, engine::Engine& engine,
                                     const base::Path& overrides = {});
SimulatedDevice& BindSimulatedDevice(core::ContextBase& services, engine::Engine& engine,
                                     DeviceScript script);

}  // namespace platform
