// The whole game with all its features, played from an empty folder as a player does: by taps on what can be
// seen, through kills and over days.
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
// A step that can't be made ends the test with its line and what was on the screen. An error in the log that
// was not announced fails it, and so does a missing picture, text or window.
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
  std::string config;   // a shipped one beside the default: "holiday"
  std::string overlay;  // laid over that, in the form of assets/config/native.json
  std::string options;  // of the command line: "--device tablet --language ar --theme 2 --zone +05:30"
  const Player* player = nullptr;                    // of players.h: device with its rims, language and theme
  std::optional<std::vector<std::string>> features;  // those of app/start_order.cpp that start; none: all
  std::function<void(engine::Engine&)> prepare;      // before the game starts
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

  // --- the process
  StorySetup setup;  // of the next start
  // Until the first window after the loading screen stands; popups are left as they come.
  void Start(Here here = Here::current());
  void Start(StorySetup given, Here here = Here::current());
  void Launch();     // as Start, but no frame passes
  void Kill();       // nothing gets to save
  void KeepFiles();  // for the next Kill, which finds the game in the midst of something
  void Quit();       // in order
  void KillAndStart(double secondsLater = Minute, Here here = Here::current());
  // While the game runs, it is in the background for so long.
  void Later(double seconds);
  // UTC. The first start is on Tuesday, 10 March 2026, 10:00; SetNow is for the time between two starts.
  base::DateTime Now() const;
  void SetNow(base::DateTime utc);

  // --- commands of the driver, see tools/README.md
  core::Json Do(const std::string& command, Here here = Here::current());
  std::string Refusal(const std::string& command);  // empty when it was done
  void Wait(double seconds);
  // As soon as the node can be reached and has come to rest; lists are swiped to it. Then time passes.
  void Tap(const std::string& name, double thenSeconds = 0.6, Here here = Here::current());
  void Back(double thenSeconds = 0.6);  // the key

  // --- looking; a name is that of a node, the end of its path, or its text
  std::string Screen() const;  // the id of the topmost window
  std::vector<std::string> Stack() const;
  bool Sees(const std::string& name) const;
  bool CanTap(const std::string& name) const;
  std::vector<std::string> Texts(const std::string& below = {}) const;
  std::string Read(const std::string& name) const;  // the first text on or in it; empty when it isn't seen
  base::Rect PlaceOf(const std::string& name, Here here = Here::current()) const;
  std::vector<Event> TakeEvents();  // what analytics were told since the last time
  // The parameters of these; the rest is dropped.
  std::vector<core::Json> TakeEvents(const std::string& name);
  // Of these again, one parameter that is a text.
  std::vector<std::string> Reported(const std::string& name, const std::string& parameter);
  // Into the folder that the variable SUDOKU_PICTURES names; without it nothing is drawn.
  void Shoot(const std::string& name);

  // --- waiting, in the game's time
  void WaitUntil(const std::string& what, const std::function<bool()>& isSo, double atMost = 20,
                 Here here = Here::current());
  void WaitFor(const std::string& name, double atMost = 20, Here here = Here::current());  // until it is seen
  void WaitForScreen(const std::string& id, double atMost = 20, Here here = Here::current());

  // --- getting on. Popups, tutorials and advertisements in the way are left by `close`, `skip`, `ok`,
  // `page_next`, `back` or the back key.
  void GetTo(const std::string& screenId, Here here = Here::current());  // that comes by itself
  void ToMenu(Here here = Here::current());                              // from anywhere
  void NewGame(const std::string& difficulty = "easy",
               Here here = Here::current());  // until the board stands
  void Win(Here here = Here::current());      // the running level, until the next screen is on top
  void PlayAndWin(const std::string& difficulty = "easy", Here here = Here::current());  // ends on "st_win"

  // --- behind the screen; services are found by core::ProjectContext::Get
  engine::Engine& Engine() const;
  base::Path Folder() const;  // the player's
  // One error or missing asset with this in its place or message is to come.
  void ExpectError(std::string part);

 private:
  [[noreturn]] void Fail(const std::string& what, Here here) const;
  void End();
  bool LeaveWhatIsInTheWay();
  void KeepTrying(const std::string& what, const std::function<bool()>& isDone,
                  const std::function<void()>& step, Here here);

  struct Parts;
  std::unique_ptr<Parts> _parts;
};

class StoryTest : public testing::Test, public Story {};

}  // namespace test
