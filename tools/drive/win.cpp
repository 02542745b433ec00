// The answers come from the board's model; everything else is done as a player does it. Each round looks at
// board and pad anew and makes the next tap or two, so it copes with whatever the taps before have caused:
// the autocomplete, notes, a digit that fast mode has chosen, a message over the board.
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
constexpr int MostTries = 24;  // of one cell

game::LevelController* FindRunningLevel(const engine::Engine& engine) {
  auto* scene = engine.GetScenes().FindFirst<game::BoardScene>();
  game::LevelController* level = scene ? scene->Level() : nullptr;
  return level && level->BoardController().Model() ? level : nullptr;
}

// Wrong digits first: they may have used up a key that other cells need.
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

// A giant board's keys stand on two pages.
std::string TapKey(engine::Engine& engine, int digit) {
  const std::string key = "digit_" + std::to_string(digit);
  if (TapOn(engine, key).empty()) return {};
  const std::string refusal = Reveal(engine, key);
  return refusal.empty() ? TapOn(engine, key) : refusal;
}

std::string TapTowards(engine::Engine& engine, const game::BoardModel& board, int cell, int digit) {
  const auto* pad = engine.GetScenes().FindFirst<game::InputViewBase>();
  if (!pad || std::ssize(pad->NumberButtons()) < digit) return "there is no number pad";
  const game::NumberButton::State key = pad->NumberButtons()[static_cast<std::size_t>(digit - 1)]->GetState();
  const int width = board.Config().Width;
  const std::string name = base::Format("cell_{0}_{1}", cell % width, cell / width);

  // First, for with notes on a magnified cell may cover its neighbours.
  if (key.IsEditsMode && key.IsInteractable) return TapOn(engine, "tools/notes");
  const Aim aim = Screen(engine).AimAt(name);
  if (!aim.refusal.empty()) return aim.refusal;
  if (!key.IsInteractable) return "the button for this digit is disabled";
  if (key.IsFastMode) {
    const std::string refusal = key.IsChosen ? "" : TapKey(engine, digit);
    return refusal.empty() ? TapOn(engine, name) : refusal;
  }
  // A digit that was chosen by holding it would go into the cell; a tap on any key lets it go.
  for (const auto& other : pad->NumberButtons())
    if (other->GetState().IsChosen) return TapKey(engine, other->Number());
  Play(engine, {aim.pixels});
  return TapKey(engine, digit);
}

// One that the board still lacks, so that its key is there; 0 when there is none.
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
    if (tries == MostTries) return refusal.empty() ? "the board does not accept the digit" : refusal;
    const std::optional<int> cell = NextCell(*board);
    if (cell) refusal = TapTowards(engine, *board, *cell, board->Cells().GetCellAnswer(*cell));
    if (isWon || NextCell(*board) != cell) {
      tries = -1;
    } else {
      TapOn(engine, "numbers/skip");  // of the autocomplete, if it runs
      PassTime(engine, SecondsBetweenTries);
    }
  }
  return {};
}

std::string EnterDigit(engine::Engine& engine, bool isRight) {
  constexpr int MostRounds = 3;  // notes off, a chosen digit let go, the digit itself
  game::LevelController* level = FindRunningLevel(engine);
  if (!level || level->BoardController().Model()->IsResolved()) return "no board is running";
  const std::shared_ptr<const game::BoardModel> board = level->BoardController().Model();
  const std::optional<int> cell = NextCell(*board);
  const int digit = !cell ? 0 : isRight ? board->Cells().GetCellAnswer(*cell) : WrongDigit(*board, *cell);
  if (digit == 0) return "no suitable digit is left";
  for (int round = 0; round < MostRounds; ++round) {
    if (std::string refusal = TapTowards(engine, *board, *cell, digit); !refusal.empty()) return refusal;
    if (board->Cells().GetCell(*cell) == digit) return {};
  }
  return "the board does not accept the digit";
}

}  // namespace drive
