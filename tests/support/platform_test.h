// A test with a container and the stand-in for the native modules, in which services of the platform run.
//
//   auto& utils = Bind(std::make_unique<VardUtils>());   // started at once
//   Tell("EContactSupport");                             // heard before this returns
//   EXPECT_THAT(TakeCalls("Rate."), ElementsAre("Rate.RateInit()"));
#pragma once

#include <gmock/gmock.h>

#include "core/services/project_context.h"
#include "engine/draw/renderer.h"
#include "engine/engine_types.h"
#include "platform/native/native_setup.h"
#include "platform/platform_types.h"
#include "tests/support/events.h"
#include "tests/support/game_test.h"

namespace test {

class PlatformTest : public GameTest {
 protected:
  explicit PlatformTest(engine::EngineSettings settings = {});

  // Under its own class and, if named, a base.
  template <class... Base, class Service>
  Service& Bind(std::unique_ptr<Service> service) {
    if constexpr (sizeof...(Base) > 0)
      return _services.BindWithImplementation<Base...>(std::move(service));
    else
      return _services.Bind(std::move(service));
  }
  void Tell(std::string message, std::string data = "");

  // The calls whose names begin so; those before them are forgotten, too.
  std::vector<std::string> TakeCalls(std::string_view beginning);

  core::ProjectContext _project;
  core::ContextBase& _services = _project.Services();
  platform::NativeStandIn& _native = platform::BindNativeStandIn(_services, _engine);
};

}  // namespace test
