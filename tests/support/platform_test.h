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
  explicit PlatformTest(engine::EngineSettings settings = {}) : GameTest(std::move(settings)) {
    engine::RegisterEngineTypes(_engine.GetTypes());
    platform::RegisterPlatformTypes(_engine.GetTypes());
    _engine.GetRenderer().DrawOnlyWhenRead(true);
    _services.Initialize();
  }

  // Under its own class and, if named, a base.
  template <class... Base, class Service>
  Service& Bind(std::unique_ptr<Service> service) {
    if constexpr (sizeof...(Base) > 0)
      return _services.BindWithImplementation<Base...>(std::move(service));
    else
      return _services.Bind(std::move(service));
  }
  void Tell(std::string message, std::string data = "") {
    _native.Tell(std::move(message), std::move(data));
    RunFrames(1);
  }
  // Away from the game, as the driver's command does it.
  void GoAway(double seconds) {
    _engine.SetFocus(false);
    _engine.SetPaused(true);
    RunFrames(1);
    static_cast<base::SteppedClock&>(*_engine.GetRuntime().clock).Advance(seconds);
    _engine.SetPaused(false);
    _engine.SetFocus(true);
    RunFrames(1);
  }

  // The calls whose names begin so; those before them are forgotten, too.
  std::vector<std::string> TakeCalls(std::string_view beginning) {
    std::vector<std::string> texts;
    for (const platform::NativeCall& call : _native.TakeCalls())
      if (call.method.starts_with(beginning)) texts.push_back(call.ToString());
    return texts;
  }

  core::ProjectContext _project;
  core::ContextBase& _services = _project.Services();
  platform::NativeStandIn& _native = platform::BindNativeStandIn(_services, _engine);
};

}  // namespace test
