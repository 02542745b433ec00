// The steps of a scenario test that take game time: waiting, tapping and moving through the game.
#include "tests/support/scenario.h"

#include "base/terms/window_ids.h"
#include "engine/engine.h"
#include "platform/native/native_sheet.h"
#include "tools/drive/hand.h"
#include "tools/drive/screen.h"

namespace test {

namespace {
using base::WindowsId;

constexpr double CheckInterval = 0.1;  // seconds between two checks of the screen
constexpr double RetryInterval = 0.5;
constexpr int MaxTries = 120;
// A screen only counts as reached if it is open in this many checks in a row, because popups may open late.
constexpr int StableChecks = 3;

// Returns true if a screen is a normal step on the way to another one, not a popup that must be closed.
bool IsMainScreen(std::string_view id) {
  return id.empty() || id == WindowsId::SplashWindow || id == WindowsId::MainMenuWindow ||
         id == WindowsId::GameWindow || id == WindowsId::WinWindow;
}
}  // namespace

// --- waiting

void Scenario::WaitUntil(const std::string& what, const std::function<bool()>& condition, double maxSeconds,
                         Here here) {
  for (double waited = 0; !condition(); waited += CheckInterval) {
    if (waited >= maxSeconds) Fail("timed out waiting for " + what, here);
    Wait(CheckInterval);
  }
}

void Scenario::WaitFor(const std::string& name, double maxSeconds, Here here) {
  WaitUntil(
      "'" + name + "'", [&] { return Sees(name); }, maxSeconds, here);
}

void Scenario::WaitForScreen(const std::string& id, double maxSeconds, Here here) {
  WaitUntil(
      "the screen " + id, [&] { return Screen() == id; }, maxSeconds, here);
}

void Scenario::Start(Here here) {
  Launch();
  WaitUntil(
      "the first window", [&] { return !Screen().empty() && Screen() != WindowsId::SplashWindow; }, 60, here);
  Wait(1);
}

// --- tapping

bool Scenario::CanTap(const std::string& name) const {
  const drive::Screen screen(Engine());
  const engine::Node* node = screen.Find(name);
  return node && screen.ReactsToTaps(*node);
}

void Scenario::Tap(const std::string& name, double secondsAfterwards, Here here) {
  constexpr int ChecksBeforeSwiping = 15, MaxChecks = 100;
  for (int checks = 0; !CanTap(name); ++checks) {
    if (checks == MaxChecks) {
      const std::string refusal = drive::Screen(Engine()).FindTapPosition(name).error;
      Fail(refusal.empty() ? "'" + name + "' doesn't react to taps" : refusal, here);
    }
    if (checks == ChecksBeforeSwiping) Refusal("reveal " + name);
    Wait(CheckInterval);
  }
  // Wait until the node has stopped moving. Some nodes never stop, such as animated pins, and are tapped
  // after 60 frames.
  base::Vec2 place = PlaceOf(name, here).Center();
  for (int frames = 0; frames < 60; ++frames) {
    Wait(drive::FrameSeconds);
    const base::Vec2 moved = std::exchange(place, PlaceOf(name, here).Center()) - place;
    if (std::abs(moved.x) + std::abs(moved.y) < 0.5f) break;
  }
  Do("tap " + name, here);
  Wait(secondsAfterwards);
}

// --- moving through the game

// Closes the topmost popup, tutorial or ad. Returns false if there is nothing to close.
bool Scenario::CloseObstacle() {
  if (IsMainScreen(Screen()) && !platform::NativeSheet::IsOpen(Engine())) return false;
  // If a window is still opening, its buttons appear a moment later. Wait for them, because the back key may
  // do something else or nothing.
  const std::string screen = Screen();
  for (int checks = 0; checks < 10 && Screen() == screen; ++checks) {
    for (const char* name : {"close", "skip", "ok", "page_next", "back"})
      if (CanTap(name)) return Refusal(std::string("tap ") + name), true;
    Wait(CheckInterval);
  }
  if (Screen() == screen) Back(0);
  return true;
}

void Scenario::RepeatUntil(const std::string& what, const std::function<bool()>& isDone,
                           const std::function<void()>& step, Here here) {
  for (int tries = 0, stableChecks = 0; tries < MaxTries; ++tries) {
    stableChecks = isDone() && !platform::NativeSheet::IsOpen(Engine()) ? stableChecks + 1 : 0;
    if (stableChecks == StableChecks) return;
    if (stableChecks == 0) step();
    Wait(RetryInterval);
  }
  Fail("did not reach " + what, here);
}

void Scenario::GetTo(const std::string& screenId, Here here) {
  RepeatUntil(
      "the screen " + screenId, [&] { return Screen() == screenId; }, [&] { CloseObstacle(); }, here);
}

void Scenario::ToMenu(Here here) {
  const auto step = [&] {
    // The buttons on a win screen, in another tab and in a paused level.
    for (const char* name : {"buttons/main", "tab_main", "resume"})
      if (CanTap(name)) return void(Refusal(std::string("tap ") + name));
    // After the puzzle of the day, the large button leads to the menu.
    if (Screen() == WindowsId::SudokuOfTheDayWinScreen) return void(Refusal("tap buttons/new_game"));
    // After an event level, the large button may be the only one. It leads to the event screen.
    if (Screen() == WindowsId::WinWindow && CanTap("buttons/new_game") && !Sees("buttons/main")) {
      Wait(RetryInterval);  // the other button may still be fading in
      if (!Sees("buttons/main")) Refusal("tap buttons/new_game");
      return;
    }
    if (!CloseObstacle() && Screen() == WindowsId::GameWindow && CanTap("back")) Refusal("tap back");
  };
  RepeatUntil(
      "the menu", [&] { return Screen() == WindowsId::MainMenuWindow && CanTap("start"); }, step, here);
}

void Scenario::NewGame(const std::string& difficulty, Here here) {
  ToMenu(here);
  Tap("start", 0.3, here);
  Tap("difficulty_" + difficulty, 0.6, here);
  GetTo(std::string(WindowsId::GameWindow), here);
}

void Scenario::Win(Here here) {
  for (int tries = 0;; ++tries) {
    if (CanTap("resume")) Tap("resume", RetryInterval, here);
    if (!CloseObstacle()) {
      const std::string refusal = Refusal("win");
      if (refusal.empty()) break;
      // Some popups belong to the game window, so `CloseObstacle` doesn't see them.
      if (CanTap("close") || CanTap("ok")) Refusal(CanTap("close") ? "tap close" : "tap ok");
      if (tries >= MaxTries / 4) Fail("win: " + refusal, here);
    }
    if (tries == MaxTries) Fail("did not reach the board", here);
    Wait(RetryInterval);
  }
  const auto isOver = [&] {
    if (platform::NativeSheet::IsOpen(Engine())) CloseObstacle();
    return Screen() != WindowsId::GameWindow;
  };
  WaitUntil("the screen after the win", isOver, 30, here);
}

void Scenario::PlayAndWin(const std::string& difficulty, Here here) {
  NewGame(difficulty, here);
  Win(here);
  RepeatUntil(
      "the win screen", [&] { return Screen() == WindowsId::WinWindow && CanTap("buttons/main"); },
      [&] { CloseObstacle(); }, here);
}

}  // namespace test
