#include "game/hints/smart_hint_provider.h"

#include <algorithm>

#include "game/hints/smart_hint_helper.h"

namespace game {
namespace {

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
  return index < SearchFunctions.size() ? SearchFunctions[index].second : nullptr;
}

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
  return SolutionNames.at(static_cast<std::size_t>(solution));
}

const SmartHintSolution* SmartHintProvider::FindSolution(std::span<const HintSolution> activeSolutions) {
  for (HintSolution solutionType : activeSolutions)
    if (const SearchFunction search = FindSearchFunction(solutionType))
      if (const SmartHintSolution* hint = (this->*search)()) return hint;
  return nullptr;
}

bool SmartHintProvider::CanTryDefaultSolution(const SmartHintSolution* current,
                                              std::span<const HintSolution> activeSolutions) {
  return current && current->Type != HintSolution::free_cell &&
         std::ranges::find(activeSolutions, HintSolution::free_cell) != activeSolutions.end();
}

void SmartHintProvider::SetCorrectedEdits(std::span<const CellNotes> correctedNotes) {
  IHintBoard& board = _board.Source();
  const int placedByHintBit = 1 << (board.MaxNumber() + 1);
  for (const auto& [cell, notes] : correctedNotes) {
    const bool includesSolution = SmartHintHelper::HasEdit(notes, _board.SolutionOf(cell));
    if (_board.EmptyCells().Has(cell) && includesSolution) board.SetEditsBits(cell, notes & ~placedByHintBit);
  }
}

void SmartHintProvider::ApplyIncorrectNumbers(std::span<const CellNotes> newNotes) {
  for (const auto& [cell, notes] : newNotes) _board.Source().SetEditsBits(cell, notes);
}

std::span<const std::pair<HintSolution, SmartHintProvider::SearchFunction>>
SmartHintProvider::GetAllSolutionFuncPairs() {
  return SearchFunctions;
}

std::vector<SmartHintProvider::SearchFunction> SmartHintProvider::GetActiveSolutionsFuncList(
    std::span<const HintSolution> activeSolutions) {
  std::vector<SearchFunction> searches;
  for (HintSolution solutionType : activeSolutions)
    if (const SearchFunction search = FindSearchFunction(solutionType)) searches.push_back(search);
  return searches;
}

namespace {
// Keeps the memory of the lists, so that they can be filled again without allocations.
void ClearLists(SmartHintSolution& hint) {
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

SmartHintSolution& SmartHintProvider::CreateHint(HintSolution type, ZoneType zone, int digit,
                                                 CellPosition cell) {
  SmartHintSolution& hint = _reusedHint;
  ClearLists(hint);
  hint.Type = type;
  hint.Zone = zone;
  hint.Num = digit;
  hint.Mask = 0;
  hint.Cell = cell;
  return hint;
}

}  // namespace game
