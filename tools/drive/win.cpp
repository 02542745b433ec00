// Fills the board by tapping like a player. Taps can have side effects: they may start the autocomplete,
// select a digit or open a message. So the state of the board is checked again after every one or two taps.
#include "tools/drive/win.h"

#include "base/text.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "game/flow/scenes/board_scene.h"
#include "game/screen/pad/input_view_base.h"
#include "tools/drive/hand.h"
#include "tools/drive/reveal.h"
#include "tools/drive/screen.h"

namespace drive {

namespace {
constexpr double SecondsBetweenTries = 0.25;
constexpr int MaxTries = 24;  // for each cell

game::LevelController* FindRunningLevel(const engine::Engine& engine) {
  auto* scene = engine.GetScenes().FindFirst<game::BoardScene>();
  game::LevelController* level = scene ? scene->Level() : nullptr;
  return level && level->BoardController().Model() ? level : nullptr;
}

// Returns the next cell to fill: the first one with a wrong digit or, if there is none, the first empty one.
// A wrong digit may have disabled a number button that other cells need.
std::optional<int> FindCellToFill(const game::BoardModel& board) {
  const game::BoardModelCells& cells = board.Cells();
  std::optional<int> firstEmptyCell;
  for (int cell = 0; cell < board.Config().CellCount(); ++cell) {
    const int digit = cells.GetCell(cell), rightDigit = cells.GetCellAnswer(cell);
    const bool canBeFilled = rightDigit != 0 && cells.IsCellMutable(cell);
    if (!canBeFilled || digit == rightDigit) continue;
    if (digit != 0) return cell;
    if (!firstEmptyCell) firstEmptyCell = cell;
  }
  return firstEmptyCell;
}

// Taps a number button. On a giant board, the number pad has two pages, so this may need a swipe first.
std::string TapNumberButton(engine::Engine& engine, int digit) {
  const std::string button = "digit_" + std::to_string(digit);
  const bool isTapped = TapNode(engine, button).empty();
  if (isTapped) return {};
  const std::string error = ScrollIntoView(engine, button);
  return error.empty() ? TapNode(engine, button) : error;
}

std::string TapDigitThenCell(engine::Engine& engine, int digit, bool isDigitSelected,
                             const std::string& cellName) {
  const std::string error = isDigitSelected ? "" : TapNumberButton(engine, digit);
  return error.empty() ? TapNode(engine, cellName) : error;
}

std::string TapCellThenDigit(engine::Engine& engine, base::Vec2 cellPixels, int digit) {
  PerformGesture(engine, {.from = cellPixels});
  return TapNumberButton(engine, digit);
}

std::optional<int> FindSelectedDigit(const game::InputViewBase& pad) {
  for (const auto& numberButton : pad.NumberButtons())
    if (numberButton->GetState().IsChosen) return numberButton->Number();
  return std::nullopt;
}

// Performs the next one or two of the taps that enter `digit` into `cell`. Returns an error message, or an
// empty string on success.
std::string MakeNextTaps(engine::Engine& engine, const game::BoardModel& board, int cell, int digit) {
  const auto* pad = engine.GetScenes().FindFirst<game::InputViewBase>();
  if (!pad || std::ssize(pad->NumberButtons()) < digit) return "there is no number pad";
  const auto buttonIndex = static_cast<std::size_t>(digit - 1);
  const game::NumberButton::State button = pad->NumberButtons()[buttonIndex]->GetState();
  // Turn off notes first, because a magnified cell may cover its neighbours while the player writes notes.
  const bool mustTurnOffNotes = button.IsEditsMode && button.IsInteractable;
  if (mustTurnOffNotes) return TapNode(engine, "tools/notes");

  const int column = cell % board.Config().Width, row = cell / board.Config().Width;
  const std::string cellName = base::Format("cell_{0}_{1}", column, row);
  const TapPosition cellPosition = Screen(engine).FindTapPosition(cellName);
  if (!cellPosition.error.empty()) return cellPosition.error;
  if (!button.IsInteractable) return "the button for this digit is disabled";
  if (button.IsFastMode) return TapDigitThenCell(engine, digit, button.IsChosen, cellName);
  // A digit may be selected, because its button was held down. Tapping a cell would then enter that digit, so
  // deselect it.
  if (const auto digitToDeselect = FindSelectedDigit(*pad)) return TapNumberButton(engine, *digitToDeselect);
  return TapCellThenDigit(engine, cellPosition.pixels, digit);
}

// Makes one or two taps to fill the next cell. If a tap fails, stores the reason in `error`. Returns true if
// the cell is now filled.
bool TryToFillNextCell(engine::Engine& engine, const game::BoardModel& board, std::string& error) {
  const std::optional<int> cell = FindCellToFill(board);
  if (cell) error = MakeNextTaps(engine, board, *cell, board.Cells().GetCellAnswer(*cell));
  return FindCellToFill(board) != cell;
}

void SkipAutocomplete(engine::Engine& engine) {
  TapNode(engine, "numbers/skip");
  PassTime(engine, SecondsBetweenTries);
}

// Returns a wrong digit for `cell`, or 0 if there is none. Only chooses digits that another empty cell still
// needs, because the buttons of all others may be disabled.
int FindWrongDigit(const game::BoardModel& board, int cell) {
  const game::BoardModelCells& cells = board.Cells();
  for (int otherCell = 0; otherCell < board.Config().CellCount(); ++otherCell) {
    const int digit = cells.GetCellAnswer(otherCell);
    const bool isButtonEnabled = digit != 0 && cells.GetCell(otherCell) == 0;
    const bool isNewMistake = digit != cells.GetCellAnswer(cell) && digit != cells.GetCell(cell);
    if (isButtonEnabled && isNewMistake) return digit;
  }
  return 0;
}
}  // namespace

std::string WinLevel(engine::Engine& engine) {
  game::LevelController* level = FindRunningLevel(engine);
  if (!level || level->BoardController().Model()->IsResolved()) return "no board is running";
  const std::shared_ptr<const game::BoardModel> board = level->BoardController().Model();
  bool isWon = false;
  const base::Subscription winSubscription = level->Resolved.Subscribe([&isWon] { isWon = true; });

  std::string error;
  int failedTries = 0;  // for the current cell
  while (!isWon) {
    if (!FindRunningLevel(engine)) return "the board was closed";
    if (failedTries == MaxTries) return error.empty() ? "the board does not accept the digit" : error;
    const bool isCellFilled = TryToFillNextCell(engine, *board, error);
    if (isCellFilled || isWon) {
      failedTries = 0;
    } else {
      ++failedTries;
      SkipAutocomplete(engine);  // if it is running
    }
  }
  return {};
}

std::string EnterDigit(engine::Engine& engine, bool isRight) {
  // Up to three steps may be necessary: turning off notes mode, deselecting the digit that is selected on the
  // number pad, and entering the new digit.
  constexpr int MaxSteps = 3;
  game::LevelController* level = FindRunningLevel(engine);
  if (!level || level->BoardController().Model()->IsResolved()) return "no board is running";
  const std::shared_ptr<const game::BoardModel> board = level->BoardController().Model();
  const std::optional<int> cell = FindCellToFill(*board);
  if (!cell) return "no suitable digit is left";
  const int digit = isRight ? board->Cells().GetCellAnswer(*cell) : FindWrongDigit(*board, *cell);
  if (digit == 0) return "no suitable digit is left";
  for (int step = 0; step < MaxSteps; ++step) {
    if (std::string error = MakeNextTaps(engine, *board, *cell, digit); !error.empty()) return error;
    if (board->Cells().GetCell(*cell) == digit) return {};
  }
  return "the board does not accept the digit";
}

}  // namespace drive
