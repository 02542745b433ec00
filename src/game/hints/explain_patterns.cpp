// Explains hints whose cells are spread over the board: X-wing, swordfish, Y-wing and Bowman's bingo.
#include <span>

#include "game/hints/explanation_steps.h"

namespace game::explaining {
namespace {

Explanation ExplainInThreeSteps(const SmartHintSolution& hint, Highlights firstStep, Highlights secondStep,
                                Highlights thirdStep) {
  const std::string prefix = TextKeyPrefix(hint.Type);
  return ExplainNoteCorrection(hint, prefix,
                               {MakeStep(prefix + "_step1", hint.Zone, {hint.Num}, std::move(firstStep)),
                                MakeStep(prefix + "_step2", hint.Zone, {hint.Num}, std::move(secondStep)),
                                MakeStep(prefix + "_step3", hint.Zone, {hint.Num}, std::move(thirdStep))});
}

// An X-wing: in two rows (the base lines), a digit can only be at the corners of a rectangle. So it can be
// removed from the rest of the two columns through these corners (the crossing lines). Rows and columns can
// be swapped.
struct XWingCorners {
  explicit XWingCorners(const SmartHintSolution& hint)
      : topLeft(hint.InterestingCells[0]),
        topRight(hint.InterestingCells[1]),
        bottomLeft(hint.InterestingCells[2]),
        bottomRight(hint.InterestingCells[3]) {}

  CellPosition topLeft, topRight, bottomLeft, bottomRight;
};

Highlights HighlightBaseLines(const SmartHintSolution& hint, Appearance appearance) {
  const XWingCorners corners(hint);
  const CellPosition firstLine = corners.topLeft;
  const CellPosition secondLine = hint.Zone == ZoneType::ROW ? corners.bottomLeft : corners.topRight;
  return {HighlightArea(hint.Zone, firstLine, appearance), HighlightBorder(hint.Zone, firstLine, appearance),
          HighlightArea(hint.Zone, secondLine, appearance),
          HighlightBorder(hint.Zone, secondLine, appearance)};
}

Highlights HighlightXWingCorners(const SmartHintSolution& hint) {
  Highlights highlights = HighlightBaseLines(hint, Animated);
  for (const auto& [corner, otherNotes] : GetPatternCells(hint))
    AddHighlights(highlights, {ColourTargetCell(corner, Animated),
                               ColourNotes(corner, HintColour::Target, otherNotes, Animation),
                               HighlightNotes(corner, HintColour::NoteGood, 1 << hint.Num, NoAnimation)});
  return highlights;
}

// The digit must be at both ends of one of the two diagonals. Shows both possibilities.
Highlights HighlightXWingDiagonals(const SmartHintSolution& hint) {
  Highlights highlights = HighlightBaseLines(hint, NotAnimated);
  for (const auto& [corner, otherNotes] : GetPatternCells(hint))
    AddHighlights(highlights, {ColourTargetCell(corner, NotAnimated),
                               ColourNotes(corner, HintColour::Target, otherNotes, NoAnimation)});
  const int digitMask = 1 << hint.Num;
  const auto& [topLeft, topRight, bottomLeft, bottomRight] = XWingCorners(hint);
  AddHighlights(highlights, {HighlightNotes(topLeft, HintColour::NoteGood, digitMask, NoAnimation),
                             HighlightNotes(bottomRight, HintColour::NoteGood, digitMask, NoAnimation),
                             ConnectNotes(topLeft, bottomRight, HintColour::NoteAdd, hint.Num),
                             HighlightNotes(topRight, HintColour::NoteAdd, digitMask, NoAnimation),
                             HighlightNotes(bottomLeft, HintColour::NoteAdd, digitMask, NoAnimation),
                             ConnectNotes(bottomLeft, topRight, HintColour::NoteGood, hint.Num)});
  return highlights;
}

Explanation ExplainXWing(const SmartHintSolution& hint, ZoneType crossingKind) {
  const XWingCorners corners(hint);
  const CellPosition secondCrossingLine = hint.Zone == ZoneType::ROW ? corners.topRight : corners.bottomLeft;
  Highlights withDiagonals = HighlightXWingDiagonals(hint);
  Highlights withRemovedNotes = withDiagonals;
  AddHighlights(withRemovedNotes, {HighlightArea(crossingKind, corners.topLeft, Animated),
                                   HighlightArea(crossingKind, secondCrossingLine, Animated)});
  AddRemovedNotes(withRemovedNotes, hint);
  return ExplainInThreeSteps(hint, HighlightXWingCorners(hint), std::move(withDiagonals),
                             std::move(withRemovedNotes));
}

Highlights HighlightSwordfish(const SmartHintSolution& hint, Appearance appearance,
                              NotesAnimationType animation) {
  const std::vector<CellPosition>& cells = hint.InterestingCells;
  // Each line has two of the pattern's six cells.
  const CellPosition baseLines[] = {cells[0], cells[2], cells[4]};
  const int digitMask = 1 << hint.Num;
  Highlights highlights;
  for (const CellPosition line : baseLines) highlights.push_back(HighlightArea(hint.Zone, line, appearance));
  for (const CellPosition line : baseLines)
    highlights.push_back(HighlightBorder(hint.Zone, line, appearance));
  for (const auto& [cell, otherNotes] : GetPatternCells(hint))
    AddHighlights(highlights, {ColourTargetCell(cell, appearance),
                               HighlightNotes(cell, HintColour::NoteGood, digitMask, animation),
                               ColourNotes(cell, HintColour::NoteGood, otherNotes, animation)});
  return highlights;
}

Explanation ExplainSwordfish(const SmartHintSolution& hint, ZoneType crossingKind) {
  const std::vector<CellPosition>& cells = hint.InterestingCells;
  Highlights withConnections = HighlightSwordfish(hint, NotAnimated, NoAnimation);
  for (const CellPosition from : cells)
    for (const CellPosition to : cells) {
      const bool areInSameLine = from.x == to.x || from.y == to.y;
      if (areInSameLine && !(from == to))
        withConnections.push_back(ConnectNotes(from, to, HintColour::NoteGood, hint.Num));
    }

  Highlights withRemovedNotes = withConnections;
  // The cells of two base lines are enough to find all three crossing lines.
  const std::span cellsOfTwoBaseLines = std::span(cells).first(4);
  for (const CellPosition cell : cellsOfTwoBaseLines)
    withRemovedNotes.push_back(HighlightArea(crossingKind, cell, Animated));
  AddRemovedNotes(withRemovedNotes, hint);
  return ExplainInThreeSteps(hint, HighlightSwordfish(hint, Animated, AnimationBackOnly),
                             std::move(withConnections), std::move(withRemovedNotes));
}

}  // namespace

Explanation ExplainFish(const SmartHintSolution& hint) {
  const bool isXWing = hint.Type == HintSolution::x_wing;
  const std::size_t patternSize = isXWing ? 4 : 6;
  if (!AllHaveSize(patternSize, hint.InterestingCells, hint.AllEdits)) return {};
  const ZoneType crossingKind = hint.Zone == ZoneType::ROW ? ZoneType::COL : ZoneType::ROW;
  return isXWing ? ExplainXWing(hint, crossingKind) : ExplainSwordfish(hint, crossingKind);
}

namespace {

struct YWingCells {
  explicit YWingCells(const SmartHintSolution& hint)
      : pivot(hint.InterestingCells[0]),
        firstWing(hint.InterestingCells[1]),
        secondWing(hint.InterestingCells[2]),
        isFirstInPivotsBox(SmartHintHelper::IsCellsInSamePiece(pivot, firstWing, ZoneType::BOX)),
        isSecondInPivotsBox(SmartHintHelper::IsCellsInSamePiece(pivot, secondWing, ZoneType::BOX)) {}

  CellPosition pivot;
  CellPosition firstWing;
  CellPosition secondWing;
  bool isFirstInPivotsBox;
  bool isSecondInPivotsBox;
};

// Highlights the row, column or box that the pivot shares with each wing.
void AddZonesOfPivotAndWings(Highlights& highlights, const YWingCells& cells, Appearance appearance) {
  if (cells.isFirstInPivotsBox || cells.isSecondInPivotsBox)
    highlights.push_back(HighlightArea(ZoneType::BOX, cells.pivot, appearance));
  if (!cells.isFirstInPivotsBox) highlights.push_back(HighlightArea(ZoneType::ROW, cells.pivot, appearance));
  if (!cells.isSecondInPivotsBox) highlights.push_back(HighlightArea(ZoneType::COL, cells.pivot, appearance));
}

// Highlights the column of the first wing and the row of the second one. They cross in the cell that loses a
// note. If the pivot and both wings are in the same box, only highlights the row or column that the wings
// share, if there is one.
void AddLinesThroughWings(Highlights& highlights, const YWingCells& cells) {
  const bool areAllInOneBox = cells.isFirstInPivotsBox && cells.isSecondInPivotsBox;
  if (!areAllInOneBox) {
    highlights.push_back(HighlightArea(ZoneType::COL, cells.firstWing, Animated));
    highlights.push_back(HighlightArea(ZoneType::ROW, cells.secondWing, Animated));
  } else if (cells.firstWing.x == cells.secondWing.x) {
    highlights.push_back(HighlightArea(ZoneType::COL, cells.firstWing, Animated));
  } else if (cells.firstWing.y == cells.secondWing.y) {
    highlights.push_back(HighlightArea(ZoneType::ROW, cells.firstWing, Animated));
  }
}

Highlights HighlightPivotAndWings(const YWingCells& cells, Appearance pivotAppearance) {
  return {ColourTargetCell(cells.pivot, pivotAppearance),
          HighlightArea(ZoneType::CELL, cells.firstWing, NotAnimated),
          HighlightArea(ZoneType::CELL, cells.secondWing, NotAnimated)};
}

Highlights HighlightYWing(const SmartHintSolution& hint) {
  Highlights highlights;
  for (const auto& [cell, notes] : GetPatternCells(hint))
    AddHighlights(highlights, {HighlightArea(ZoneType::CELL, cell, Animated),
                               HighlightBorder(ZoneType::CELL, cell, Animated),
                               HighlightNotes(cell, HintColour::NoteGood, notes, NoAnimation)});
  return highlights;
}

Highlights HighlightYWingWithZones(const SmartHintSolution& hint, const YWingCells& cells) {
  Highlights highlights = HighlightPivotAndWings(cells, Animated);
  for (const auto& [cell, notes] : GetPatternCells(hint))
    AddHighlights(highlights, {HighlightBorder(ZoneType::CELL, cell, NotAnimated),
                               HighlightNotes(cell, HintColour::NoteGood, notes, NoAnimation)});
  AddZonesOfPivotAndWings(highlights, cells, Animated);
  return highlights;
}

Highlights HighlightNotesRemovedByYWing(const SmartHintSolution& hint, const YWingCells& cells) {
  const int digitMask = 1 << hint.Num;
  const int pivotNotes = hint.AllEdits[0];
  const int firstWingNotes = hint.AllEdits[1];
  const int secondWingNotes = hint.AllEdits[2];
  Highlights highlights = HighlightPivotAndWings(cells, NotAnimated);
  for (const CellPosition cell : hint.InterestingCells)
    highlights.push_back(HighlightBorder(ZoneType::CELL, cell, NotAnimated));
  AddHighlights(highlights,
                {HighlightNotes(cells.pivot, HintColour::NoteGood, pivotNotes & firstWingNotes, NoAnimation),
                 HighlightNotes(cells.pivot, HintColour::NoteAdd, pivotNotes & secondWingNotes, NoAnimation),
                 HighlightNotes(cells.firstWing, HintColour::NoteGood, digitMask, NoAnimation),
                 HighlightNotes(cells.secondWing, HintColour::NoteAdd, digitMask, NoAnimation)});
  AddZonesOfPivotAndWings(highlights, cells, NotAnimated);
  AddLinesThroughWings(highlights, cells);
  AddRemovedNotes(highlights, hint);
  return highlights;
}

}  // namespace

Explanation ExplainYWing(const SmartHintSolution& hint) {
  if (!AllHaveSize(3, hint.InterestingCells, hint.AllEdits, hint.InterestingNumbers)) return {};
  const YWingCells cells(hint);
  const std::string prefix = TextKeyPrefix(hint.Type);
  return ExplainNoteCorrection(
      hint, prefix,
      {MakeStep(prefix + "_step1", ZoneType::NONE, hint.InterestingNumbers, HighlightYWing(hint)),
       MakeStep(prefix + "_step2", ZoneType::NONE, {hint.Num}, HighlightYWingWithZones(hint, cells)),
       MakeStep(prefix + "_step3", ZoneType::NONE, {hint.Num}, HighlightNotesRemovedByYWing(hint, cells))});
}

namespace {

NotesAnimationType NotesAnimationOf(Appearance appearance) {
  return appearance == Animated ? AnimationBackOnly : NoAnimation;
}

void AddNotes(Highlights& highlights, const std::vector<CellNotes>& notesOfCells, HintColour colour,
              Appearance appearance) {
  for (const CellNotes notes : notesOfCells)
    highlights.push_back(HighlightNotes(SmartHintHelper::IndexToCoord(notes.Cell), colour, notes.Mask,
                                        NotesAnimationOf(appearance)));
}

void AddCellsWithNotes(Highlights& highlights, const std::vector<CellNotes>& notesOfCells, HintColour colour,
                       Appearance appearance) {
  for (const CellNotes notes : notesOfCells) {
    const CellPosition cell = SmartHintHelper::IndexToCoord(notes.Cell);
    highlights.push_back(HighlightArea(ZoneType::CELL, cell, appearance));
    highlights.push_back(HighlightNotes(cell, colour, notes.Mask, NotesAnimationOf(appearance)));
  }
}

// Shows what the assumed digit changes in its own row, column and box.
Highlights HighlightFirstConsequences(const SmartHintBowmanSolution& hint, Appearance appearance) {
  const std::vector<CellNotes>& removedNotes = hint.BowmanBad1;
  const std::vector<CellNotes>& cellsWithOneNoteLeft = hint.BowmanIsolated1;
  Highlights highlights{HighlightBorder(ZoneType::CELL, hint.Cell, NotAnimated),
                        HighlightArea(ZoneType::ROW, hint.Cell, appearance),
                        HighlightArea(ZoneType::COL, hint.Cell, appearance),
                        HighlightArea(ZoneType::BOX, hint.Cell, appearance), ShowDigit(hint.Cell, hint.Num)};
  AddNotes(highlights, removedNotes, HintColour::NoteBad, appearance);
  AddNotes(highlights, cellsWithOneNoteLeft, HintColour::NoteAdd, appearance);
  return highlights;
}

Highlights HighlightAllConsequences(const SmartHintBowmanSolution& hint) {
  const std::vector<CellNotes>& removedNotes = hint.BowmanBad2;
  const std::vector<CellNotes>& cellsWithOneNoteLeft = hint.BowmanIsolated2;
  Highlights highlights = HighlightFirstConsequences(hint, NotAnimated);
  AddCellsWithNotes(highlights, removedNotes, HintColour::NoteBad, Animated);
  AddCellsWithNotes(highlights, cellsWithOneNoteLeft, HintColour::NoteAdd, Animated);
  return highlights;
}

Highlights HighlightConflictingCells(const SmartHintBowmanSolution& hint) {
  const auto& [firstIndex, firstNotes] = hint.BowmanInvalidCells[0];
  const auto& [secondIndex, secondNotes] = hint.BowmanInvalidCells[1];
  const CellPosition firstCell = SmartHintHelper::IndexToCoord(firstIndex);
  const CellPosition secondCell = SmartHintHelper::IndexToCoord(secondIndex);
  Highlights highlights{ColourTargetCell(firstCell, Animated),
                        HighlightNotes(firstCell, HintColour::NoteGood, firstNotes, AnimationBackOnly),
                        ColourTargetCell(secondCell, Animated),
                        HighlightArea(ZoneType::CELL, secondCell, Animated)};
  const bool hasSecondCellNotes = !hint.BowmanInvalidCellIsNum;
  if (hasSecondCellNotes)
    highlights.push_back(HighlightNotes(secondCell, HintColour::NoteGood, secondNotes, AnimationBackOnly));
  return highlights;
}

Highlights HighlightContradiction(const SmartHintBowmanSolution& hint) {
  const CellNotes firstConflict = hint.BowmanInvalidCells[0];
  const CellNotes secondConflict = hint.BowmanInvalidCells[1];
  const auto isInConflict = [&](CellNotes notes) {
    return notes.Cell == firstConflict.Cell || notes.Cell == secondConflict.Cell;
  };
  const std::vector<CellNotes>& removedNotes = hint.BowmanBad2;
  std::vector<CellNotes> otherCellsWithOneNoteLeft = hint.BowmanIsolated2;
  std::erase_if(otherCellsWithOneNoteLeft, isInConflict);
  Highlights highlights = HighlightFirstConsequences(hint, NotAnimated);
  AddCellsWithNotes(highlights, removedNotes, HintColour::NoteBad, NotAnimated);
  AddCellsWithNotes(highlights, otherCellsWithOneNoteLeft, HintColour::NoteAdd, NotAnimated);
  AddHighlights(highlights, HighlightConflictingCells(hint));
  return highlights;
}

}  // namespace

Explanation ExplainBowman(const SmartHintSolution& anyHint) {
  const auto* hint = dynamic_cast<const SmartHintBowmanSolution*>(&anyHint);
  const bool isComplete = hint && !hint->BowmanIsolated1.empty() && !hint->BowmanBad1.empty() &&
                          !hint->CorrectedEdits.empty() && AllHaveSize(2, hint->BowmanInvalidCells);
  if (!isComplete) return {};

  const CellPosition cell = hint->Cell;
  const int assumedNote = 1 << hint->Num;
  const int otherNotes = hint->CorrectedEdits[0].Mask;
  const Highlights assumedCell{HighlightBorder(ZoneType::CELL, cell, Animated),
                               HighlightArea(ZoneType::CELL, cell, Animated)};
  Highlights assumption = assumedCell;
  assumption.push_back(HighlightNotes(cell, HintColour::NoteGood, assumedNote, NoAnimation));
  assumption.push_back(HighlightNotes(cell, HintColour::NoteBad, otherNotes, NoAnimation));
  Highlights removedNote = assumedCell;
  removedNote.push_back(HighlightNotes(cell, HintColour::NoteBad, assumedNote, NoAnimation));

  const std::string prefix = TextKeyPrefix(hint->Type);
  const std::vector<int> digits{hint->Num};
  return ExplainNoteCorrection(
      *hint, prefix,
      {MakeStep(prefix + "_step1", ZoneType::NONE, digits, std::move(assumption)),
       MakeStep(prefix + "_step2", ZoneType::NONE, digits, HighlightFirstConsequences(*hint, Animated)),
       MakeStep(prefix + "_step3", ZoneType::NONE, digits, HighlightAllConsequences(*hint)),
       MakeStep(prefix + "_step4", ZoneType::NONE, digits, HighlightContradiction(*hint)),
       MakeStep(prefix + "_step5", ZoneType::NONE, digits, std::move(removedNote))});
}

}  // namespace game::explaining
