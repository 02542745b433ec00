// A test with its own engine, which uses the game's assets and an empty folder for the player's files. By
// default, it draws off-screen and has a simulated clock. An error in the log fails the test, unless the test
// has announced it.
//
//   using CellTest = test::GameTest;
//   TEST_F(CellTest, …) { _root.AddChild("cell"); RunFrames(3); _log.Expect("Cell.OnUpdate"); … }
#pragma once

#include <gtest/gtest.h>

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

// Creates an engine that is never destroyed. It keeps the graphics drivers loaded, because loading them again
// takes longer than most tests.
void KeepDriversLoaded();

// Returns the default start time of tests: Tuesday, 10 March 2026, 10:00 UTC.
base::DateTime FirstMorning();

class GameTest : public testing::Test {
 protected:
  explicit GameTest(engine::EngineSettings settings = {}) : _engine(Begin(std::move(settings))) {}
  // Destroys all components before the members of the derived test, because components may use these members.
  // The engine is destroyed after them.
  void TearDown() override { _engine.GetScenes().CloseAll(); }

  void RunFrames(int count);
  void RunSeconds(double seconds) { RunFrames(static_cast<int>(seconds * 60 + 0.5)); }
  // Runs frames until the condition is true. Throws an exception after `maxSeconds` of game time.
  void RunUntil(std::string_view what, const std::function<bool()>& condition, double maxSeconds = 60);
  // Puts the game into the background, lets this time pass without frames, and returns to the game.
  void GoAway(double seconds);
  // Saves a screenshot as PNG in the folder that the environment variable SUDOKU_PICTURES names. Does nothing
  // if the variable isn't set.
  void Shoot(const std::string& name);

 private:
  engine::Engine& Begin(engine::EngineSettings settings);
  const core::TemporaryFolder _temporary;

 protected:
  const base::Path& _folder = _temporary.path;
  LogWatch _log;

 private:
  std::unique_ptr<engine::Engine> _owned;

 protected:
  engine::Engine& _engine;
  engine::Node& _root = _engine.GetScenes().PersistentRoot();
};

}  // namespace test
