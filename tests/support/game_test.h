// A test with an engine of its own, off-screen and with the stepped clock, the game's assets and an empty
// folder for the player's files. An error in the log that was not announced fails it.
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

// An engine that lives as long as the program and keeps the drivers of the drawing loaded, for loading them
// takes longer than most tests.
void KeepDriversLoaded();

// When tests begin, unless they say otherwise: Tuesday, 10 March 2026, 10:00 UTC.
base::DateTime FirstMorning();

class GameTest : public testing::Test {
 protected:
  explicit GameTest(engine::EngineSettings settings = {}) : _engine(Begin(std::move(settings))) {}
  // Components end before the test's own members, which they may talk to; the engine ends after them.
  void TearDown() override { _engine.GetScenes().CloseAll(); }

  void RunFrames(int count);
  void RunSeconds(double seconds) { RunFrames(static_cast<int>(seconds * 60 + 0.5)); }
  // Ends the test when that takes longer, in the game's time.
  void RunUntil(std::string_view what, const std::function<bool()>& isSo, double atMost = 60);
  // As the driver's `away`.
  void GoAway(double seconds);
  // A picture of the screen, in the folder that the variable SUDOKU_PICTURES names; without it none.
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
