// Fills the board by tapping like a player, but takes the digits from the solution in the board model. Taps
// can have side effects: they may start the autocomplete, select a digit in fast mode or open a message over
// the board. Therefore, the state of the board and the number pad is checked again after every one or two
// taps.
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
// Wrong digits must be corrected first, because they may have disabled a number button that other cells need.
std::optional<int> NextCell(const game::BoardModel& board) {
  const game::BoardModelCells& cells = board.Cells();
  std::optional<int> firstEmpty;
  for (int cell = 0; cell < board.Config().CellCount(); ++cell) {
    const int answer = cells.GetCellAnswer(cell);
    if (answer == 0 || !cells.IsCellMutable(cell) || cells.GetCell(cell) == answer) continue;
    if (cells.GetCell(cell) != 0) return cell;
    if (!firstEmpty) firstEmpty = cell;
  }
  return firstEmpty;
}

// Taps a number button. On a giant board, the number pad has two pages, so this function may have to swipe to
// the other page first.
std::string TapNumberButton(engine::Engine& engine, int digit) {
  const std::string button = "digit_" + std::to_string(digit);
  if (TapOn(engine, button).empty()) return {};
  const std::string refusal = Reveal(engine, button);
  return refusal.empty() ? TapOn(engine, button) : refusal;
}

// Makes the next one or two taps that are needed to enter `digit` into `cell`. Returns an error message, or
// an empty string on success.
std::string TapTowards(engine::Engine& engine, const game::BoardModel& board, int cell, int digit) {
  const auto* pad = engine.GetScenes().FindFirst<game::InputViewBase>();
  if (!pad || std::ssize(pad->NumberButtons()) < digit) return "there is no number pad";
  const game::NumberButton::State button =
      pad->NumberButtons()[static_cast<std::size_t>(digit - 1)]->GetState();
  const int width = board.Config().Width;
  const std::string name = base::Format("cell_{0}_{1}", cell % width, cell / width);

  // Turn off notes first. While the player writes notes, a magnified cell may cover its neighbours.
  if (button.IsEditsMode && button.IsInteractable) return TapOn(engine, "tools/notes");
  const Aim aim = Screen(engine).AimAt(name);
  if (!aim.refusal.empty()) return aim.refusal;
  if (!button.IsInteractable) return "the button for this digit is disabled";
  if (button.IsFastMode) {
    const std::string refusal = button.IsChosen ? "" : TapNumberButton(engine, digit);
    return refusal.empty() ? TapOn(engine, name) : refusal;
  }
  // The player can select a digit by holding its button. Tapping a cell would then enter that digit. To
  // deselect the digit, tap its button.
  for (const auto& other : pad->NumberButtons())
    if (other->GetState().IsChosen) return TapNumberButton(engine, other->Number());
  Play(engine, {aim.pixels});
  return TapNumberButton(engine, digit);
}

// Returns a wrong digit for `cell`. Chooses one that another empty cell still needs, because its button isn't
// disabled. Returns 0 if there is no such digit.
int WrongDigit(const game::BoardModel& board, int cell) {
  const game::BoardModelCells& cells = board.Cells();
  for (int other = 0; other < board.Config().CellCount(); ++other)
    if (const int digit = cells.GetCellAnswer(other); cells.GetCell(other) == 0 && digit != 0)
      if (digit != cells.GetCellAnswer(cell) && digit != cells.GetCell(cell)) return digit;
  return 0;
}
}  // namespace

std::string WinLevel(engine::Engine& engine) {
  game::LevelController* level = FindRunningLevel(engine);
  if (!level || level->BoardController().Model()->IsResolved()) return "no board is running";
  const std::shared_ptr<const game::BoardModel> board = level->BoardController().Model();
  bool isWon = false;
  const base::Subscription watch = level->Resolved.Subscribe([&isWon] { isWon = true; });

  std::string refusal;
  for (int tries = 0; !isWon; ++tries) {
    if (!FindRunningLevel(engine)) return "the board was closed";
    if (tries == MaxTries) return refusal.empty() ? "the board does not accept the digit" : refusal;
    const std::optional<int> cell = NextCell(*board);
    if (cell) refusal = TapTowards(engine, *board, *cell, board->Cells().GetCellAnswer(*cell));
    if (isWon || NextCell(*board) != cell) {
      tries = -1;
    } else {
      TapOn(engine, "numbers/skip");  // ends the autocomplete if it is running
      PassTime(engine, SecondsBetweenTries);
    }
  }
  return {};
}

std::string EnterDigit(engine::Engine& engine, bool isRight) {
  // Up to three steps may be necessary: turn off notes, deselect a digit, and enter the digit.
  constexpr int MaxRounds = 3;
  game::LevelController* level = FindRunningLevel(engine);
  if (!level || level->BoardController().Model()->IsResolved()) return "no board is running";
  const std::shared_ptr<const game::BoardModel> board = level->BoardController().Model();
  const std::optional<int> cell = NextCell(*board);
  const int digit = !cell ? 0 : isRight ? board->Cells().GetCellAnswer(*cell) : WrongDigit(*board, *cell);
  if (digit == 0) return "no suitable digit is left";
  for (int round = 0; round < MaxRounds; ++round) {
    if (std::string refusal = TapTowards(engine, *board, *cell, digit); !refusal.empty()) return refusal;
    if (board->Cells().GetCell(*cell) == digit) return {};
  }
  return "the board does not accept the digit";
}

}  // namespace drive
