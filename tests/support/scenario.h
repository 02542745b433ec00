// Plays the complete game like a player, with all features and starting with an empty folder. Scenario tests
// tap what is visible, kill and restart the game, and let days pass.
//
//   using RankScenario = test::ScenarioTest;
//   TEST_F(RankScenario, KeepsItsPointsThroughAKill) {
//     Start({.config = "ads", .overlay = R"({"values": {"lives": 5}})"});
//     PlayAndWin("easy");
//     Kill();
//     StayAwayFor(2 * test::Day);
//     setup.options = "--language de";
//     Start();
//     ToMenu();
//     EXPECT_EQ(Read("plate/points"), "20/50");
//   }
//
// If a step is impossible, the test ends and prints the line of that step, the open windows and the visible
// text. The test also fails if the game logs an error or a missing picture, text, character or window, unless
// the test has announced that log entry.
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

struct ScenarioSetup {
  // The name of a shipped configuration in assets/config/native/, for example "holiday". It is merged into
  // the default configuration.
  std::string config;
  // JSON in the format of assets/config/native.json. It is merged into the configuration last.
  std::string overlay;
  // Command-line options, for example "--device tablet --language ar --theme 2 --zone +05:30".
  std::string options;
  // A sample player from players.h. If it is set, the game uses this player's device, orientation, language
  // and theme.
  const Player* player = nullptr;
  // The features to start, by their names in app/start_order.cpp. std::nullopt starts all of them.
  std::optional<std::vector<std::string>> features;
  std::function<void(engine::Engine&)> prepare;  // called before the game starts
};

struct Event {
  std::string name;
  core::Json parameters;
};

class Scenario {
 public:
  using SourceLocation = std::source_location;
  Scenario();
  ~Scenario();

  // --- starting and ending the game
  ScenarioSetup setup;  // used by the next start
  // Starts the game and waits for the first window after the loading screen. Leaves popups open.
  void Start(SourceLocation caller = SourceLocation::current());
  void Start(ScenarioSetup newSetup, SourceLocation caller = SourceLocation::current());
  void Launch();                     // like Start, but doesn't run any frames
  void Kill();                       // ends the game without saving, as if the operating system killed it
  void RestoreCurrentFilesOnKill();  // copies the files now; the next call to Kill restores them
  void Quit();                       // ends the game normally
  void KillAndStart(double secondsLater = Minute, SourceLocation caller = SourceLocation::current());
  // Advances the clock by `seconds`. If the game is running, it spends this time in the background.
  void StayAwayFor(double seconds);
  // The device time in UTC. The first start is on Tuesday, 10 March 2026, at 10:00. Only call `SetNow` while
  // the game isn't running.
  base::DateTime Now() const;
  void SetNow(base::DateTime utc);

  // --- commands of `sudoku-drive`, see tools/README.md
  core::Json Do(const std::string& command, SourceLocation caller = SourceLocation::current());
  // Returns the reason why a command has failed, or an empty string on success.
  std::string TryCommand(const std::string& command);
  void Wait(double seconds);
  // Waits until a node can be tapped and has stopped moving, taps it and waits again. If the node is outside
  // the visible part of a list, the list is scrolled first.
  void Tap(const std::string& name, double secondsAfterwards = 0.6,
           SourceLocation caller = SourceLocation::current());
  void Back(double secondsAfterwards = 0.6);  // presses the Android back key

  // --- reading the screen; a node is found by its name, the end of its path, or its text
  std::string Screen() const;  // the id of the topmost window
  std::vector<std::string> Stack() const;
  bool Sees(const std::string& name) const;
  bool CanTap(const std::string& name) const;
  // Returns all visible texts, or only those on and below the node `nodeName`.
  std::vector<std::string> Texts(const std::string& nodeName = {}) const;
  // Returns the first visible text on or below a node, or an empty string.
  std::string Read(const std::string& name) const;
  base::Rect PlaceOf(const std::string& name, SourceLocation caller = SourceLocation::current()) const;
  std::vector<Event> TakeEvents();  // the analytics events since the last call
  // Returns the parameters of all events called `name` since the last call. All other events are discarded.
  std::vector<core::Json> TakeEvents(const std::string& name);
  // Returns one text parameter of each event called `name`. All other events are discarded.
  std::vector<std::string> Reported(const std::string& name, const std::string& parameter);
  // Saves a screenshot in the folder that the environment variable SUDOKU_PICTURES names. Does nothing if the
  // variable isn't set.
  void SaveScreenshot(const std::string& name);

  // --- waiting; all times are seconds of game time
  void WaitUntil(const std::string& description, const std::function<bool()>& condition,
                 double maxSeconds = 20, SourceLocation caller = SourceLocation::current());
  // Waits until a node is visible.
  void WaitFor(const std::string& name, double maxSeconds = 20,
               SourceLocation caller = SourceLocation::current());
  void WaitForScreen(const std::string& id, double maxSeconds = 20,
                     SourceLocation caller = SourceLocation::current());

  // --- moving through the game; closes popups, tutorials and ads on the way
  // Waits for a screen that opens by itself.
  void GetTo(const std::string& screenId, SourceLocation caller = SourceLocation::current());
  void ToMenu(SourceLocation caller = SourceLocation::current());  // from any screen
  // Starts a level and waits until the board is shown.
  void NewGame(const std::string& difficulty = "easy", SourceLocation caller = SourceLocation::current());
  // Wins the running level and waits for the next screen.
  void Win(SourceLocation caller = SourceLocation::current());
  // Starts a level, wins it and waits for the win screen.
  void PlayAndWin(const std::string& difficulty = "easy", SourceLocation caller = SourceLocation::current());

  // --- internals; find services with core::ProjectContext::Get
  engine::Engine& Engine() const;
  base::Path Folder() const;  // the player's folder
  // Expects one error, or one warning about missing content. `partOfMessage` must occur in the message or in
  // the source of the log entry.
  void ExpectError(std::string partOfMessage);

 private:
  [[noreturn]] void Fail(const std::string& reason, SourceLocation caller) const;
  void ReachBoardAndWin(SourceLocation caller);
  // Calls `takeStep` again and again until `isReached` returns true several times in a row.
  void RepeatUntil(const std::string& destination, const std::function<bool()>& isReached,
                   const std::function<void()>& takeStep, SourceLocation caller);

  struct Environment;
  std::unique_ptr<Environment> _environment;
};

class ScenarioTest : public testing::Test, public Scenario {};

}  // namespace test
