// A fixture with its own engine, which uses the game's assets and an empty folder for the player's files. By
// default, it draws off-screen and has a simulated clock. An error in the log fails the test, unless the test
// has called `_log.Expect` for it.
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

// Creates an engine that is never destroyed, to keep the graphics drivers loaded. Loading them again would
// take longer than most tests.
void KeepGraphicsDriversLoaded();

// Returns the time at which tests start by default: Tuesday, 10 March 2026, 10:00 UTC.
base::DateTime DefaultStartTime();

class GameTest : public testing::Test {
 protected:
  explicit GameTest(engine::EngineSettings settings = {}) : _engine(CreateEngine(std::move(settings))) {}
  // Destroys all components before the members of the derived fixture, because components may still use these
  // members. The engine is destroyed last.
  void TearDown() override { _engine.GetScenes().CloseAll(); }

  void RunFrames(int count);
  void RunSeconds(double seconds) { RunFrames(static_cast<int>(seconds * 60 + 0.5)); }
  // Runs frames until `condition` returns true. Throws an exception, whose message contains `description`,
  // after `maxSeconds` of game time.
  void RunUntil(std::string_view description, const std::function<bool()>& condition, double maxSeconds = 60);
  // Puts the game in the background, advances the clock by `seconds` without running frames, and returns to
  // the game.
  void StayInBackground(double seconds);
  // Saves a PNG screenshot in the folder given by the environment variable SUDOKU_PICTURES. Does nothing if
  // the variable isn't set.
  void SaveScreenshot(const std::string& name);

 private:
  engine::Engine& CreateEngine(engine::EngineSettings settings);
  const core::TemporaryFolder _temporary;

 protected:
  const base::Path& _folder = _temporary.path;
  LogWatch _log;

 private:
  std::unique_ptr<engine::Engine> _ownedEngine;

 protected:
  engine::Engine& _engine;
  engine::Node& _root = _engine.GetScenes().PersistentRoot();
};

}  // namespace test
