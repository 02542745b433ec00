// A fixture with a service container and a simulated device, to test the services of the module `platform`.
//
//   auto& utils = Bind(std::make_unique<VardUtils>());   // the service starts immediately
//   SendDeviceMessage("EContactSupport");                // sends a message from the device and runs a frame
//   EXPECT_THAT(TakeCalls("Rate."), ElementsAre("Rate.RateInit()"));
#pragma once

#include <gmock/gmock.h>

#include "core/services/project_context.h"
#include "engine/draw/renderer.h"
#include "engine/engine_types.h"
#include "platform/platform_types.h"
#include "platform/simulated_device/bind_simulated_device.h"
#include "tests/support/events.h"
#include "tests/support/game_test.h"

namespace test {

class PlatformTest : public GameTest {
 protected:
  explicit PlatformTest(engine::EngineSettings settings = {});

  // Adds a service under its own type and, if `Base` is given, also under that type.
  template <class... Base, class Service>
  Service& Bind(std::unique_ptr<Service> service) {
    if constexpr (sizeof...(Base) > 0)
      return _services.BindWithImplementation<Base...>(std::move(service));
    else
      return _services.Bind(std::move(service));
  }
  void SendDeviceMessage(std::string message, std::string data = "");

  // Returns the calls to the simulated device whose names begin with `beginning`, and forgets all recorded
  // calls.
  std::vector<std::string> TakeCalls(std::string_view beginning);

  core::ProjectContext _project;
  core::ContextBase& _services = _project.Services();
  platform::SimulatedDevice& _native = platform::BindSimulatedDevice(_services, _engine);
};

}  // namespace test
