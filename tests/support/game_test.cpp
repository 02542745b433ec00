#include "tests/support/game_test.h"

#include <cstdlib>

namespace test {

void KeepGraphicsDriversLoaded() {
  [[maybe_unused]] static const engine::Engine* const neverDestroyed = [] {
    auto engine =
        std::make_unique<engine::Engine>(engine::EngineSettings{.dataFolder = test::SharedTemporaryFolder()});
    engine->Frame();
    return engine.release();
  }();
}

base::DateTime DefaultStartTime() {
  return {2026, 3, 10, 10, 0, 0, base::DateKind::Utc};
}

void GameTest::RunFrames(int count) {
  for (int i = 0; i < count; ++i) _engine.Frame();
}

void GameTest::RunUntil(std::string_view description, const std::function<bool()>& condition,
                        double maxSeconds) {
  const double maxFrames = maxSeconds * 60;
  for (int frames = 0; !condition(); ++frames) {
    if (frames >= maxFrames) throw std::runtime_error("timed out waiting for " + std::string(description));
    RunFrames(1);
  }
}

void GameTest::StayInBackground(double seconds) {
  _engine.SetFocus(false);
  _engine.SetPaused(true);
  RunFrames(1);
  static_cast<base::SimulatedClock&>(*_engine.GetRuntime().clock).Advance(seconds);
  _engine.SetPaused(false);
  _engine.SetFocus(true);
  RunFrames(1);
}

void GameTest::SaveScreenshot(const std::string& name) {
  const char* folder = std::getenv("SUDOKU_PICTURES");
  if (!folder) return;
  RunFrames(1);
  EXPECT_TRUE(_engine.GetRenderer().SaveScreen(base::Path(folder) / (name + ".png")));
}

engine::Engine& GameTest::CreateEngine(engine::EngineSettings settings) {
  KeepGraphicsDriversLoaded();
  settings.dataFolder = _folder;
  if (settings.assetsFolder.empty()) settings.assetsFolder = test::AssetsFolder();
  if (!settings.now) settings.now = DefaultStartTime();
  if (settings.seed == 0) settings.seed = 1;
  if (settings.language.empty()) settings.language = "en";
  _ownedEngine = std::make_unique<engine::Engine>(std::move(settings));
  _log.Attach(_ownedEngine->GetRuntime());
  return *_ownedEngine;
}

}  // namespace test
