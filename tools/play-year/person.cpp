// Every step begins with a new look and keeps no more than a few counts. So whatever happens between two
// steps (a popup, a turn of the tablet, a kill and a new start) needs no handling of its own.
#include "tools/play-year/person.h"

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
constexpr int StepsToMenu = 500;    // four minutes: longer than any request may take
constexpr int StepsOfPatience = 5;  // before they try something else on the same screen
constexpr int CalmSteps = 3;        // popups come with a delay

const Glance::Names WaysOutOfPopup{"close", "skip", "ok", "page_next", "resume", "done", "next"};
const Glance::Names WaysToMenu{"main", "tab_main", "back", "cancelSlot/button", "buttons/new_game"};
const Glance::Names WaysToGame{"preview_play", "play", "difficulty_*", "buttons/new_game", "level_*"};

// The next tile that is not where the solution has it, as a command; empty when all are.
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

Glance Person::Look() {
  _interruption();
  _handset.Check();
  Glance glance(_handset.Process().Engine(), _random);
  if (std::exchange(_lastScreen, glance.Top()) != glance.Top() && !glance.Top().empty())
    ++_handset.met["screens"][glance.Top()];
  if (const auto cuts = glance.CutTexts(); !cuts.empty()) throw Failure(cuts.front());
  NoteRecord("windows in the stack", glance.CountWindows());
  return glance;
}

void Person::NoteRecord(const std::string& what, int count) {
  int& most = _handset.met["at most"][what];
  most = std::max(most, count);
}

bool Person::Tap(const std::string& path) {
  return !path.empty() && _handset.Do("tap " + path);
}

void Person::Wait(double seconds) {
  _handset.Do(base::Format("wait {0}", seconds));
}

// --- finding the way

bool Person::IsAtMenu(const Glance& glance) const {
  return glance.Top() == WindowsId::MainMenuWindow && !glance.Find({"start"}).empty();
}

void Person::ToMenu() {
  std::string screen;
  for (int step = 0, calm = 0, stepsOnScreen = 0; step < StepsToMenu; ++step) {
    const Glance glance = Look();
    calm = IsAtMenu(glance) ? calm + 1 : 0;
    if (calm == CalmSteps) return NoteRecord("seconds to the menu", static_cast<int>(step * StepSeconds));
    stepsOnScreen = std::exchange(screen, glance.Top()) == glance.Top() ? stepsOnScreen + 1 : 0;
    if (calm == 0) StepToMenu(glance, stepsOnScreen);
    Wait(StepSeconds);
  }
  throw Failure("the menu can't be reached");
}

// A lost game, for one, has no way back: a button leads to a new level, and that has.
void Person::StepToMenu(const Glance& glance, int stepsOnScreen) {
  const double whim = stepsOnScreen < StepsOfPatience ? 1 : _random.Value();
  if (whim < 0.4) {
    Tap(glance.AnyButton());
  } else if (whim < 0.7 && glance.Top() != WindowsId::MainMenuWindow) {  // there it would leave the game
    _handset.Do("key escape");
  } else if (!Tap(glance.Find(WaysOutOfPopup))) {
    Tap(glance.Find(WaysToMenu));
  }
}

std::vector<std::string> Person::Entrances() {
  std::vector<std::string> names =
      Look().Offered({"banner_*", "tab_*", "puzzle_of_the_day", "start", "continue", "options", "awards"});
  std::erase(names, "tab_main");
  return names;
}

bool Person::StepToGame(const Glance& glance) {
  // Half of the time, where a game that was begun is offered.
  if (_random.Value() < 0.5 && Tap(glance.Find({"choices/continue"}))) return true;
  return Tap(glance.Find(WaysToGame)) || Tap(glance.Find({"new_game", "next_page"})) ||
         Tap(glance.Find(WaysOutOfPopup));
}

void Person::Visit(const std::string& entrance, int taps, int games) {
  constexpr int MostStepsToGame = 40;
  if (!_handset.Do("reveal " + entrance) || !Tap(entrance)) return;
  ++_handset.met["entrances"][entrance];
  for (int step = 0, idle = 0; step < MostStepsToGame && idle < 3 * StepsOfPatience; ++step) {
    Wait(StepSeconds);
    const Glance glance = Look();
    const bool isSudoku = glance.Top() == WindowsId::GameWindow;
    if ((taps == 0 && games == 0) || (step > CalmSteps && IsAtMenu(glance))) return;
    if (games > 0 && (isSudoku || glance.Top() == WindowsId::MathPuzzleWindow)) {
      const Deeds before = _handset.deeds;
      isSudoku ? PlaySudoku() : PlayMath();
      if (_handset.deeds.wins + _handset.deeds.mathWins > before.wins + before.mathWins)
        ++_handset.met["wins"][entrance];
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

void Person::PlaySudoku() {
  // The rules, a goal or a message come first.
  for (int step = 0, calm = 0; step < 6 * StepsOfPatience && calm < CalmSteps; ++step) {
    const Glance glance = Look();
    calm = Tap(glance.Find(WaysOutOfPopup)) || glance.Top() != WindowsId::GameWindow ? 0 : calm + 1;
    Wait(StepSeconds);
  }
  const double mood = _random.Value();
  if (mood < 0.25) Dabble();
  if (mood > 0.9) Lose();
  if (mood > 0.08) Win();  // after a loss, if there is a second chance
}

void Person::Win() {
  for (int step = 0; step < 3 * StepsOfPatience; ++step) {
    const Glance glance = Look();
    const std::int64_t winsBefore = _handset.deeds.wins;
    if (Tap(glance.Find(WaysOutOfPopup)) || glance.Top() != WindowsId::GameWindow || !_handset.Do("win")) {
      Wait(StepSeconds);
      continue;
    }
    if (_handset.deeds.wins != winsBefore + 1)
      throw Failure(base::Format("one win was reported {0} times", _handset.deeds.wins - winsBefore));
    // Some watch the whole celebration. After an empty battery the board may be there again, unfinished.
    const int starts = _handset.met["starts and ends"]["start"];
    for (int watched = _random.Range(0, 16); Look().Top() == WindowsId::GameWindow || watched > 0;
         --watched) {
      if (_handset.met["starts and ends"]["start"] != starts) return;
      if (watched < -StepsToMenu) throw Failure("no screen appears after the level was won");
      Wait(StepSeconds);
    }
    return;
  }
}

void Person::Lose() {
  constexpr int MostMistakes = 6;  // the limit may be switched off
  for (int mistakes = 0; mistakes < MostMistakes && Look().Top() == WindowsId::GameWindow; ++mistakes) {
    _handset.Do("enter wrong");
    Wait(1);
  }
  Wait(1);
  if (const Glance glance = Look(); glance.Top() != WindowsId::GameWindow) Tap(glance.AnyButton());
  Wait(4);
}

// Some digits and tools, and time to think: long enough for the clock to matter.
void Person::Dabble() {
  for (int moves = _random.Range(1, 8); moves > 0; --moves) {
    const Glance glance = Look();
    if (glance.Top() != WindowsId::GameWindow) return;
    if (_random.Value() < 0.3)
      Tap(glance.Find({_random.Choose(std::array{"hint", "notes", "undo", "fast_mode", "pause"})}));
    else
      _handset.Do(_random.Value() < 0.9 ? "enter right" : "enter wrong");
    Wait(_random.Range(1, 5));
  }
}

void Person::PlayMath() {
  constexpr int MostSteps = 80;
  bool isSolved = false;
  for (int step = 0; step < MostSteps; ++step) {
    const Glance glance = Look();
    auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>();
    auto* window = windows ? dynamic_cast<math::MathPuzzleWindowViewController*>(windows->GetTop()) : nullptr;
    if (!window) return;
    if (!isSolved && !Tap(glance.Find(WaysOutOfPopup)) && !glance.Find({"header/back"}).empty()) {
      const game::EquationGrid& grid = window->Grid().Model();
      const std::string drop = NextDrop(grid);
      if (!drop.empty()) _handset.Do(drop);
      isSolved = NextDrop(grid).empty();
      _handset.deeds.mathWins += isSolved && !drop.empty();  // one that was full at the last kill has counted
    }
    Wait(0.7);
  }
}

}  // namespace year
