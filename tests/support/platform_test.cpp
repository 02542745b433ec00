#include "tests/support/platform_test.h"

namespace test {

PlatformTest::PlatformTest(engine::EngineSettings settings) : GameTest(std::move(settings)) {
  engine::RegisterEngineTypes(_engine.GetTypes());
  platform::RegisterPlatformTypes(_engine.GetTypes());
  _engine.GetRenderer().DrawOnlyForScreenshots(true);
  _services.Initialize();
}

void PlatformTest::SendDeviceMessage(std::string message, std::string data) {
  _native.SendMessage(std::move(message), std::move(data));
  RunFrames(1);
}

std::vector<std::string> PlatformTest::TakeCalls(std::string_view beginning) {
  std::vector<std::string> texts;
  for (const platform::NativeCall& call : _native.TakeCalls())
    if (call.method.starts_with(beginning)) texts.push_back(call.ToString());
  return texts;
}

}  // namespace test
