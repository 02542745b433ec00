#include "game/hints/smart_hint_provider.h"

#include <algorithm>
#include <stdexcept>

#include "game/hints/smart_hint_helper.h"

namespace game {
namespace {

constexpr std::array<std::pair<HintSolution, SmartHintProvider::Search>, HintSolutionCount> Searches{{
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
SmartHintProvider::Search SearchOf(HintSolution solution) {
  const auto place = static_cast<std::size_t>(solution);
  return place < Searches.size() ? Searches[place].second : nullptr;
}

constexpr std::array<std::string_view, HintSolutionCount + 1> Names{"last_free_cell",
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
  return Names.at(static_cast<std::size_t>(solution));
}

SmartHintProvider& SmartHintProvider::Prepare(IHintBoard& board) {
  const std::span<const int> cells = board.Cells();
  if (cells.size() != GridCells || board.Edits().size() != GridCells ||
      board.Solution().size() != GridCells || board.Givens().size() != GridCells)
    throw std::invalid_argument("SmartHintProvider: the board must have 9×9 cells");
  _data = &board;
  _solution = board.Solution();
  const int maxNumber = board.MaxNumber();
  for (int cell = 0; cell < GridCells; ++cell)
    _cells[cell] = cells[cell] > maxNumber ? cells[cell] - maxNumber : cells[cell];
  _empty = CellSet::Where([&](int cell) { return SmartHintHelper::IsEmpty(_cells[cell]); });
  _forgotten = {};
  _possibleNotesMap.reset();
  if (board.ShowsMistakes()) ForgetMistakes();
  return *this;
}

CellSet SmartHintProvider::ForgetMistakes() {
  const CellSet wrong = CellSet::Where(
      [&](int cell) { return !SmartHintHelper::IsEmpty(_cells[cell]) && _cells[cell] != SolutionOf(cell); });
  if (!wrong.Any()) return wrong;
  for (int cell : wrong) _cells[cell] = 0;
  _empty |= wrong;
  _forgotten |= wrong;
  _possibleNotesMap.reset();
  return wrong;
}

IHintBoard& SmartHintProvider::Board() const {
  if (!_data) throw std::logic_error("SmartHintProvider: Prepare must be called first");
  return *_data;
}

const SmartHintSolution* SmartHintProvider::FindSolution(std::span<const HintSolution> activeSolutions) {
  for (HintSolution active : activeSolutions)
    if (const Search search = SearchOf(active))
      if (const SmartHintSolution* found = (this->*search)()) return found;
  return nullptr;
}

bool SmartHintProvider::CanTryDefaultSolution(const SmartHintSolution* current,
                                              std::span<const HintSolution> activeSolutions) {
  return current && current->Type != HintSolution::free_cell &&
         std::ranges::find(activeSolutions, HintSolution::free_cell) != activeSolutions.end();
}

void SmartHintProvider::SetCorrectedEdits(std::span<const CellNotes> corrected) {
  const int hintFlag = 1 << (Board().MaxNumber() + 1);
  for (const auto& [cell, mask] : corrected) {
    if (!_empty.Has(cell) || !SmartHintHelper::HasEdit(mask, Board().Solution()[cell])) continue;
    Board().SetEditsBits(cell, mask & ~hintFlag);
  }
}

void SmartHintProvider::ApplyIncorrectNumbers(std::span<const CellNotes> corrected) {
  for (const auto& [cell, mask] : corrected) {
    Board().SetEditsBits(cell, mask);
  }
}

std::span<const std::pair<HintSolution, SmartHintProvider::Search>>
SmartHintProvider::GetAllSolutionFuncPairs() {
  return Searches;
}

std::vector<SmartHintProvider::Search> SmartHintProvider::GetActiveSolutionsFuncList(
    std::span<const HintSolution> activeSolutions) {
  std::vector<Search> searches;
  for (HintSolution active : activeSolutions)
    if (const Search search = SearchOf(active)) searches.push_back(search);
  return searches;
}

const std::array<int, GridCells>& SmartHintProvider::Possible() {
  if (_possibleNotesMap) return *_possibleNotesMap;
  std::array<int, 3 * GridSize> taken{};
  for (int cell = 0; cell < GridCells; ++cell)
    for (int zone : grid.zonesOfCell[cell]) taken[zone] |= 1 << _cells[cell];
  auto& possible = _possibleNotesMap.emplace();
  for (int cell : _empty) {
    const auto& [box, column, row] = grid.zonesOfCell[cell];
    possible[cell] = AllDigitsMask & ~(taken[box] | taken[column] | taken[row]);
  }
  return possible;
}

// Returns the possible digits according to the player's notes. Recalculates them only if the notes have
// changed since the last search, because comparing the notes is much faster.
const Candidates& SmartHintProvider::Noted() {
  std::array<int, GridCells> edits;
  std::copy_n(Board().Edits().data(), GridCells, edits.begin());
  for (int cell : _forgotten) edits[cell] = NotesFor(cell);
  if (edits == _edits) return _noted;
  _edits = edits;
  for (int cell = 0; cell < GridCells; ++cell) _noted.masks[cell] = _edits[cell] & AllDigitsMask;
  _noted.ReadPlaces();
  return _noted;
}

SmartHintSolution& SmartHintProvider::Found(HintSolution type, ZoneType zone, int num, CellPosition cell) {
  _found.Type = type;
  _found.Zone = zone;
  _found.Num = num;
  _found.Mask = 0;
  _found.Cell = cell;
  for (auto* cells :
       {&_found.InterestingCells, &_found.InterestingRows, &_found.InterestingCols, &_found.InterestingBoxes})
    cells->clear();
  for (auto* notes : {&_found.WrongDigits, &_found.CorrectedEdits}) notes->clear();
  for (auto* numbers :
       {&_found.InterestingNumbers, &_found.AllEdits, &_found.WrongEdits, &_found.MissingEdits})
    numbers->clear();
  return _found;
}

}  // namespace game
