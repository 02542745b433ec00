// The simulated player looks at the screen again before each step. So most things that happen in between need
// no special handling, for example a popup or a restart.
#include "tools/play-year/test_player.h"

#include "base/terms/window_ids.h"
#include "base/text.h"
#include "core/services/project_context.h"
#include "features/math/screens/math_puzzle_window.h"
#include "tools/make-levels/math_levels.h"
#include "ui/windows/windows_manager.h"

namespace year {

namespace {
using base::WindowsId;

constexpr double StepSeconds = 0.5;
constexpr int MaxStepsToMenu = 500;  // four minutes, which is longer than any request may take
// After this many steps on the same screen, the player tries something else.
constexpr int StepsUntilImpatient = 5;
// After this many steps without a popup, the player starts to play.
constexpr int StepsToWaitForPopups = 3;

const VisibleScreen::Names ButtonsThatClose{"close", "skip", "ok", "page_next", "resume", "done", "next"};
const VisibleScreen::Names ButtonsToMenu{"main", "tab_main", "back", "cancelSlot/button", "buttons/new_game"};
const VisibleScreen::Names ButtonsToLevel{"preview_play", "play", "difficulty_*", "buttons/new_game",
                                          "level_*"};

math::MathPuzzleWindowViewController* FindOpenMathPuzzle() {
  auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>();
  return windows ? dynamic_cast<math::MathPuzzleWindowViewController*>(windows->GetTop()) : nullptr;
}

// Returns the command that drops the next tile of a math puzzle into the right hole, or an empty string if
// the puzzle is solved.
std::string FindNextDropCommand(const game::EquationGrid& grid) {
  const std::vector<int> tilesForHoles = make_levels::FindTilesForHoles(grid);
  std::size_t holeIndex = 0;
  for (int cell = 0; holeIndex < tilesForHoles.size(); ++cell) {
    const bool isHole = grid.TypeOf(cell) == game::CellType::Space;
    if (!isHole) continue;
    const int tile = tilesForHoles[holeIndex];
    const bool isInPlace = grid.HoleOf(tile) == cell;
    if (!isInPlace) return base::Format("drop tile_{0} hole_{1}", tile, holeIndex);
    ++holeIndex;
  }
  return {};
}

bool ShowsSudoku(const VisibleScreen& screen) {
  return screen.TopWindowId() == WindowsId::GameWindow;
}
}  // namespace

VisibleScreen TestPlayer::LookAtScreen() {
  _interruptSometimes();
  _device.CheckLogAndEarnings();
  VisibleScreen screen(_device.Process().Engine(), _random);
  CheckAndCountScreen(screen);
  return screen;
}

void TestPlayer::CheckAndCountScreen(const VisibleScreen& screen) {
  const std::string& windowId = screen.TopWindowId();
  if (windowId != _previousWindowId && !windowId.empty()) ++_device.summaryCounts["screens"][windowId];
  _previousWindowId = windowId;
  if (const auto unreadable = screen.UnreadableTexts(); !unreadable.empty())
    throw Failure(unreadable.front());
  UpdateMaximum("windows in the stack", screen.WindowCount());
}

void TestPlayer::UpdateMaximum(const std::string& name, int count) {
  int& maximum = _device.summaryCounts["at most"][name];
  maximum = std::max(maximum, count);
}

bool TestPlayer::Tap(const std::string& path) {
  return !path.empty() && _device.Do("tap " + path);
}

void TestPlayer::Wait(double seconds) {
  _device.Do(base::Format("wait {0}", seconds));
}

// --- navigation

bool TestPlayer::IsAtMenu(const VisibleScreen& screen) const {
  return screen.TopWindowId() == WindowsId::MainMenuWindow && !screen.Find({"start"}).empty();
}

void TestPlayer::ToMenu() {
  std::string previousWindowId;
  int stepsInMenu = 0, stepsOnScreen = 0;
  for (int step = 0; step < MaxStepsToMenu; ++step) {
    const VisibleScreen screen = LookAtScreen();
    stepsInMenu = IsAtMenu(screen) ? stepsInMenu + 1 : 0;
    if (stepsInMenu == StepsToWaitForPopups) {
      UpdateMaximum("seconds to the menu", static_cast<int>(step * StepSeconds));
      return;
    }
    const bool isSameScreen = screen.TopWindowId() == previousWindowId;
    stepsOnScreen = isSameScreen ? stepsOnScreen + 1 : 0;
    previousWindowId = screen.TopWindowId();
    if (stepsInMenu == 0) StepTowardsMenu(screen, stepsOnScreen);
    Wait(StepSeconds);
  }
  throw Failure("the menu can't be reached");
}

// Takes a step towards the main menu. Some screens have no button that leads back, so the player also taps
// random buttons after a while.
void TestPlayer::StepTowardsMenu(const VisibleScreen& screen, int stepsOnScreen) {
  const bool isImpatient = stepsOnScreen >= StepsUntilImpatient;
  const double choice = isImpatient ? _random.Value() : 1;
  if (choice < 0.4) {
    Tap(screen.ChooseButton());
    return;
  }
  // Don't press the back key in the main menu, because it would only minimise the game.
  if (choice < 0.7 && screen.TopWindowId() != WindowsId::MainMenuWindow) {
    _device.Do("key escape");
    return;
  }
  const bool hasClosedPopup = Tap(screen.Find(ButtonsThatClose));
  if (!hasClosedPopup) Tap(screen.Find(ButtonsToMenu));
}

std::vector<std::string> TestPlayer::FindMenuEntrances() {
  std::vector<std::string> names = LookAtScreen().FindActiveNames(
      {"banner_*", "tab_*", "puzzle_of_the_day", "start", "continue", "options", "awards"});
  std::erase(names, "tab_main");
  return names;
}

bool TestPlayer::StepTowardsLevel(const VisibleScreen& screen) {
  const bool wantsToContinueLevel = _random.Value() < 0.5;
  if (wantsToContinueLevel && Tap(screen.Find({"choices/continue"}))) return true;
  return Tap(screen.Find(ButtonsToLevel)) || Tap(screen.Find({"new_game", "next_page"})) ||
         Tap(screen.Find(ButtonsThatClose));
}

void TestPlayer::VisitScreen(const std::string& entrance, VisitPlan plan) {
  constexpr int MaxStepsToLevel = 40, MaxIdleSteps = 15;
  const bool isOpened = _device.Do("reveal " + entrance) && Tap(entrance);
  if (!isOpened) return;
  ++_device.summaryCounts["entrances"][entrance];
  int idleSteps = 0;
  for (int step = 0; step < MaxStepsToLevel && idleSteps < MaxIdleSteps; ++step) {
    Wait(StepSeconds);
    const VisibleScreen screen = LookAtScreen();
    const bool isPlanCompleted = plan.taps == 0 && plan.levels == 0;
    if (isPlanCompleted) return;
    if (step > StepsToWaitForPopups && IsAtMenu(screen)) return;

    const bool isLevelOpen = ShowsSudoku(screen) || screen.TopWindowId() == WindowsId::MathPuzzleWindow;
    if (isLevelOpen && plan.levels > 0) {
      PlayOpenLevel(screen, entrance);
      --plan.levels;
      step = idleSteps = 0;
      continue;
    }
    if (screen.TopWindowId() == WindowsId::MainMenuWindow) {
      ++idleSteps;
      continue;
    }
    const bool wantsToTap = plan.taps > 0 && (plan.levels == 0 || _random.Value() < 0.5);
    if (wantsToTap && Tap(screen.ChooseButton())) {
      --plan.taps;
      continue;
    }
    const bool isCloserToLevel = plan.levels > 0 && StepTowardsLevel(screen);
    idleSteps = isCloserToLevel ? 0 : idleSteps + 1;
  }
}

// --- playing

void TestPlayer::PlayOpenLevel(const VisibleScreen& screen, const std::string& entrance) {
  const WinTotals before = _device.winTotals;
  if (ShowsSudoku(screen))
    PlaySudoku();
  else
    PlayMath();
  const WinTotals& after = _device.winTotals;
  const bool isWon = after.wins + after.mathWins > before.wins + before.mathWins;
  if (isWon) ++_device.summaryCounts["wins"][entrance];
}

void TestPlayer::PlaySudoku() {
  CloseMessagesOverBoard();
  const double outcome = _random.Value();
  if (outcome < 0.25) PlaySomeMoves();
  if (outcome > 0.9) LoseSudoku();
  if (outcome > 0.08) WinSudoku();  // after a loss, this only works if the game offers a second chance
}

// Closes the rules, the level's goal and any other messages.
void TestPlayer::CloseMessagesOverBoard() {
  constexpr int MaxSteps = 30;
  int stepsWithoutMessage = 0;
  for (int step = 0; step < MaxSteps && stepsWithoutMessage < StepsToWaitForPopups; ++step) {
    const VisibleScreen screen = LookAtScreen();
    const bool hasClosedMessage = Tap(screen.Find(ButtonsThatClose));
    const bool isBoardFree = !hasClosedMessage && ShowsSudoku(screen);
    stepsWithoutMessage = isBoardFree ? stepsWithoutMessage + 1 : 0;
    Wait(StepSeconds);
  }
}

void TestPlayer::WinSudoku() {
  constexpr int MaxSteps = 15;
  for (int step = 0; step < MaxSteps; ++step) {
    const VisibleScreen screen = LookAtScreen();
    const std::int64_t winsBefore = _device.winTotals.wins;
    const bool hasClosedMessage = Tap(screen.Find(ButtonsThatClose));
    const bool isWon = !hasClosedMessage && ShowsSudoku(screen) && _device.Do("win");
    if (!isWon) {
      Wait(StepSeconds);
      continue;
    }
    const std::int64_t reportedWins = _device.winTotals.wins - winsBefore;
    if (reportedWins != 1) throw Failure(base::Format("one win was reported {0} times", reportedWins));
    WaitForScreenAfterWin();
    return;
  }
}

// Watches the animations after a win, sometimes to the end. If the battery runs out in the meantime, the game
// restarts, and the level may be unfinished again.
void TestPlayer::WaitForScreenAfterWin() {
  const int launchesBefore = _device.LaunchCount();
  const int stepsToWatchAnimations = _random.Range(0, 16);
  for (int step = 0;; ++step) {
    const bool isLevelOpen = ShowsSudoku(LookAtScreen());
    const bool hasWatchedAnimations = step >= stepsToWatchAnimations;
    const bool hasRestarted = _device.LaunchCount() != launchesBefore;
    if (hasRestarted || (hasWatchedAnimations && !isLevelOpen)) return;
    if (step > stepsToWatchAnimations + MaxStepsToMenu)
      throw Failure("no screen appears after the level was won");
    Wait(StepSeconds);
  }
}

void TestPlayer::LoseSudoku() {
  constexpr int MaxMistakes = 6;  // stop then, because the game may not limit mistakes
  for (int mistakes = 0; mistakes < MaxMistakes && ShowsSudoku(LookAtScreen()); ++mistakes) {
    _device.Do("enter wrong");
    Wait(1);
  }
  Wait(1);
  const VisibleScreen screen = LookAtScreen();
  const bool isLost = !ShowsSudoku(screen);
  if (isLost) Tap(screen.ChooseButton());
  Wait(4);
}

// Enters some digits and uses some tools, with pauses in between.
void TestPlayer::PlaySomeMoves() {
  for (int moves = _random.Range(1, 8); moves > 0; --moves) {
    const VisibleScreen screen = LookAtScreen();
    if (!ShowsSudoku(screen)) return;
    const bool usesTool = _random.Value() < 0.3;
    if (usesTool) {
      const char* tool = _random.Choose(std::array{"hint", "notes", "undo", "fast_mode", "pause"});
      Tap(screen.Find({tool}));
    } else {
      const bool entersRightDigit = _random.Value() < 0.9;
      _device.Do(entersRightDigit ? "enter right" : "enter wrong");
    }
    Wait(_random.Range(1, 5));
  }
}

// Returns true if the math puzzle is solved.
bool TestPlayer::DropNextTile(const game::EquationGrid& grid) {
  const std::string dropCommand = FindNextDropCommand(grid);
  // If the puzzle was solved before the game was last killed, its win has already been counted.
  const bool wasAlreadySolved = dropCommand.empty();
  if (wasAlreadySolved) return true;
  _device.Do(dropCommand);
  const bool isSolved = FindNextDropCommand(grid).empty();
  if (isSolved) ++_device.winTotals.mathWins;
  return isSolved;
}

void TestPlayer::PlayMath() {
  constexpr int MaxSteps = 80;
  bool isSolved = false;
  for (int step = 0; step < MaxSteps; ++step) {
    const VisibleScreen screen = LookAtScreen();
    auto* puzzle = FindOpenMathPuzzle();
    if (!puzzle) return;
    if (!isSolved) {
      const bool hasClosedMessage = Tap(screen.Find(ButtonsThatClose));
      const bool canPlay = !hasClosedMessage && !screen.Find({"header/back"}).empty();
      if (canPlay) isSolved = DropNextTile(puzzle->Grid().Model());
    }
    Wait(0.7);
  }
}

}  // namespace year
