// The steps of a story that take time: waiting, tapping, and getting past whatever is in the way.
#include "tests/support/story.h"

#include "base/terms/window_ids.h"
#include "engine/engine.h"
#include "platform/native/native_sheet.h"
#include "tools/drive/hand.h"
#include "tools/drive/screen.h"

namespace test {

namespace {
using base::WindowsId;

constexpr double Glance = 0.1;  // seconds between two looks at the screen
constexpr double BetweenTries = 0.5;
constexpr int MostTries = 120;
// A screen counts as reached when it has stayed for so many tries: popups come with a delay.
constexpr int CalmTries = 3;

// Screens that are never in the way: whoever is there is on the way to the next one.
bool IsMainScreen(std::string_view id) {
  return id.empty() || id == WindowsId::SplashWindow || id == WindowsId::MainMenuWindow ||
         id == WindowsId::GameWindow || id == WindowsId::WinWindow;
}
}  // namespace

// --- waiting

void Story::WaitUntil(const std::string& what, const std::function<bool()>& isSo, double atMost, Here here) {
  for (double waited = 0; !isSo(); waited += Glance) {
    if (waited >= atMost) Fail("timed out waiting for " + what, here);
    Wait(Glance);
  }
}

void Story::WaitFor(const std::string& name, double atMost, Here here) {
  WaitUntil(
      "'" + name + "'", [&] { return Sees(name); }, atMost, here);
}

void Story::WaitForScreen(const std::string& id, double atMost, Here here) {
  WaitUntil(
      "the screen " + id, [&] { return Screen() == id; }, atMost, here);
}

void Story::Start(Here here) {
  Launch();
  WaitUntil(
      "the first window", [&] { return !Screen().empty() && Screen() != WindowsId::SplashWindow; }, 60, here);
  Wait(1);
}

// --- tapping

bool Story::CanTap(const std::string& name) const {
  const drive::Screen screen(Engine());
  const engine::Node* node = screen.Find(name);
  return node && screen.TakesTaps(*node);
}

void Story::Tap(const std::string& name, double thenSeconds, Here here) {
  constexpr int GlancesBeforeSwiping = 15, MostGlances = 100;
  for (int glances = 0; !CanTap(name); ++glances) {
    if (glances == MostGlances) {
      const std::string refusal = drive::Screen(Engine()).AimAt(name).refusal;
      Fail(refusal.empty() ? "'" + name + "' doesn't react to taps" : refusal, here);
    }
    if (glances == GlancesBeforeSwiping) Refusal("reveal " + name);
    Wait(Glance);
  }
  // What never rests, such as a bobbing pin, is tapped all the same.
  base::Vec2 place = PlaceOf(name, here).Center();
  for (int frames = 0; frames < 60; ++frames) {
    Wait(drive::FrameSeconds);
    const base::Vec2 moved = std::exchange(place, PlaceOf(name, here).Center()) - place;
    if (std::abs(moved.x) + std::abs(moved.y) < 0.5f) break;
  }
  Do("tap " + name, here);
  Wait(thenSeconds);
}

// --- getting on

// False when there is nothing to leave.
bool Story::LeaveWhatIsInTheWay() {
  if (IsMainScreen(Screen()) && !platform::NativeSheet::IsOpen(Engine())) return false;
  // A button of a window that is still coming gets a moment: the back key may do something else, or nothing.
  const std::string screen = Screen();
  for (int glances = 0; glances < 10 && Screen() == screen; ++glances) {
    for (const char* name : {"close", "skip", "ok", "page_next", "back"})
      if (CanTap(name)) return Refusal(std::string("tap ") + name), true;
    Wait(Glance);
  }
  if (Screen() == screen) Back(0);
  return true;
}

void Story::KeepTrying(const std::string& what, const std::function<bool()>& isDone,
                       const std::function<void()>& step, Here here) {
  for (int tries = 0, calm = 0; tries < MostTries; ++tries) {
    calm = isDone() && !platform::NativeSheet::IsOpen(Engine()) ? calm + 1 : 0;
    if (calm == CalmTries) return;
    if (calm == 0) step();
    Wait(BetweenTries);
  }
  Fail("did not reach " + what, here);
}

void Story::GetTo(const std::string& screenId, Here here) {
  KeepTrying(
      "the screen " + screenId, [&] { return Screen() == screenId; }, [&] { LeaveWhatIsInTheWay(); }, here);
}

void Story::ToMenu(Here here) {
  const auto step = [&] {
    // Of a win screen, another tab, a paused level.
    for (const char* name : {"buttons/main", "tab_main", "resume"})
      if (CanTap(name)) return void(Refusal(std::string("tap ") + name));
    // After a puzzle of the day the large button is the way to the menu.
    if (Screen() == WindowsId::SudokuOfTheDayWinScreen) return void(Refusal("tap buttons/new_game"));
    // After an event's own level it is the only one, and leads to the event's screen.
    if (Screen() == WindowsId::WinWindow && CanTap("buttons/new_game") && !Sees("buttons/main")) {
      Wait(BetweenTries);  // the other may still be fading in
      if (!Sees("buttons/main")) Refusal("tap buttons/new_game");
      return;
    }
    if (!LeaveWhatIsInTheWay() && Screen() == WindowsId::GameWindow && CanTap("back")) Refusal("tap back");
  };
  KeepTrying(
      "the menu", [&] { return Screen() == WindowsId::MainMenuWindow && CanTap("start"); }, step, here);
}

void Story::NewGame(const std::string& difficulty, Here here) {
  ToMenu(here);
  Tap("start", 0.3, here);
  Tap("difficulty_" + difficulty, 0.6, here);
  GetTo(std::string(WindowsId::GameWindow), here);
}

void Story::Win(Here here) {
  for (int tries = 0;; ++tries) {
    if (CanTap("resume")) Tap("resume", BetweenTries, here);
    if (!LeaveWhatIsInTheWay()) {
      const std::string refusal = Refusal("win");
      if (refusal.empty()) break;
      // A popup that is a part of the game's window.
      if (CanTap("close") || CanTap("ok")) Refusal(CanTap("close") ? "tap close" : "tap ok");
      if (tries >= MostTries / 4) Fail("win: " + refusal, here);
    }
    if (tries == MostTries) Fail("did not reach the board", here);
    Wait(BetweenTries);
  }
  const auto isOver = [&] {
    if (platform::NativeSheet::IsOpen(Engine())) LeaveWhatIsInTheWay();
    return Screen() != WindowsId::GameWindow;
  };
  WaitUntil("the screen after the win", isOver, 30, here);
}

void Story::PlayAndWin(const std::string& difficulty, Here here) {
  NewGame(difficulty, here);
  Win(here);
  KeepTrying(
      "the win screen", [&] { return Screen() == WindowsId::WinWindow && CanTap("buttons/main"); },
      [&] { LeaveWhatIsInTheWay(); }, here);
}

}  // namespace test
