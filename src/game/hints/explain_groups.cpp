// Explains hints about pairs and triples, and about digits that are confined to the intersection of a box
// with a row or column.
#include "game/hints/explanation_steps.h"

namespace game::explaining {
namespace {

// The digits of a hidden group fit in no other cells of the zone, so the group's own cells lose
// their other notes. With an obvious group, it is the zone's other cells that lose the group's
// digits.
bool IsHiddenGroup(HintSolution type) {
  return type == HintSolution::hidden_pairs || type == HintSolution::hidden_triples;
}

bool IsTriple(HintSolution type) {
  return type == HintSolution::obvious_triples || type == HintSolution::hidden_triples;
}

// Returns true if the hint contains everything that its explanation needs.
bool IsGroupDataComplete(const SmartHintSolution& hint) {
  const std::vector<CellPosition>& cells = hint.InterestingCells;
  const std::vector<int>& digits = hint.InterestingNumbers;
  const std::vector<int>& notesOfCells = hint.AllEdits;
  const std::vector<int>& removedNotes = hint.WrongEdits;
  const std::vector<CellNotes>& remainingNotes = hint.CorrectedEdits;
  // Obvious pairs and triples remove notes from any number of other cells, hidden ones from their own cells.
  // `notesOfCells` is empty for an obvious pair, because its two cells have no notes except the pair's
  // digits.
  switch (hint.Type) {
    case HintSolution::obvious_pairs:
      // The equal sizes let AddNotesRemovedFromOtherCells() read both lists with the same index.
      return AllHaveSize(2, cells, digits) && removedNotes.size() == remainingNotes.size();
    case HintSolution::obvious_triples:
      return AllHaveSize(3, cells, digits, notesOfCells) && removedNotes.size() == remainingNotes.size();
    case HintSolution::hidden_pairs:
      // `remainingNotes` isn't checked, because GetNotesOfGroup() takes the digits of a pair from
      // `hint.Mask`.
      return AllHaveSize(2, cells, digits, notesOfCells, removedNotes);
    case HintSolution::hidden_triples:
      // GetNotesOfGroup() reads an entry of `remainingNotes` for each of the three cells, so there
      // must be at least three. Further entries are ignored.
      return AllHaveSize(3, cells, digits, notesOfCells, removedNotes) && remainingNotes.size() >= 3;
    default:
      return false;
  }
}

// Returns those notes of a cell that belong to the pair or triple. `cellIndex` is the index in
// `InterestingCells`.
int GetNotesOfGroup(const SmartHintSolution& hint, std::size_t cellIndex) {
  // Both cells of a pair share the same two digits, so one mask is enough. The cells of a triple
  // need their own masks, because each may lack one of the digits, for example 1 2, 2 3 and 1 3.
  if (!IsTriple(hint.Type)) return hint.Mask;
  // The cells of a hidden triple also have other notes, so its digits are those that remain after
  // the correction. This relies on the first entries of `CorrectedEdits` being in the same order
  // as `InterestingCells`.
  return IsHiddenGroup(hint.Type) ? hint.CorrectedEdits[cellIndex].Mask : hint.AllEdits[cellIndex];
}

// One of the cells of the pair or triple.
struct CellOfGroup {
  CellPosition Position;
  int NotesOfGroup = 0;
  int OtherNotes = 0;  // these are removed; always 0 for an obvious pair or triple
};

// Joins the parallel lists of the hint into one record per cell. It doesn't check their sizes, so
// IsGroupDataComplete() must have returned true before.
std::vector<CellOfGroup> GetCellsOfGroup(const SmartHintSolution& hint) {
  std::vector<CellOfGroup> cells;
  for (std::size_t i = 0; i < hint.InterestingCells.size(); ++i)
    cells.push_back({.Position = hint.InterestingCells[i],
                     .NotesOfGroup = GetNotesOfGroup(hint, i),
                     .OtherNotes = IsHiddenGroup(hint.Type) ? hint.WrongEdits[i] : 0});
  return cells;
}

// The common base of all three steps of ExplainGroup(). The first step animates it, and the other
// two show it static.
Highlights HighlightZoneAndGroup(const SmartHintSolution& hint, ZoneAnimation animation) {
  Highlights highlights{HighlightArea(hint.Zone, hint.Cell, animation),
                        HighlightBorder(hint.Zone, hint.Cell, animation)};
  for (const CellOfGroup& cell : GetCellsOfGroup(hint))
    highlights.push_back(ColourTargetCell(cell.Position, animation));
  return highlights;
}

Highlights HighlightGroupWithAllNotes(const SmartHintSolution& hint) {
  Highlights highlights = HighlightZoneAndGroup(hint, AnimatedZone);
  // All notes in an obvious group belong to it, so they can be shown as good at once. In a hidden
  // group they are still mixed with others, so they all get the same neutral colour until the
  // second step separates them.
  const HintColour colour = IsHiddenGroup(hint.Type) ? HintColour::Target : HintColour::NoteGood;
  for (const CellOfGroup& cell : GetCellsOfGroup(hint)) {
    // For example, the group's digits 2 and 5 (0b100100) and another note 7 (0b10000000) give
    // 0b10100100.
    const int allNotes = cell.NotesOfGroup | cell.OtherNotes;
    highlights.push_back(HighlightNotesWithoutDiscs(cell.Position, colour, allNotes, AnimatedNotes));
  }
  return highlights;
}

// The second step passes AnimatedDiscs to introduce the group's digits. The third passes
// StaticNotes, so that only the removed notes are animated.
Highlights HighlightNotesOfGroup(const SmartHintSolution& hint, NotesAnimationType notesAnimation) {
  Highlights highlights = HighlightZoneAndGroup(hint, StaticZone);
  for (const CellOfGroup& cell : GetCellsOfGroup(hint))
    highlights.push_back(
        HighlightNotes(cell.Position, HintColour::NoteGood, cell.NotesOfGroup, notesAnimation));
  return highlights;
}

// For an obvious pair or triple, this is the same as HighlightNotesOfGroup(), because there are no
// other notes.
Highlights HighlightNotesInAndOutsideGroup(const SmartHintSolution& hint) {
  Highlights highlights = HighlightNotesOfGroup(hint, AnimatedDiscs);
  for (const CellOfGroup& cell : GetCellsOfGroup(hint))
    if (cell.OtherNotes != 0)
      highlights.push_back(
          HighlightNotesWithoutDiscs(cell.Position, HintColour::Target, cell.OtherNotes, StaticNotes));
  return highlights;
}

// An obvious pair or triple removes notes from other cells of the same row, column or box.
void AddNotesRemovedFromOtherCells(Highlights& highlights, const SmartHintSolution& hint) {
  // Here `WrongEdits` runs parallel to `CorrectedEdits`, whereas for a hidden group it runs
  // parallel to `InterestingCells`.
  for (std::size_t i = 0; i < hint.CorrectedEdits.size(); ++i) {
    const CellPosition cell = SmartHintHelper::IndexToCoord(hint.CorrectedEdits[i].Cell);
    const int removedNotes = hint.WrongEdits[i];
    highlights.push_back(HighlightNotes(cell, HintColour::NoteBad, removedNotes, AnimatedNotes));
  }
}

// A hidden pair or triple removes notes from its own cells.
void AddNotesRemovedFromGroup(Highlights& highlights, const SmartHintSolution& hint) {
  for (const auto& [cell, notesOfGroup, removedNotes] : GetCellsOfGroup(hint)) {
    // Some cells of a hidden group may contain nothing but the group's digits.
    if (removedNotes == 0) continue;
    // The digits stay visible while copies of them fade in and out on their discs.
    highlights.push_back(HighlightNotesWithoutDiscs(cell, HintColour::NoteBad, removedNotes, StaticNotes));
    highlights.push_back(HighlightNotes(cell, HintColour::NoteBad, removedNotes, AnimatedNotes));
  }
}

Highlights HighlightRemovedNotes(const SmartHintSolution& hint) {
  Highlights highlights = HighlightNotesOfGroup(hint, StaticNotes);
  if (IsHiddenGroup(hint.Type))
    AddNotesRemovedFromGroup(highlights, hint);
  else
    AddNotesRemovedFromOtherCells(highlights, hint);
  return highlights;
}

}  // namespace

Explanation ExplainGroup(const SmartHintSolution& hint) {
  // This must come first, because the functions that build the highlights index the hint's lists
  // without checking them. An incomplete hint gets an empty explanation.
  if (!IsGroupDataComplete(hint)) return {};
  const std::string prefix = TextKeyPrefix(hint.Type);
  const std::vector<int>& digits = hint.InterestingNumbers;
  // A hidden group only changes its own cells, so its last step refers to no zone. An obvious
  // group clears notes elsewhere in `hint.Zone`.
  const ZoneType clearedZone = IsHiddenGroup(hint.Type) ? ZoneType::NONE : hint.Zone;
  return MakeExplanation(
      hint, prefix,
      {MakeStep("smarthints_common_cells", hint.Zone, HighlightGroupWithAllNotes(hint)),
       MakeStep(prefix + "_step2", ZoneType::NONE, digits, HighlightNotesInAndOutsideGroup(hint)),
       MakeStep(prefix + "_step3", clearedZone, digits, HighlightRemovedNotes(hint))});
}

namespace {

Highlights HighlightPointingCells(const SmartHintSolution& hint) {
  const std::vector<PatternCell> pointingCells = GetPatternCells(hint);
  Highlights highlights{HighlightArea(ZoneType::BOX, hint.Cell, AnimatedZone),
                        HighlightBorder(ZoneType::BOX, hint.Cell, AnimatedZone)};
  for (const auto& [cell, notes] : pointingCells) highlights.push_back(ColourTargetCell(cell, AnimatedZone));
  for (const auto& [cell, notes] : pointingCells)
    highlights.push_back(HighlightNotesWithoutDiscs(cell, HintColour::Target, notes, AnimatedNotes));
  return highlights;
}

// Used for two steps: the second animates the line and the digit's discs, and the third uses the
// static version as the background for the removed notes.
Highlights HighlightLineThroughBox(const SmartHintSolution& hint, ZoneAnimation lineAnimation,
                                   NotesAnimationType notesAnimation) {
  const int digitMask = 1 << hint.Num;
  const std::vector<PatternCell> pointingCells = GetPatternCells(hint);
  Highlights highlights{HighlightArea(hint.Zone, hint.Cell, lineAnimation),
                        HighlightArea(ZoneType::BOX, hint.Cell, StaticZone),
                        HighlightBorder(ZoneType::BOX, hint.Cell, StaticZone)};
  // Collected in separate lists, so that the highlights of the digit follow those of the other
  // notes of all cells, not just of their own cell.
  Highlights otherNotes;
  Highlights notesOfDigit;
  for (const auto& [cell, notes] : pointingCells) {
    highlights.push_back(ColourTargetCell(cell, StaticZone));
    // The digit gets its own highlight, so take it out of the other notes. With the digit 4, the
    // notes 4 and 7 (0b10010000) become 0b10000000.
    otherNotes.push_back(
        HighlightNotesWithoutDiscs(cell, HintColour::Target, notes & ~digitMask, StaticNotes));
    notesOfDigit.push_back(HighlightNotes(cell, HintColour::NoteGood, digitMask, notesAnimation));
  }
  AddHighlights(highlights, otherNotes);
  AddHighlights(highlights, notesOfDigit);
  return highlights;
}

// In the box, the digit is only possible on one line, `hint.Zone`. One of these cells must contain
// it, so it can be removed from the rest of that line.
Explanation ExplainPointingCells(const SmartHintSolution& hint) {
  const std::size_t cellCount = hint.Type == HintSolution::pointing_pairs ? 2 : 3;
  if (!AllHaveSize(cellCount, hint.InterestingCells, hint.AllEdits)) return {};
  // Built before the list of steps, because AddRemovedNotes() extends the highlights in place.
  // They are then moved into the last step.
  Highlights lineAndRemovedNotes = HighlightLineThroughBox(hint, StaticZone, StaticNotes);
  AddRemovedNotes(lineAndRemovedNotes, hint);

  // Pairs and triples share the text of all steps. Only their titles differ.
  const std::string prefix = TextKeyPrefix(HintSolution::pointing_pairs);
  return MakeExplanation(
      hint, TextKeyPrefix(hint.Type),
      {MakeStep("smarthints_common_cells", ZoneType::BOX, HighlightPointingCells(hint)),
       MakeStep(prefix + "_step2", hint.Zone, {hint.Num},
                HighlightLineThroughBox(hint, AnimatedZone, AnimatedDiscs)),
       MakeStep(prefix + "_step3", hint.Zone, {hint.Num}, std::move(lineAndRemovedNotes))});
}

Highlights HighlightLineForBoxLineReduction(const SmartHintSolution& hint) {
  const int digitMask = 1 << hint.Num;
  Highlights highlights{HighlightArea(hint.Zone, hint.Cell, AnimatedZone),
                        HighlightBorder(hint.Zone, hint.Cell, AnimatedZone)};
  // These masks are used as they are, whereas HighlightLineThroughBox() first takes the digit out
  // of them.
  for (const auto& [cell, otherNotes] : GetPatternCells(hint)) {
    highlights.push_back(ColourTargetCell(cell, AnimatedZone));
    highlights.push_back(HighlightNotesWithoutDiscs(cell, HintColour::NoteGood, digitMask, AnimatedNotes));
    highlights.push_back(HighlightNotesWithoutDiscs(cell, HintColour::NoteGood, otherNotes, AnimatedNotes));
  }
  return highlights;
}

// The line was animated in the first step, so it stays static here. The second step animates the
// box, and the third shows both static beneath the removed notes.
Highlights HighlightBoxForBoxLineReduction(const SmartHintSolution& hint, ZoneAnimation boxAnimation,
                                           NotesAnimationType notesAnimation) {
  const int digitMask = 1 << hint.Num;
  Highlights highlights{HighlightArea(hint.Zone, hint.Cell, StaticZone),
                        HighlightBorder(hint.Zone, hint.Cell, StaticZone),
                        HighlightArea(ZoneType::BOX, hint.Cell, boxAnimation)};
  for (const auto& [cell, otherNotes] : GetPatternCells(hint)) {
    highlights.push_back(ColourTargetCell(cell, StaticZone));
    // Both highlights have the same colour, so the discs are what sets the digit apart from the
    // other notes.
    highlights.push_back(HighlightNotes(cell, HintColour::NoteGood, digitMask, notesAnimation));
    highlights.push_back(HighlightNotesWithoutDiscs(cell, HintColour::NoteGood, otherNotes, StaticNotes));
  }
  return highlights;
}

// The reverse of ExplainPointingCells(): in the row or column `hint.Zone`, the digit is only
// possible inside one box, so it can be removed from the rest of that box.
Explanation ExplainBoxLineReduction(const SmartHintSolution& hint) {
  const std::size_t cellCount = hint.InterestingCells.size();
  // No separate types for pairs and triples are checked here, so the number of cells decides. A
  // line and a box share only three cells, so there can't be more.
  const bool isPairOrTriple = cellCount == 2 || cellCount == 3;
  if (!isPairOrTriple || !AllHaveSize(cellCount, hint.AllEdits)) return {};
  Highlights boxAndRemovedNotes = HighlightBoxForBoxLineReduction(hint, StaticZone, StaticNotes);
  AddRemovedNotes(boxAndRemovedNotes, hint);

  const std::string prefix = "smarthints_box_line_reduction";
  return MakeExplanation(
      hint, prefix,
      {MakeStep("smarthints_common_cells", hint.Zone, HighlightLineForBoxLineReduction(hint)),
       MakeStep(prefix + "_step2", hint.Zone, {hint.Num},
                HighlightBoxForBoxLineReduction(hint, AnimatedZone, AnimatedDiscs)),
       MakeStep(prefix + "_step3", hint.Zone, {hint.Num}, std::move(boxAndRemovedNotes))});
}

}  // namespace

// Treats every type except the two pointing ones as a box-line reduction, so callers must only
// pass hints about intersections.
Explanation ExplainIntersection(const SmartHintSolution& hint) {
  const bool isPointing =
      hint.Type == HintSolution::pointing_pairs || hint.Type == HintSolution::pointing_triples;
  return isPointing ? ExplainPointingCells(hint) : ExplainBoxLineReduction(hint);
}

}  // namespace game::explaining
