// The steps of a scenario test that take game time: waiting, tapping and moving through the game.
#include "tests/support/scenario.h"

#include "base/terms/window_ids.h"
#include "engine/engine.h"
#include "platform/simulated_device/native_sheet.h"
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

// Taps the first button in `names` that reacts to taps. Returns false if none of them does.
bool TapFirstOf(std::initializer_list<std::string> names, Scenario& game) {
  for (const std::string& name : names)
    if (game.CanTap(name)) {
      game.TryCommand("tap " + name);
      return true;
    }
  return false;
}

// Closes the topmost popup, tutorial or ad. Returns false if there is nothing to close.
bool ClosePopup(Scenario& game) {
  const std::string screen = game.Screen();
  if (IsMainScreen(screen) && !platform::NativeSheet::IsOpen(game.Engine())) return false;
  // If a window is still opening, its buttons appear a moment later. Wait for them, because the back key may
  // do something else or nothing.
  for (int checks = 0; checks < 10 && game.Screen() == screen; ++checks) {
    if (TapFirstOf({"close", "skip", "ok", "page_next", "back"}, game)) return true;
    game.Wait(CheckInterval);
  }
  const double noDelay = 0;
  if (game.Screen() == screen) game.Back(noDelay);
  return true;
}

// The buttons of a win screen. Not every win screen has a menu button.
const std::string MenuButton = "buttons/main", LargeButton = "buttons/new_game";

// After an event level, the large button may be the only one. It leads to the event screen. Returns false if
// this isn't such a win screen.
bool LeaveWinScreenWithoutMenuButton(Scenario& game) {
  const auto isMenuButtonMissing = [&] { return !game.Sees(MenuButton); };
  const bool isWinScreen = game.Screen() == WindowsId::WinWindow;
  if (!isWinScreen || !game.CanTap(LargeButton) || !isMenuButtonMissing()) return false;
  game.Wait(RetryInterval);  // the menu button may still be fading in
  if (isMenuButtonMissing()) game.TryCommand("tap " + LargeButton);
  return true;
}

void TakeStepTowardsMenu(Scenario& game) {
  // Leave a win screen, another tab or the pause screen.
  if (TapFirstOf({MenuButton, "tab_main", "resume"}, game)) return;
  if (game.Screen() == WindowsId::SudokuOfTheDayWinScreen) {
    game.TryCommand("tap " + LargeButton);  // leads to the menu
    return;
  }
  if (LeaveWinScreenWithoutMenuButton(game)) return;
  const bool wasPopupClosed = ClosePopup(game);
  if (!wasPopupClosed && game.Screen() == WindowsId::GameWindow) TapFirstOf({"back"}, game);
}

// Waits until the node has stopped moving. Some nodes never stop, such as animated pins. In this case,
// returns after 60 frames.
void WaitUntilStill(const std::string& name, const Scenario& game, Scenario::SourceLocation caller) {
  constexpr float MaxMovement = 0.5f;
  base::Vec2 position = game.PlaceOf(name, caller).Center();
  for (int frames = 0; frames < 60; ++frames) {
    drive::PassTime(game.Engine(), drive::FrameSeconds);
    const base::Vec2 newPosition = game.PlaceOf(name, caller).Center();
    const base::Vec2 movement = newPosition - position;
    if (std::abs(movement.x) + std::abs(movement.y) < MaxMovement) return;
    position = newPosition;
  }
}
}  // namespace

// --- waiting

void Scenario::WaitUntil(const std::string& description, const std::function<bool()>& condition,
                         double maxSeconds, SourceLocation caller) {
  for (double waited = 0; !condition(); waited += CheckInterval) {
    if (waited >= maxSeconds) Fail("timed out waiting for " + description, caller);
    Wait(CheckInterval);
  }
}

void Scenario::WaitFor(const std::string& name, double maxSeconds, SourceLocation caller) {
  WaitUntil(
      "'" + name + "'", [&] { return Sees(name); }, maxSeconds, caller);
}

void Scenario::WaitForScreen(const std::string& id, double maxSeconds, SourceLocation caller) {
  WaitUntil(
      "the screen " + id, [&] { return Screen() == id; }, maxSeconds, caller);
}

void Scenario::Start(SourceLocation caller) {
  Launch();
  WaitUntil(
      "the first window", [&] { return !Screen().empty() && Screen() != WindowsId::SplashWindow; }, 60,
      caller);
  Wait(1);
}

// --- tapping

bool Scenario::CanTap(const std::string& name) const {
  const drive::Screen screen(Engine());
  const engine::Node* node = screen.Find(name);
  return node && screen.ReactsToTaps(*node);
}

void Scenario::Tap(const std::string& name, double secondsAfterwards, SourceLocation caller) {
  constexpr int ChecksBeforeSwiping = 15, MaxChecks = 100;
  for (int checks = 0; !CanTap(name); ++checks) {
    if (checks == MaxChecks) {
      const std::string error = drive::Screen(Engine()).FindTapPosition(name).error;
      Fail(error.empty() ? "'" + name + "' doesn't react to taps" : error, caller);
    }
    if (checks == ChecksBeforeSwiping) TryCommand("reveal " + name);
    Wait(CheckInterval);
  }
  WaitUntilStill(name, *this, caller);
  Do("tap " + name, caller);
  Wait(secondsAfterwards);
}

// --- moving through the game

void Scenario::RepeatUntil(const std::string& destination, const std::function<bool()>& isReached,
                           const std::function<void()>& takeStep, SourceLocation caller) {
  int successfulChecks = 0;
  for (int tries = 0; tries < MaxTries; ++tries) {
    if (isReached() && !platform::NativeSheet::IsOpen(Engine())) {
      if (++successfulChecks == StableChecks) return;
    } else {
      successfulChecks = 0;
      takeStep();
    }
    Wait(RetryInterval);
  }
  Fail("did not reach " + destination, caller);
}

void Scenario::GetTo(const std::string& screenId, SourceLocation caller) {
  RepeatUntil(
      "the screen " + screenId, [&] { return Screen() == screenId; }, [&] { ClosePopup(*this); }, caller);
}

void Scenario::ToMenu(SourceLocation caller) {
  RepeatUntil(
      "the menu", [&] { return Screen() == WindowsId::MainMenuWindow && CanTap("start"); },
      [&] { TakeStepTowardsMenu(*this); }, caller);
}

void Scenario::NewGame(const std::string& difficulty, SourceLocation caller) {
  ToMenu(caller);
  Tap("start", 0.3, caller);
  Tap("difficulty_" + difficulty, 0.6, caller);
  GetTo(std::string(WindowsId::GameWindow), caller);
}

void Scenario::ReachBoardAndWin(SourceLocation caller) {
  constexpr int TriesUntilWinMustSucceed = MaxTries / 4;
  for (int tries = 0; tries <= MaxTries; ++tries) {
    if (CanTap("resume")) Tap("resume", RetryInterval, caller);
    const bool wasPopupClosed = ClosePopup(*this);
    if (!wasPopupClosed) {
      const std::string error = TryCommand("win");
      if (error.empty()) return;
      // Some popups belong to the game window, so `ClosePopup` doesn't see them.
      TapFirstOf({"close", "ok"}, *this);
      if (tries >= TriesUntilWinMustSucceed) Fail("win: " + error, caller);
    }
    Wait(RetryInterval);
  }
  Fail("did not reach the board", caller);
}

void Scenario::Win(SourceLocation caller) {
  ReachBoardAndWin(caller);
  const auto isOver = [&] {
    if (platform::NativeSheet::IsOpen(Engine())) ClosePopup(*this);
    return Screen() != WindowsId::GameWindow;
  };
  WaitUntil("the screen after the win", isOver, 30, caller);
}

void Scenario::PlayAndWin(const std::string& difficulty, SourceLocation caller) {
  NewGame(difficulty, caller);
  Win(caller);
  RepeatUntil(
      "the win screen", [&] { return Screen() == WindowsId::WinWindow && CanTap("buttons/main"); },
      [&] { ClosePopup(*this); }, caller);
}

}  // namespace test
