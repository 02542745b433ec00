// A test with an engine of its own, off-screen and with the stepped clock, the game's assets and an empty
// folder for the player's files. An error in the log that was not announced fails it.
//
//   using CellTest = test::GameTest;
//   TEST_F(CellTest, …) { _root.AddChild("cell"); RunFrames(3); _log.Expect("Cell.OnUpdate"); … }
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <memory>
#include <utility>

#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/scene/node.h"
#include "engine/scene/scenes.h"
#include "tests/support/folders.h"
#include "tests/support/log_watch.h"
#include "tests/support/programs_folder.h"

namespace test {

// An engine that lives as long as the program and keeps the drivers of the drawing loaded, for loading them
// takes longer than most tests.
inline void KeepDriversLoaded() {
  static engine::Engine* const keeper = [] {
    auto made =
        std::make_unique<engine::Engine>(engine::EngineSettings{.dataFolder = test::ProgramsFolder()});
    made->Frame();
    return made.release();
  }();
  (void)keeper;
}

class GameTest : public testing::Test {
 protected:
  explicit GameTest(engine::EngineSettings settings = {}) : _engine(Begin(std::move(settings))) {}
  ~GameTest() override {
    _owned.reset();
    std::error_code ignored;
    std::filesystem::remove_all(_folder, ignored);
  }
  // Components end before the test's own members, which they may talk to; the engine ends after them.
  void TearDown() override { _engine.GetScenes().CloseAll(); }

  void RunFrames(int count) {
    for (int i = 0; i < count; ++i) _engine.Frame();
  }
  // A picture of the screen, in the folder that the variable SUDOKU_PICTURES names; without it none.
  void Shoot(const std::string& name) {
    const char* folder = std::getenv("SUDOKU_PICTURES");
    if (!folder) return;
    RunFrames(1);
    EXPECT_TRUE(_engine.GetRenderer().SaveScreen(base::Path(folder) / (name + ".png")));
  }

 private:
  engine::Engine& Begin(engine::EngineSettings settings) {
    KeepDriversLoaded();
    const testing::TestInfo& info = *testing::UnitTest::GetInstance()->current_test_info();
    // The same tests may run in several processes at once.
    _folder = base::Path(testing::TempDir()) /
              (std::string(info.test_suite_name()) + "." + info.name() + "." + std::to_string(getpid()));
    std::filesystem::remove_all(_folder);
    settings.dataFolder = _folder;
    if (settings.assetsFolder.empty()) settings.assetsFolder = test::AssetsFolder();
    if (settings.seed == 0) settings.seed = 1;
    _owned = std::make_unique<engine::Engine>(std::move(settings));
    _log.Attach(_owned->GetRuntime());
    return *_owned;
  }

 protected:
  base::Path _folder;
  LogWatch _log;

 private:
  std::unique_ptr<engine::Engine> _owned;

 protected:
  engine::Engine& _engine;
  engine::Node& _root = _engine.GetScenes().PersistentRoot();
};

}  // namespace test
