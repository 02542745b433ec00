/*
 * Runs the searches for hints on a prepared board and writes accepted notes back to it. Prepare
 * copies the digits and must come first, because Board throws without it. FindSolution then tries
 * the requested techniques in order. The searches can draw on two cached views, the possible
 * digits and the player's notes, and build their result with CreateHint in a single reused object.
 * Digits that the search treats as mistakes are emptied only in the copy, so the board itself
 * changes only through SetCorrectedEdits and ApplyIncorrectNumbers.
 */
#include "game/hints/smart_hint_provider.h"

#include <algorithm>
#include <stdexcept>

#include "game/hints/smart_hint_helper.h"

namespace game {
namespace {

// The entries must be in the order of the enum's values, because FindSearchFunction uses the value
// as an index and doesn't compare the first member of the pair. An entry in the wrong place would
// silently run another technique.
constexpr std::array<std::pair<HintSolution, SmartHintProvider::SearchFunction>, HintSolutionCount>
    SearchFunctions{{
        {HintSolution::last_free_cell, &SmartHintProvider::LastFreeCell},
        {HintSolution::last_remaining_cell, &SmartHintProvider::LastRemainingCell},
        {HintSolution::last_possible_number, &SmartHintProvider::LastPossibleNumber},
        {HintSolution::incorrect_numbers, &SmartHintProvider::IncorrectNumbers},
        {HintSolution::notes, &SmartHintProvider::Notes},
        {HintSolution::obvious_singles, &SmartHintProvider::ObviousSingles},
        {HintSolution::obvious_pairs, &SmartHintProvider::ObviousPairs},
        {HintSolution::obvious_triples, &SmartHintProvider::ObviousTriples},
        {HintSolution::hidden_singles, &SmartHintProvider::HiddenSingles},
        {HintSolution::hidden_pairs, &SmartHintProvider::HiddenPairs},
        {HintSolution::hidden_triples, &SmartHintProvider::HiddenTriples},
        {HintSolution::pointing_pairs, &SmartHintProvider::PointingPairs},
        {HintSolution::pointing_triples, &SmartHintProvider::PointingTriples},
        {HintSolution::box_line_reduction_pairs, &SmartHintProvider::BoxLineReductionPairs},
        {HintSolution::box_line_reduction_triples, &SmartHintProvider::BoxLineReductionTriples},
        {HintSolution::x_wing, &SmartHintProvider::XWing},
        {HintSolution::y_wing, &SmartHintProvider::YWing},
        {HintSolution::swordfish, &SmartHintProvider::Swordfish},
        {HintSolution::bowman, &SmartHintProvider::Bowman},
        {HintSolution::free_cell, &SmartHintProvider::FreeCell},
    }};

// Returns null if `solution` isn't a technique.
SmartHintProvider::SearchFunction FindSearchFunction(HintSolution solution) {
  const auto index = static_cast<std::size_t>(solution);
  // The bounds check covers NONE, whose name comes after those of all techniques, so its index is
  // just past the end of the table.
  return index < SearchFunctions.size() ? SearchFunctions[index].second : nullptr;
}

// This list is also indexed by the enum's value. It has one entry more than the table of searches,
// for NONE.
constexpr std::array<std::string_view, HintSolutionCount + 1> SolutionNames{"last_free_cell",
                                                                            "last_remaining_cell",
                                                                            "last_possible_number",
                                                                            "incorrect_numbers",
                                                                            "notes",
                                                                            "obvious_singles",
                                                                            "obvious_pairs",
                                                                            "obvious_triples",
                                                                            "hidden_singles",
                                                                            "hidden_pairs",
                                                                            "hidden_triples",
                                                                            "pointing_pairs",
                                                                            "pointing_triples",
                                                                            "box_line_reduction_pairs",
                                                                            "box_line_reduction_triples",
                                                                            "x_wing",
                                                                            "y_wing",
                                                                            "swordfish",
                                                                            "bowman",
                                                                            "free_cell",
                                                                            "NONE"};

}  // namespace

std::string_view ToString(HintSolution solution) {
  // A value outside the list throws std::out_of_range.
  return SolutionNames.at(static_cast<std::size_t>(solution));
}

SmartHintProvider& SmartHintProvider::Prepare(IHintBoard& board) {
  const std::span<const int> cells = board.Cells();
  // All sizes are checked before any member changes, so after an exception the provider still
  // refers to the board prepared before.
  for (const std::span<const int> values : {cells, board.Edits(), board.Solution(), board.Givens()})
    if (values.size() != GridCells)
      throw std::invalid_argument("SmartHintProvider: the board must have 9×9 cells");
  _board = &board;
  _solution = board.Solution();
  for (int cell = 0; cell < GridCells; ++cell) {
    const bool isLocked = cells[cell] > GridSize;
    // A stored 12 becomes the digit 3, so that later comparisons with the solution and with other
    // cells work on plain digits.
    _cells[cell] = isLocked ? cells[cell] - GridSize : cells[cell];
  }
  _emptyCells = CellSet::Where([&](int cell) { return SmartHintHelper::IsEmpty(_cells[cell]); });
  _ignoredMistakes = {};
  _possibleNotesMap.reset();
  // This must be the last step, because it compares the copied digits and adds to the sets that
  // were just reset.
  if (board.ShowsMistakes()) TreatMistakesAsEmpty();
  return *this;
}

// Empties the wrong digits in the copy and returns only those found by this call. A second call
// without a new Prepare finds none, because the cells now contain 0.
CellSet SmartHintProvider::TreatMistakesAsEmpty() {
  const auto isWrong = [&](int cell) {
    return !SmartHintHelper::IsEmpty(_cells[cell]) && _cells[cell] != SolutionOf(cell);
  };
  const CellSet wrongCells = CellSet::Where(isWrong);
  if (!wrongCells.Any()) return wrongCells;
  for (int cell : wrongCells) _cells[cell] = 0;
  _emptyCells |= wrongCells;
  // Mistakes from earlier calls are kept, since NotedDigits has to replace the notes of all these
  // cells.
  _ignoredMistakes |= wrongCells;
  // The peers of the emptied cells may accept more digits now, so the possible digits must be
  // calculated again.
  _possibleNotesMap.reset();
  return wrongCells;
}

IHintBoard& SmartHintProvider::Board() const {
  if (!_board) throw std::logic_error("SmartHintProvider: Prepare must be called first");
  return *_board;
}

// The order of `activeSolutions` is the priority: the first technique that finds something ends
// the search. Values without a search function are skipped, and the result is null if nothing is
// found. A hint built with CreateHint is overwritten when the next one is created, so callers must
// copy what they want to keep.
const SmartHintSolution* SmartHintProvider::FindSolution(std::span<const HintSolution> activeSolutions) {
  for (HintSolution solutionType : activeSolutions)
    if (const SearchFunction search = FindSearchFunction(solutionType))
      if (const SmartHintSolution* hint = (this->*search)()) return hint;
  return nullptr;
}

// Returns true if a hint was found by another technique while free_cell is active too. Without a
// current hint the result is false.
bool SmartHintProvider::CanTryDefaultSolution(const SmartHintSolution* current,
                                              std::span<const HintSolution> activeSolutions) {
  return current && current->Type != HintSolution::free_cell &&
         std::ranges::find(activeSolutions, HintSolution::free_cell) != activeSolutions.end();
}

void SmartHintProvider::SetCorrectedEdits(std::span<const CellNotes> correctedNotes) {
  for (const auto& [cell, notes] : correctedNotes) {
    // Notes that lack the solution's digit are skipped, as they would rule out the right answer.
    // If the solution is 4, 0b110000 (4 and 5) is written, but 0b100000 (only 5) is not.
    const bool includesSolution = SmartHintHelper::HasEdit(notes, Board().Solution()[cell]);
    // SetEditsBits also replaces the cell's digit, so filled cells must be left out here. Cells
    // with an ignored mistake count as empty, and their wrong digit is replaced.
    if (_emptyCells.Has(cell) && includesSolution) Board().SetEditsBits(cell, notes);
  }
}

// Unlike SetCorrectedEdits, this writes to filled cells too and doesn't compare the notes with the
// solution, so the caller must pass only cells whose digits may be lost.
void SmartHintProvider::ApplyIncorrectNumbers(std::span<const CellNotes> newNotes) {
  for (const auto& [cell, notes] : newNotes) Board().SetEditsBits(cell, notes);
}

std::span<const std::pair<HintSolution, SmartHintProvider::SearchFunction>>
SmartHintProvider::GetAllSolutionFuncPairs() {
  return SearchFunctions;
}

// Keeps the order and any duplicates of `activeSolutions`, but the result can be shorter, because
// values without a search function are dropped.
std::vector<SmartHintProvider::SearchFunction> SmartHintProvider::GetActiveSolutionsFuncList(
    std::span<const HintSolution> activeSolutions) {
  std::vector<SearchFunction> searches;
  for (HintSolution solutionType : activeSolutions)
    if (const SearchFunction search = FindSearchFunction(solutionType)) searches.push_back(search);
  return searches;
}

const std::array<int, GridCells>& SmartHintProvider::PossibleDigits() {
  if (_possibleNotesMap) return *_possibleNotesMap;
  // Uses the copied digits, in which ignored mistakes are already 0, so a wrong digit doesn't rule
  // out notes in its peers.
  const TakenDigits takenDigits(_cells);
  // The new array starts with zeros, so filled cells, which the loop skips, have no possible
  // digits.
  auto& possibleDigits = _possibleNotesMap.emplace();
  for (int cell : _emptyCells) possibleDigits[cell] = takenDigits.FindPossibleDigits(cell);
  return possibleDigits;
}

// Returns the player's notes. If the search ignores a wrong digit, its cell gets all possible notes instead.
// The result is cached until the notes change.
const Candidates& SmartHintProvider::NotedDigits() {
  std::array<int, GridCells> notes;
  std::copy_n(Board().Edits().data(), GridCells, notes.begin());
  // The replacement happens before the comparison, so the cache also notices when the ignored
  // mistakes lead to different notes.
  for (int cell : _ignoredMistakes) notes[cell] = CorrectNotesFor(cell);
  const bool isUpToDate = notes == _lastNotes;
  if (isUpToDate) return _notedDigits;
  _lastNotes = notes;
  // Drops the bit that marks a hint's notes: 0b10000001000 becomes 0b1000, which is just the digit
  // 3.
  for (int cell = 0; cell < GridCells; ++cell) _notedDigits.masks[cell] = _lastNotes[cell] & AllDigitsMask;
  _notedDigits.UpdatePositions();
  return _notedDigits;
}

namespace {
// Keeps the memory of the lists, so that they can be filled again without allocations.
void ClearLists(SmartHintSolution& hint) {
  // Each list of the hint needs a line here, otherwise entries of the previous hint would show up
  // in the next one.
  hint.InterestingCells.clear();
  hint.InterestingRows.clear();
  hint.InterestingCols.clear();
  hint.InterestingBoxes.clear();
  hint.InterestingNumbers.clear();
  hint.NotesForWrongCells.clear();
  hint.CorrectedEdits.clear();
  hint.MissingNotes.clear();
  hint.AllEdits.clear();
  hint.WrongEdits.clear();
}
}  // namespace

// Resets the one shared hint and returns it for the caller to fill in. Any hint returned earlier
// changes with it, so a search should call this only once it has found its pattern, as
// PointingInternal does.
SmartHintSolution& SmartHintProvider::CreateHint(HintSolution type, ZoneType zone, int digit,
                                                 CellPosition cell) {
  SmartHintSolution& hint = _reusedHint;
  ClearLists(hint);
  hint.Type = type;
  hint.Zone = zone;
  hint.Num = digit;
  // No parameter sets the mask, so without this line the previous hint's value would remain.
  hint.Mask = 0;
  hint.Cell = cell;
  return hint;
}

}  // namespace game
