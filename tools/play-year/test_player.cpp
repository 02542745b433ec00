// The simulated player looks at the screen again before each step, and only remembers a few counts. So
// nothing that happens between two steps needs special handling, for example a popup, a rotation of the
// tablet, or a kill and a restart.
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
constexpr int StepsToMenu = 500;  // four minutes, which is longer than any request may take
// The number of steps on the same screen after which the player tries something else.
constexpr int StepsOfPatience = 5;
// The number of steps without a popup after which the player starts to play. Popups may open with a delay.
constexpr int CalmSteps = 3;

const VisibleScreen::Names ButtonsThatClose{"close", "skip", "ok", "page_next", "resume", "done", "next"};
const VisibleScreen::Names ButtonsToMenu{"main", "tab_main", "back", "cancelSlot/button", "buttons/new_game"};
const VisibleScreen::Names ButtonsToLevel{"preview_play", "play", "difficulty_*", "buttons/new_game",
                                          "level_*"};

// Returns the command that drops the next tile of a math puzzle into the right hole, or an empty string if
// all tiles are in the right place.
std::string NextDrop(const game::EquationGrid& grid) {
  int cell = -1, hole = 0;
  for (const int tile : make_levels::TilesForHoles(grid)) {
    while (grid.TypeOf(++cell) != game::CellType::Space) continue;
    if (grid.HoleOf(tile) != cell) return base::Format("drop tile_{0} hole_{1}", tile, hole);
    ++hole;
  }
  return {};
}
}  // namespace

VisibleScreen TestPlayer::Look() {
  _interruption();
  _device.Check();
  VisibleScreen glance(_device.Process().Engine(), _random);
  if (std::exchange(_lastScreen, glance.Top()) != glance.Top() && !glance.Top().empty())
    ++_device.met["screens"][glance.Top()];
  if (const auto cuts = glance.CutTexts(); !cuts.empty()) throw Failure(cuts.front());
  NoteRecord("windows in the stack", glance.CountWindows());
  return glance;
}

void TestPlayer::NoteRecord(const std::string& what, int count) {
  int& most = _device.met["at most"][what];
  most = std::max(most, count);
}

bool TestPlayer::Tap(const std::string& path) {
  return !path.empty() && _device.Do("tap " + path);
}

void TestPlayer::Wait(double seconds) {
  _device.Do(base::Format("wait {0}", seconds));
}

// --- navigation

bool TestPlayer::IsAtMenu(const VisibleScreen& glance) const {
  return glance.Top() == WindowsId::MainMenuWindow && !glance.Find({"start"}).empty();
}

void TestPlayer::ToMenu() {
  std::string screen;
  for (int step = 0, calm = 0, stepsOnScreen = 0; step < StepsToMenu; ++step) {
    const VisibleScreen glance = Look();
    calm = IsAtMenu(glance) ? calm + 1 : 0;
    if (calm == CalmSteps) return NoteRecord("seconds to the menu", static_cast<int>(step * StepSeconds));
    stepsOnScreen = std::exchange(screen, glance.Top()) == glance.Top() ? stepsOnScreen + 1 : 0;
    if (calm == 0) StepToMenu(glance, stepsOnScreen);
    Wait(StepSeconds);
  }
  throw Failure("the menu can't be reached");
}

// Takes a step towards the main menu. Some screens, such as the one after a lost level, have no button that
// leads back. Therefore, the player also taps random buttons after a while. One of them may start a new
// level, from which the player can return to the menu.
void TestPlayer::StepToMenu(const VisibleScreen& glance, int stepsOnScreen) {
  const double choice = stepsOnScreen < StepsOfPatience ? 1 : _random.Value();
  if (choice < 0.4) {
    Tap(glance.AnyButton());
    // Don't press the back key in the main menu, because it would close the game.
  } else if (choice < 0.7 && glance.Top() != WindowsId::MainMenuWindow) {
    _device.Do("key escape");
  } else if (!Tap(glance.Find(ButtonsThatClose))) {
    Tap(glance.Find(ButtonsToMenu));
  }
}

std::vector<std::string> TestPlayer::Entrances() {
  std::vector<std::string> names =
      Look().Offered({"banner_*", "tab_*", "puzzle_of_the_day", "start", "continue", "options", "awards"});
  std::erase(names, "tab_main");
  return names;
}

bool TestPlayer::StepToGame(const VisibleScreen& glance) {
  // If the screen offers to continue a level, accept half of the time.
  if (_random.Value() < 0.5 && Tap(glance.Find({"choices/continue"}))) return true;
  return Tap(glance.Find(ButtonsToLevel)) || Tap(glance.Find({"new_game", "next_page"})) ||
         Tap(glance.Find(ButtonsThatClose));
}

void TestPlayer::Visit(const std::string& entrance, int taps, int games) {
  constexpr int MostStepsToGame = 40;
  if (!_device.Do("reveal " + entrance) || !Tap(entrance)) return;
  ++_device.met["entrances"][entrance];
  for (int step = 0, idle = 0; step < MostStepsToGame && idle < 3 * StepsOfPatience; ++step) {
    Wait(StepSeconds);
    const VisibleScreen glance = Look();
    const bool isSudoku = glance.Top() == WindowsId::GameWindow;
    if ((taps == 0 && games == 0) || (step > CalmSteps && IsAtMenu(glance))) return;
    if (games > 0 && (isSudoku || glance.Top() == WindowsId::MathPuzzleWindow)) {
      const WinTotals before = _device.totals;
      isSudoku ? PlaySudoku() : PlayMath();
      if (_device.totals.wins + _device.totals.mathWins > before.wins + before.mathWins)
        ++_device.met["wins"][entrance];
      --games;
      step = idle = 0;
    } else if (glance.Top() == WindowsId::MainMenuWindow) {
      ++idle;
    } else if (taps > 0 && (games == 0 || _random.Value() < 0.5) && Tap(glance.AnyButton())) {
      --taps;
    } else {
      idle = games > 0 && StepToGame(glance) ? 0 : idle + 1;
    }
  }
}

// --- playing

void TestPlayer::PlaySudoku() {
  // First close the rules, the level's goal and any messages.
  for (int step = 0, calm = 0; step < 6 * StepsOfPatience && calm < CalmSteps; ++step) {
    const VisibleScreen glance = Look();
    calm = Tap(glance.Find(ButtonsThatClose)) || glance.Top() != WindowsId::GameWindow ? 0 : calm + 1;
    Wait(StepSeconds);
  }
  const double outcome = _random.Value();
  if (outcome < 0.25) PlaySomeMoves();
  if (outcome > 0.9) Lose();
  if (outcome > 0.08) Win();  // after a loss, this only works if the game offers a second chance
}

void TestPlayer::Win() {
  for (int step = 0; step < 3 * StepsOfPatience; ++step) {
    const VisibleScreen glance = Look();
    const std::int64_t winsBefore = _device.totals.wins;
    if (Tap(glance.Find(ButtonsThatClose)) || glance.Top() != WindowsId::GameWindow || !_device.Do("win")) {
      Wait(StepSeconds);
      continue;
    }
    if (_device.totals.wins != winsBefore + 1)
      throw Failure(base::Format("one win was reported {0} times", _device.totals.wins - winsBefore));
    // Watch the celebration, sometimes to its end. If the battery runs empty during this time, the game
    // restarts, and the board may be unfinished again.
    const int starts = _device.met["starts and ends"]["start"];
    for (int watched = _random.Range(0, 16); Look().Top() == WindowsId::GameWindow || watched > 0;
         --watched) {
      if (_device.met["starts and ends"]["start"] != starts) return;
      if (watched < -StepsToMenu) throw Failure("no screen appears after the level was won");
      Wait(StepSeconds);
    }
    return;
  }
}

void TestPlayer::Lose() {
  constexpr int MostMistakes = 6;  // stop then, because the game may not limit mistakes
  for (int mistakes = 0; mistakes < MostMistakes && Look().Top() == WindowsId::GameWindow; ++mistakes) {
    _device.Do("enter wrong");
    Wait(1);
  }
  Wait(1);
  if (const VisibleScreen glance = Look(); glance.Top() != WindowsId::GameWindow) Tap(glance.AnyButton());
  Wait(4);
}

// Enters some digits and uses some tools, with pauses in between so that the level takes some time.
void TestPlayer::PlaySomeMoves() {
  for (int moves = _random.Range(1, 8); moves > 0; --moves) {
    const VisibleScreen glance = Look();
    if (glance.Top() != WindowsId::GameWindow) return;
    if (_random.Value() < 0.3)
      Tap(glance.Find({_random.Choose(std::array{"hint", "notes", "undo", "fast_mode", "pause"})}));
    else
      _device.Do(_random.Value() < 0.9 ? "enter right" : "enter wrong");
    Wait(_random.Range(1, 5));
  }
}

void TestPlayer::PlayMath() {
  constexpr int MostSteps = 80;
  bool isSolved = false;
  for (int step = 0; step < MostSteps; ++step) {
    const VisibleScreen glance = Look();
    auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>();
    auto* window = windows ? dynamic_cast<math::MathPuzzleWindowViewController*>(windows->GetTop()) : nullptr;
    if (!window) return;
    if (!isSolved && !Tap(glance.Find(ButtonsThatClose)) && !glance.Find({"header/back"}).empty()) {
      const game::EquationGrid& grid = window->Grid().Model();
      const std::string drop = NextDrop(grid);
      if (!drop.empty()) _device.Do(drop);
      isSolved = NextDrop(grid).empty();
      // If the level was already solved before the last kill, its win has already been counted.
      _device.totals.mathWins += isSolved && !drop.empty();
    }
    Wait(0.7);
  }
}

}  // namespace year
