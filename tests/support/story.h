// Plays the whole game with all its features like a player, beginning with an empty folder. Scenario tests
// tap what is visible, kill and restart the game, and let days pass.
//
//   using RankStory = test::StoryTest;
//   TEST_F(RankStory, KeepsItsPointsThroughAKill) {
//     Start({.config = "ads", .overlay = R"({"values": {"lives": 5}})"});
//     PlayAndWin("easy");
//     Kill();
//     Later(2 * test::Day);
//     setup.options = "--language de";
//     Start();
//     ToMenu();
//     EXPECT_EQ(Read("rank/points"), "120");
//   }
//
// If a step is impossible, the test ends and prints its line, the open windows and the visible text. It also
// fails if the game logs an error or a missing picture, text, character or window, unless the test has
// announced this log entry.
#pragma once

#include <gmock/gmock.h>

#include <functional>
#include <memory>
#include <optional>
#include <source_location>
#include <string>
#include <vector>

#include "base/date_time.h"
#include "base/files.h"
#include "base/geometry.h"
#include "core/json/json_value.h"

namespace engine {
class Engine;
}

namespace test {

struct Player;

constexpr double Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

struct StorySetup {
  // Name of a shipped configuration in assets/config/native/ that is merged into the default one, for example
  // "holiday".
  std::string config;
  // JSON in the format of assets/config/native.json, merged into the configuration above.
  std::string overlay;
  // Options of the command line, for example "--device tablet --language ar --theme 2 --zone +05:30".
  std::string options;
  // Sets the device with its safe area, the orientation, language and theme.
  const Player* player = nullptr;
  // The features of app/start_order.cpp that are started; std::nullopt means all.
  std::optional<std::vector<std::string>> features;
  std::function<void(engine::Engine&)> prepare;  // called before the game starts
};

struct Event {
  std::string name;
  core::Json parameters;
};

class Story {
 public:
  using Here = std::source_location;
  Story();
  ~Story();

  // --- starting and ending the game
  StorySetup setup;  // used by the next start
  // Starts the game and waits for the first window after the loading screen. Doesn't close popups.
  void Start(Here here = Here::current());
  void Start(StorySetup given, Here here = Here::current());
  void Launch();     // like Start, but doesn't run any frames
  void Kill();       // ends the game without saving, as if the system killed its process
  void KeepFiles();  // the next Kill restores the files as they are now
  void Quit();       // ends the game normally
  void KillAndStart(double secondsLater = Minute, Here here = Here::current());
  // Lets this time pass. If the game is running, it is in the background meanwhile.
  void Later(double seconds);
  // The time of the device in UTC. The first start is on Tuesday, 10 March 2026, 10:00. SetNow may only be
  // called while the game isn't running.
  base::DateTime Now() const;
  void SetNow(base::DateTime utc);

  // --- commands of `sudoku-drive`, see tools/README.md
  core::Json Do(const std::string& command, Here here = Here::current());
  // Returns why the command was refused, or an empty string if it was executed.
  std::string Refusal(const std::string& command);
  void Wait(double seconds);
  // Waits until the node can be tapped and doesn't move any more, taps it and waits again. Swipes a list if
  // the node is outside its visible part.
  void Tap(const std::string& name, double secondsAfterwards = 0.6, Here here = Here::current());
  void Back(double secondsAfterwards = 0.6);  // presses the Android back key

  // --- reading the screen; a node is found by its name, the end of its path, or its text
  std::string Screen() const;  // the id of the topmost window
  std::vector<std::string> Stack() const;
  bool Sees(const std::string& name) const;
  bool CanTap(const std::string& name) const;
  std::vector<std::string> Texts(const std::string& below = {}) const;
  // Returns the first visible text on or below the node, or an empty string.
  std::string Read(const std::string& name) const;
  base::Rect PlaceOf(const std::string& name, Here here = Here::current()) const;
  std::vector<Event> TakeEvents();  // the analytics events since the last call
  // Returns the parameters of the events with this name. The other events are lost.
  std::vector<core::Json> TakeEvents(const std::string& name);
  // Returns one text parameter of each event with this name. The other events are lost.
  std::vector<std::string> Reported(const std::string& name, const std::string& parameter);
  // Saves a screenshot in the folder that the environment variable SUDOKU_PICTURES names. Does nothing if the
  // variable isn't set.
  void Shoot(const std::string& name);

  // --- waiting; all times are seconds of game time
  void WaitUntil(const std::string& what, const std::function<bool()>& condition, double maxSeconds = 20,
                 Here here = Here::current());
  // Waits until the node is visible.
  void WaitFor(const std::string& name, double maxSeconds = 20, Here here = Here::current());
  void WaitForScreen(const std::string& id, double maxSeconds = 20, Here here = Here::current());

  // --- moving through the game; these functions close popups, tutorials and advertisements on their way
  // Waits for this screen, which must open by itself.
  void GetTo(const std::string& screenId, Here here = Here::current());
  void ToMenu(Here here = Here::current());  // from any screen
  void NewGame(const std::string& difficulty = "easy",
               Here here = Here::current());  // waits until the board is shown
  void Win(Here here = Here::current());      // wins the running level and waits for the next screen
  // Starts a level, wins it and waits for the win screen.
  void PlayAndWin(const std::string& difficulty = "easy", Here here = Here::current());

  // --- internals; find services with core::ProjectContext::Get
  engine::Engine& Engine() const;
  base::Path Folder() const;  // the player's folder
  // Announces one error or missing asset. `part` is a part of its message or of the place where it is logged.
  void ExpectError(std::string part);

 private:
  [[noreturn]] void Fail(const std::string& what, Here here) const;
  void End();
  bool CloseObstacle();
  void RepeatUntil(const std::string& what, const std::function<bool()>& isDone,
                   const std::function<void()>& step, Here here);

  struct Parts;
  std::unique_ptr<Parts> _parts;
};

class StoryTest : public testing::Test, public Story {};

}  // namespace test
