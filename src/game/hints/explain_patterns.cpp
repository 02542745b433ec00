// Explains the patterns that extend over the whole board: X-wing, swordfish, Y-wing and Bowman's bingo.
#include <span>

#include "game/hints/explanation_steps.h"

namespace game::explaining {
namespace {

Explanation ExplainInThreeSteps(const SmartHintSolution& solution, Highlights first, Highlights second,
                                Highlights third) {
  const std::string prefix = TextKeyPrefix(solution.Type);
  return ExplainNoteCorrection(
      solution, prefix,
      {MakeStep(prefix + "_step1", solution.Zone, {solution.Num}, std::move(first)),
       MakeStep(prefix + "_step2", solution.Zone, {solution.Num}, std::move(second)),
       MakeStep(prefix + "_step3", solution.Zone, {solution.Num}, std::move(third))});
}

// Explains an X-wing: in two rows, the digit can only be at the corners of a rectangle, so it can be removed
// from the other cells of the two columns that cross them. Rows and columns may be swapped. The lines that
// limit the digit are called base lines, and those that lose notes are called crossing lines.
Explanation ExplainXWing(const SmartHintSolution& solution, ZoneType crossingKind) {
  const std::vector<CellPosition>& corners = solution.InterestingCells;
  const CellPosition topLeft = corners[0], topRight = corners[1];
  const CellPosition bottomLeft = corners[2], bottomRight = corners[3];
  const int digitMask = 1 << solution.Num;
  const bool areRowsBase = solution.Zone == ZoneType::ROW;
  const CellPosition secondBaseLine = areRowsBase ? bottomLeft : topRight;
  const CellPosition secondCrossingLine = areRowsBase ? topRight : bottomLeft;
  const auto highlightBaseLines = [&](Appearance appearance) -> Highlights {
    return {HighlightArea(solution.Zone, topLeft, appearance),
            HighlightBorder(solution.Zone, topLeft, appearance),
            HighlightArea(solution.Zone, secondBaseLine, appearance),
            HighlightBorder(solution.Zone, secondBaseLine, appearance)};
  };

  Highlights withCorners = highlightBaseLines(Animated);
  Highlights withDiagonals = highlightBaseLines(NotAnimated);
  for (std::size_t i = 0; i < corners.size(); ++i) {
    const int otherNotes = solution.AllEdits[i];
    AddHighlights(withCorners, {ColourTargetCell(corners[i], Animated),
                                ColourNotes(corners[i], HintColour::Target, otherNotes, Animation),
                                HighlightNotes(corners[i], HintColour::NoteGood, digitMask, NoAnimation)});
    AddHighlights(withDiagonals, {ColourTargetCell(corners[i], NotAnimated),
                                  ColourNotes(corners[i], HintColour::Target, otherNotes, NoAnimation)});
  }
  // In an X-wing, the digit must be at both ends of one of the two diagonals. Show both possibilities.
  AddHighlights(withDiagonals, {HighlightNotes(topLeft, HintColour::NoteGood, digitMask, NoAnimation),
                                HighlightNotes(bottomRight, HintColour::NoteGood, digitMask, NoAnimation),
                                ConnectNotes(topLeft, bottomRight, HintColour::NoteAdd, solution.Num),
                                HighlightNotes(topRight, HintColour::NoteAdd, digitMask, NoAnimation),
                                HighlightNotes(bottomLeft, HintColour::NoteAdd, digitMask, NoAnimation),
                                ConnectNotes(bottomLeft, topRight, HintColour::NoteGood, solution.Num)});

  Highlights withRemovedNotes = withDiagonals;
  AddHighlights(withRemovedNotes, {HighlightArea(crossingKind, topLeft, Animated),
                                   HighlightArea(crossingKind, secondCrossingLine, Animated)});
  AddRemovedNotes(withRemovedNotes, solution);
  return ExplainInThreeSteps(solution, std::move(withCorners), std::move(withDiagonals),
                             std::move(withRemovedNotes));
}

Highlights HighlightSwordfish(const SmartHintSolution& solution, Appearance appearance,
                              NotesAnimationType animation) {
  const std::vector<CellPosition>& cells = solution.InterestingCells;
  // Each line has two of the pattern's six cells.
  const CellPosition baseLines[] = {cells[0], cells[2], cells[4]};
  Highlights highlights;
  for (const CellPosition line : baseLines)
    highlights.push_back(HighlightArea(solution.Zone, line, appearance));
  for (const CellPosition line : baseLines)
    highlights.push_back(HighlightBorder(solution.Zone, line, appearance));
  for (std::size_t i = 0; i < cells.size(); ++i)
    AddHighlights(highlights, {ColourTargetCell(cells[i], appearance),
                               HighlightNotes(cells[i], HintColour::NoteGood, 1 << solution.Num, animation),
                               ColourNotes(cells[i], HintColour::NoteGood, solution.AllEdits[i], animation)});
  return highlights;
}

Explanation ExplainSwordfish(const SmartHintSolution& solution, ZoneType crossingKind) {
  const std::vector<CellPosition>& cells = solution.InterestingCells;
  Highlights withConnections = HighlightSwordfish(solution, NotAnimated, NoAnimation);
  for (const CellPosition from : cells)
    for (const CellPosition to : cells) {
      const bool areInSameLine = from.x == to.x || from.y == to.y;
      if (areInSameLine && !(from == to))
        withConnections.push_back(ConnectNotes(from, to, HintColour::NoteGood, solution.Num));
    }

  Highlights withRemovedNotes = withConnections;
  // The first four of the pattern's six cells already include a cell of each crossing line.
  for (const CellPosition cell : std::span(cells).first(4))
    withRemovedNotes.push_back(HighlightArea(crossingKind, cell, Animated));
  AddRemovedNotes(withRemovedNotes, solution);
  return ExplainInThreeSteps(solution, HighlightSwordfish(solution, Animated, AnimationBackOnly),
                             std::move(withConnections), std::move(withRemovedNotes));
}

}  // namespace

Explanation ExplainFish(const SmartHintSolution& solution) {
  const bool isXWing = solution.Type == HintSolution::x_wing;
  const std::size_t cellCount = isXWing ? 4 : 6;
  if (!AllHaveSize(cellCount, solution.InterestingCells, solution.AllEdits)) return {};
  const ZoneType crossingKind = solution.Zone == ZoneType::ROW ? ZoneType::COL : ZoneType::ROW;
  return isXWing ? ExplainXWing(solution, crossingKind) : ExplainSwordfish(solution, crossingKind);
}

namespace {

struct YWingCells {
  explicit YWingCells(const SmartHintSolution& solution)
      : pivot(solution.InterestingCells[0]),
        firstWing(solution.InterestingCells[1]),
        secondWing(solution.InterestingCells[2]),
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

// Highlights the rows and columns of the wings in which notes are removed.
void AddLinesThroughWings(Highlights& highlights, const YWingCells& cells) {
  if (!cells.isFirstInPivotsBox || !cells.isSecondInPivotsBox) {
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

Highlights HighlightYWingRemoval(const SmartHintSolution& solution, const YWingCells& cells) {
  const int digitMask = 1 << solution.Num;
  const int pivotNotes = solution.AllEdits[0];
  const int firstWingNotes = solution.AllEdits[1];
  const int secondWingNotes = solution.AllEdits[2];
  Highlights highlights = HighlightPivotAndWings(cells, NotAnimated);
  for (const CellPosition cell : solution.InterestingCells)
    highlights.push_back(HighlightBorder(ZoneType::CELL, cell, NotAnimated));
  AddHighlights(highlights,
                {HighlightNotes(cells.pivot, HintColour::NoteGood, pivotNotes & firstWingNotes, NoAnimation),
                 HighlightNotes(cells.pivot, HintColour::NoteAdd, pivotNotes & secondWingNotes, NoAnimation),
                 HighlightNotes(cells.firstWing, HintColour::NoteGood, digitMask, NoAnimation),
                 HighlightNotes(cells.secondWing, HintColour::NoteAdd, digitMask, NoAnimation)});
  AddZonesOfPivotAndWings(highlights, cells, NotAnimated);
  AddLinesThroughWings(highlights, cells);
  AddRemovedNotes(highlights, solution);
  return highlights;
}

}  // namespace

Explanation ExplainYWing(const SmartHintSolution& solution) {
  if (!AllHaveSize(3, solution.InterestingCells, solution.AllEdits, solution.InterestingNumbers)) return {};
  const YWingCells cells(solution);
  Highlights pattern;
  Highlights patternWithZones = HighlightPivotAndWings(cells, Animated);
  for (std::size_t i = 0; i < solution.InterestingCells.size(); ++i) {
    const CellPosition cell = solution.InterestingCells[i];
    const ZoneHighlight notes = HighlightNotes(cell, HintColour::NoteGood, solution.AllEdits[i], NoAnimation);
    AddHighlights(pattern, {HighlightArea(ZoneType::CELL, cell, Animated),
                            HighlightBorder(ZoneType::CELL, cell, Animated), notes});
    AddHighlights(patternWithZones, {HighlightBorder(ZoneType::CELL, cell, NotAnimated), notes});
  }
  AddZonesOfPivotAndWings(patternWithZones, cells, Animated);

  const std::string prefix = TextKeyPrefix(solution.Type);
  return ExplainNoteCorrection(
      solution, prefix,
      {MakeStep(prefix + "_step1", ZoneType::NONE, solution.InterestingNumbers, std::move(pattern)),
       MakeStep(prefix + "_step2", ZoneType::NONE, {solution.Num}, std::move(patternWithZones)),
       MakeStep(prefix + "_step3", ZoneType::NONE, {solution.Num}, HighlightYWingRemoval(solution, cells))});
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

// Shows what the assumed digit changes in its row, column and box.
Highlights HighlightFirstConsequences(const SmartHintBowmanSolution& solution, Appearance appearance) {
  Highlights highlights{HighlightBorder(ZoneType::CELL, solution.Cell, NotAnimated),
                        HighlightArea(ZoneType::ROW, solution.Cell, appearance),
                        HighlightArea(ZoneType::COL, solution.Cell, appearance),
                        HighlightArea(ZoneType::BOX, solution.Cell, appearance),
                        ShowDigit(solution.Cell, solution.Num)};
  AddNotes(highlights, solution.BowmanBad1, HintColour::NoteBad, appearance);
  AddNotes(highlights, solution.BowmanIsolated1, HintColour::NoteAdd, appearance);
  return highlights;
}

Highlights HighlightAllConsequences(const SmartHintBowmanSolution& solution) {
  Highlights highlights = HighlightFirstConsequences(solution, NotAnimated);
  AddCellsWithNotes(highlights, solution.BowmanBad2, HintColour::NoteBad, Animated);
  AddCellsWithNotes(highlights, solution.BowmanIsolated2, HintColour::NoteAdd, Animated);
  return highlights;
}

Highlights HighlightContradiction(const SmartHintBowmanSolution& solution) {
  const CellNotes first = solution.BowmanInvalidCells[0];
  const CellNotes second = solution.BowmanInvalidCells[1];
  std::vector<CellNotes> otherIsolatedCells = solution.BowmanIsolated2;
  std::erase_if(otherIsolatedCells,
                [&](CellNotes notes) { return notes.Cell == first.Cell || notes.Cell == second.Cell; });
  Highlights highlights = HighlightFirstConsequences(solution, NotAnimated);
  AddCellsWithNotes(highlights, solution.BowmanBad2, HintColour::NoteBad, NotAnimated);
  AddCellsWithNotes(highlights, otherIsolatedCells, HintColour::NoteAdd, NotAnimated);

  const CellPosition firstCell = SmartHintHelper::IndexToCoord(first.Cell);
  const CellPosition secondCell = SmartHintHelper::IndexToCoord(second.Cell);
  AddHighlights(highlights, {ColourTargetCell(firstCell, Animated),
                             HighlightNotes(firstCell, HintColour::NoteGood, first.Mask, AnimationBackOnly),
                             ColourTargetCell(secondCell, Animated),
                             HighlightArea(ZoneType::CELL, secondCell, Animated)});
  if (!solution.BowmanInvalidCellIsNum)
    highlights.push_back(HighlightNotes(secondCell, HintColour::NoteGood, second.Mask, AnimationBackOnly));
  return highlights;
}

}  // namespace

Explanation ExplainBowman(const SmartHintSolution& hint) {
  const auto* solution = dynamic_cast<const SmartHintBowmanSolution*>(&hint);
  const bool isComplete = solution && !solution->BowmanIsolated1.empty() && !solution->BowmanBad1.empty() &&
                          !solution->CorrectedEdits.empty() && AllHaveSize(2, solution->BowmanInvalidCells);
  if (!isComplete) return {};

  const CellPosition cell = solution->Cell;
  const int assumedNote = 1 << solution->Num;
  const int otherNotes = solution->CorrectedEdits[0].Mask;
  const Highlights assumedCell{HighlightBorder(ZoneType::CELL, cell, Animated),
                               HighlightArea(ZoneType::CELL, cell, Animated)};
  Highlights assumption = assumedCell;
  assumption.push_back(HighlightNotes(cell, HintColour::NoteGood, assumedNote, NoAnimation));
  assumption.push_back(HighlightNotes(cell, HintColour::NoteBad, otherNotes, NoAnimation));
  Highlights removedNote = assumedCell;
  removedNote.push_back(HighlightNotes(cell, HintColour::NoteBad, assumedNote, NoAnimation));

  const std::string prefix = TextKeyPrefix(solution->Type);
  const std::vector<int> digits{solution->Num};
  return ExplainNoteCorrection(
      *solution, prefix,
      {MakeStep(prefix + "_step1", ZoneType::NONE, digits, std::move(assumption)),
       MakeStep(prefix + "_step2", ZoneType::NONE, digits, HighlightFirstConsequences(*solution, Animated)),
       MakeStep(prefix + "_step3", ZoneType::NONE, digits, HighlightAllConsequences(*solution)),
       MakeStep(prefix + "_step4", ZoneType::NONE, digits, HighlightContradiction(*solution)),
       MakeStep(prefix + "_step5", ZoneType::NONE, digits, std::move(removedNote))});
}

}  // namespace game::explaining
