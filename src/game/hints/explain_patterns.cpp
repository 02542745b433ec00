// Explains hints whose cells are spread over the board: X-wing, swordfish, Y-wing and Bowman's bingo.
#include <span>

#include "game/hints/explanation_steps.h"

namespace game::explaining {
namespace {

// Both fish patterns get their three steps here. The steps share the zone and the digit, and
// differ in text key suffix and highlights. The highlights are taken by value, so callers can hand
// over finished lists without a copy.
Explanation ExplainInThreeSteps(const SmartHintSolution& hint, Highlights firstStep, Highlights secondStep,
                                Highlights thirdStep) {
  const std::string prefix = TextKeyPrefix(hint.Type);
  return MakeExplanation(hint, prefix,
                         {MakeStep(prefix + "_step1", hint.Zone, {hint.Num}, std::move(firstStep)),
                          MakeStep(prefix + "_step2", hint.Zone, {hint.Num}, std::move(secondStep)),
                          MakeStep(prefix + "_step3", hint.Zone, {hint.Num}, std::move(thirdStep))});
}

// An X-wing: in two rows (the base lines), a digit can only be at the corners of a rectangle. So it can be
// removed from the rest of the two columns through these corners (the crossing lines). Rows and columns can
// be swapped.
struct XWingCorners {
  // Relies on the corners being listed row by row. With x as the column and y as the row, corners
  // in columns 1 and 5 of rows 2 and 6 must come as (1,2), (5,2), (1,6), (5,6). There is no size
  // check here, so ExplainFish must have made sure that there are four cells.
  explicit XWingCorners(const SmartHintSolution& hint)
      : topLeft(hint.InterestingCells[0]),
        topRight(hint.InterestingCells[1]),
        bottomLeft(hint.InterestingCells[2]),
        bottomRight(hint.InterestingCells[3]) {}

  // HighlightXWingDiagonals unpacks this struct with a structured binding, which goes by
  // declaration order. Reordering these fields would silently swap corners there.
  CellPosition topLeft, topRight, bottomLeft, bottomRight;
};

// A line is given by its type and one cell in it, so one corner from each base line is enough.
Highlights HighlightBaseLines(const SmartHintSolution& hint, ZoneAnimation animation) {
  const XWingCorners corners(hint);
  const CellPosition cellInFirstLine = corners.topLeft;
  // The top left corner is in the first base line either way. If the base lines are rows, the
  // second one goes through the bottom left corner. If they are columns, it goes through the top
  // right corner.
  const CellPosition cellInSecondLine = hint.Zone == ZoneType::ROW ? corners.bottomLeft : corners.topRight;
  return {HighlightArea(hint.Zone, cellInFirstLine, animation),
          HighlightBorder(hint.Zone, cellInFirstLine, animation),
          HighlightArea(hint.Zone, cellInSecondLine, animation),
          HighlightBorder(hint.Zone, cellInSecondLine, animation)};
}

// First step: the base lines and corners appear with animation, and the hint's digit gets another
// colour than the other notes in the corners.
Highlights HighlightXWingCorners(const SmartHintSolution& hint) {
  // In a mask of notes, bit n stands for digit n. For example, digit 4 gives 1 << 4 = 16.
  const int digitMask = 1 << hint.Num;
  Highlights highlights = HighlightBaseLines(hint, AnimatedZone);
  for (const auto& [corner, otherNotes] : GetPatternCells(hint))
    AddHighlights(highlights,
                  {ColourTargetCell(corner, AnimatedZone),
                   HighlightNotesWithoutDiscs(corner, HintColour::Target, otherNotes, AnimatedNotes),
                   HighlightNotes(corner, HintColour::NoteGood, digitMask, StaticNotes)});
  return highlights;
}

// Keeps the two colours of one diagonal together, so that the two diagonals can be set up as
// mirror images of each other.
struct DiagonalColours {
  HintColour Notes;
  HintColour ContrastingLine;  // connects the notes
};

// The digit must be at both ends of one of the two diagonals. Shows both possibilities.
Highlights HighlightXWingDiagonals(const SmartHintSolution& hint) {
  // The base lines and corners were already animated in the first step, so they are static here
  // and only serve as the background for the diagonals.
  Highlights highlights = HighlightBaseLines(hint, StaticZone);
  for (const auto& [corner, otherNotes] : GetPatternCells(hint))
    AddHighlights(highlights,
                  {ColourTargetCell(corner, StaticZone),
                   HighlightNotesWithoutDiscs(corner, HintColour::Target, otherNotes, StaticNotes)});

  const int digitMask = 1 << hint.Num;
  // Binding the temporary to a const reference keeps it alive until the end of the function, so
  // the four names stay valid.
  const auto& [topLeft, topRight, bottomLeft, bottomRight] = XWingCorners(hint);
  // The two diagonals use the same two colours with the roles swapped. A line therefore has the
  // colour of the other diagonal's notes, and stands out from the notes at its own ends.
  constexpr DiagonalColours Falling{.Notes = HintColour::NoteGood, .ContrastingLine = HintColour::NoteAdd};
  AddHighlights(highlights, {HighlightNotes(topLeft, Falling.Notes, digitMask, StaticNotes),
                             HighlightNotes(bottomRight, Falling.Notes, digitMask, StaticNotes),
                             ConnectNotes(topLeft, bottomRight, Falling.ContrastingLine, hint.Num)});
  constexpr DiagonalColours Rising{.Notes = HintColour::NoteAdd, .ContrastingLine = HintColour::NoteGood};
  AddHighlights(highlights, {HighlightNotes(topRight, Rising.Notes, digitMask, StaticNotes),
                             HighlightNotes(bottomLeft, Rising.Notes, digitMask, StaticNotes),
                             ConnectNotes(bottomLeft, topRight, Rising.ContrastingLine, hint.Num)});
  return highlights;
}

// The third step is the second one plus the crossing lines and the removed notes. It therefore
// starts as a copy of the second step, which must be made before that list is moved into the
// explanation.
Explanation ExplainXWing(const SmartHintSolution& hint, ZoneType crossingKind) {
  const XWingCorners corners(hint);
  // The mirror image of the choice in HighlightBaseLines. If the base lines are rows, the crossing
  // lines are the columns through the top left and top right corners. Otherwise, they are the rows
  // through the top left and bottom left corners.
  const CellPosition cellInSecondCrossingLine =
      hint.Zone == ZoneType::ROW ? corners.topRight : corners.bottomLeft;
  Highlights withDiagonals = HighlightXWingDiagonals(hint);
  Highlights withRemovedNotes = withDiagonals;
  AddHighlights(withRemovedNotes, {HighlightArea(crossingKind, corners.topLeft, AnimatedZone),
                                   HighlightArea(crossingKind, cellInSecondCrossingLine, AnimatedZone)});
  AddRemovedNotes(withRemovedNotes, hint);
  return ExplainInThreeSteps(hint, HighlightXWingCorners(hint), std::move(withDiagonals),
                             std::move(withRemovedNotes));
}

// Draws the background that all three swordfish steps share. The first step passes the animated
// variants, and the later steps pass the static ones.
Highlights HighlightSwordfish(const SmartHintSolution& hint, ZoneAnimation zoneAnimation,
                              NotesAnimationType notesAnimation) {
  // The pattern has six cells, two in each base line.
  const std::vector<CellPosition>& cells = hint.InterestingCells;
  // The cells must be sorted by base line: indices 0 and 1 are in the first, 2 and 3 in the
  // second, 4 and 5 in the third. So indices 0, 2 and 4 give one cell of each base line.
  const CellPosition firstCellsOfBaseLines[] = {cells[0], cells[2], cells[4]};
  const int digitMask = 1 << hint.Num;
  Highlights highlights;
  for (const CellPosition cell : firstCellsOfBaseLines)
    highlights.push_back(HighlightArea(hint.Zone, cell, zoneAnimation));
  for (const CellPosition cell : firstCellsOfBaseLines)
    highlights.push_back(HighlightBorder(hint.Zone, cell, zoneAnimation));
  for (const auto& [cell, otherNotes] : GetPatternCells(hint))
    AddHighlights(highlights,
                  {ColourTargetCell(cell, zoneAnimation),
                   HighlightNotes(cell, HintColour::NoteGood, digitMask, notesAnimation),
                   HighlightNotesWithoutDiscs(cell, HintColour::NoteGood, otherNotes, notesAnimation)});
  return highlights;
}

// Second step: links the pattern cells that share a row or column, which makes the closed loop of
// the swordfish visible. The loops visit ordered pairs, so two linked cells are connected once in
// each direction.
Highlights HighlightSwordfishWithConnections(const SmartHintSolution& hint) {
  const std::vector<CellPosition>& cells = hint.InterestingCells;
  Highlights highlights = HighlightSwordfish(hint, StaticZone, StaticNotes);
  for (const CellPosition from : cells)
    for (const CellPosition to : cells) {
      // A cell shares both coordinates with itself, so the comparison of `from` and `to` is needed
      // to keep it from being connected to itself.
      const bool areInSameLine = from.x == to.x || from.y == to.y;
      if (areInSameLine && !(from == to))
        highlights.push_back(ConnectNotes(from, to, HintColour::NoteGood, hint.Num));
    }
  return highlights;
}

// Third step: adds the crossing lines and the removed notes to the picture of the second step.
Highlights HighlightNotesRemovedBySwordfish(const SmartHintSolution& hint, ZoneType crossingKind) {
  Highlights highlights = HighlightSwordfishWithConnections(hint);
  // The pattern has two cells in each of three rows and three columns. The lines of type `hint.Zone` are the
  // base lines, and the others are the crossing lines. Any two base lines have cells in all crossing lines.
  constexpr std::size_t CellsPerBaseLine = 2;
  // A crossing line has its two cells in different base lines, so at most one of them is in the
  // third base line and the first four cells reach all crossing lines. For example, if the base
  // rows use columns 1 and 4, 4 and 7, and 1 and 7, the first two rows give 1, 4, 4, 7. One
  // crossing line is thus added twice.
  const std::span cellsOfTwoBaseLines = std::span(hint.InterestingCells).first(2 * CellsPerBaseLine);
  for (const CellPosition cell : cellsOfTwoBaseLines)
    highlights.push_back(HighlightArea(crossingKind, cell, AnimatedZone));
  AddRemovedNotes(highlights, hint);
  return highlights;
}

Explanation ExplainSwordfish(const SmartHintSolution& hint, ZoneType crossingKind) {
  return ExplainInThreeSteps(hint, HighlightSwordfish(hint, AnimatedZone, AnimatedDiscs),
                             HighlightSwordfishWithConnections(hint),
                             HighlightNotesRemovedBySwordfish(hint, crossingKind));
}

}  // namespace

// Handles X-wings, and treats any other type as a swordfish, so it must be called for these two
// types only. Returns an empty explanation if the hint doesn't have the expected number of cells
// or masks.
Explanation ExplainFish(const SmartHintSolution& hint) {
  const bool isXWing = hint.Type == HintSolution::x_wing;
  const std::size_t patternSize = isXWing ? 4 : 6;
  // Must come before anything else is built, because the functions above read the cells by fixed
  // index without checking the size.
  if (!AllHaveSize(patternSize, hint.InterestingCells, hint.AllEdits)) return {};
  // Base lines that aren't rows are taken to be columns, here and in the X-wing functions.
  const ZoneType crossingKind = hint.Zone == ZoneType::ROW ? ZoneType::COL : ZoneType::ROW;
  return isXWing ? ExplainXWing(hint, crossingKind) : ExplainSwordfish(hint, crossingKind);
}

namespace {

// Gives names to the three cells of the pattern, which must be listed as pivot, row wing, column
// wing. The constructor doesn't check the size, so ExplainYWing does that first.
struct YWingCells {
  explicit YWingCells(const SmartHintSolution& hint)
      : pivot(hint.InterestingCells[0]),
        rowWing(hint.InterestingCells[1]),
        columnWing(hint.InterestingCells[2]),
        isRowWingInPivotsBox(SmartHintHelper::IsCellsInSamePiece(pivot, rowWing, ZoneType::BOX)),
        isColumnWingInPivotsBox(SmartHintHelper::IsCellsInSamePiece(pivot, columnWing, ZoneType::BOX)) {}

  // The order of these fields matters. Members are initialised in declaration order, and the two
  // flags are computed from the cells, so the cells must come first.
  // AddLinesFromWingsToRemovedNotes also unpacks the struct in this order.
  CellPosition pivot;
  CellPosition rowWing;     // in the pivot's row or box
  CellPosition columnWing;  // in the pivot's column or box
  bool isRowWingInPivotsBox;
  bool isColumnWingInPivotsBox;
};

// Highlights the row, column or box that the pivot shares with each wing.
void AddZonesOfPivotAndWings(Highlights& highlights, const YWingCells& cells, ZoneAnimation animation) {
  // The box takes the place of the line for a wing inside it, and is added once even if both wings
  // are there. For example, if only the row wing is in the pivot's box, the result is the box and
  // the pivot's column.
  if (cells.isRowWingInPivotsBox || cells.isColumnWingInPivotsBox)
    highlights.push_back(HighlightArea(ZoneType::BOX, cells.pivot, animation));
  if (!cells.isRowWingInPivotsBox) highlights.push_back(HighlightArea(ZoneType::ROW, cells.pivot, animation));
  if (!cells.isColumnWingInPivotsBox)
    highlights.push_back(HighlightArea(ZoneType::COL, cells.pivot, animation));
}

// Highlights the column of one wing and the row of the other. They cross in the cell that loses a note. If
// the pivot and both wings are in the same box, only highlights the row or column that the wings share, if
// there is one.
void AddLinesFromWingsToRemovedNotes(Highlights& highlights, const YWingCells& cells) {
  const auto& [pivot, rowWing, columnWing, isRowWingInPivotsBox, isColumnWingInPivotsBox] = cells;
  const bool areAllInOneBox = isRowWingInPivotsBox && isColumnWingInPivotsBox;
  if (!areAllInOneBox) {
    // With the pivot at (0,0), the row wing at (6,0) and the column wing at (0,4), this gives
    // column 6 and row 4. They cross at (6,4), which is in line with both wings and so can't
    // contain the digit that they share.
    const ZoneHighlight columnToCrossing = HighlightArea(ZoneType::COL, rowWing, AnimatedZone);
    const ZoneHighlight rowToCrossing = HighlightArea(ZoneType::ROW, columnWing, AnimatedZone);
    // Returns early, so that the code below only has to deal with three cells in one box.
    return AddHighlights(highlights, {columnToCrossing, rowToCrossing});
  }
  // Two different cells can't share both the row and the column, so at most one of these is true.
  // If the wings are at (1,0) and (1,2), they share column 1. If they are at (1,0) and (2,1),
  // neither is true and nothing is added.
  const bool areWingsInSameColumn = rowWing.x == columnWing.x;
  const bool areWingsInSameRow = rowWing.y == columnWing.y;
  if (areWingsInSameColumn)
    highlights.push_back(HighlightArea(ZoneType::COL, rowWing, AnimatedZone));
  else if (areWingsInSameRow)
    highlights.push_back(HighlightArea(ZoneType::ROW, rowWing, AnimatedZone));
}

// The pivot gets the target colour to tell it apart from the wings. Only the pivot follows the
// given animation, and the wings are static.
Highlights HighlightPivotAndWings(const YWingCells& cells, ZoneAnimation pivotAnimation) {
  return {ColourTargetCell(cells.pivot, pivotAnimation),
          HighlightArea(ZoneType::CELL, cells.rowWing, StaticZone),
          HighlightArea(ZoneType::CELL, cells.columnWing, StaticZone)};
}

// First step: shows the three cells and their notes in the same way, without telling the pivot and
// the wings apart yet.
Highlights HighlightYWing(const SmartHintSolution& hint) {
  Highlights highlights;
  for (const auto& [cell, notes] : GetPatternCells(hint))
    AddHighlights(highlights, {HighlightArea(ZoneType::CELL, cell, AnimatedZone),
                               HighlightBorder(ZoneType::CELL, cell, AnimatedZone),
                               HighlightNotes(cell, HintColour::NoteGood, notes, StaticNotes)});
  return highlights;
}

// Second step: marks the pivot and shows how it is connected to the wings. The borders are static
// now, because the first step already animated them.
Highlights HighlightYWingWithZones(const SmartHintSolution& hint, const YWingCells& cells) {
  Highlights highlights = HighlightPivotAndWings(cells, AnimatedZone);
  for (const auto& [cell, notes] : GetPatternCells(hint))
    AddHighlights(highlights, {HighlightBorder(ZoneType::CELL, cell, StaticZone),
                               HighlightNotes(cell, HintColour::NoteGood, notes, StaticNotes)});
  AddZonesOfPivotAndWings(highlights, cells, AnimatedZone);
  return highlights;
}

// The pivot has two possible digits, and shares one with each wing. If the pivot contains the digit that it
// shares with a wing, that wing must contain the hint's digit. Therefore, these two digits get the same
// colour.
Highlights HighlightDigitsOfYWing(const SmartHintSolution& hint, const YWingCells& cells) {
  const int sharedDigitMask = 1 << hint.Num;
  // The masks must be in the same order as the cells. Example for digit 7: the pivot has 2 and 5
  // (mask 36), the row wing 2 and 7 (132), the column wing 5 and 7 (160). Then 36 & 132 = 4 is
  // digit 2 and 36 & 160 = 32 is digit 5. So the pivot's 2 matches the 7 in the row wing, and its
  // 5 matches the 7 in the column wing.
  const int pivotNotes = hint.AllEdits[0];
  const int rowWingNotes = hint.AllEdits[1];
  const int columnWingNotes = hint.AllEdits[2];
  return {HighlightNotes(cells.pivot, HintColour::NoteGood, pivotNotes & rowWingNotes, StaticNotes),
          HighlightNotes(cells.pivot, HintColour::NoteAdd, pivotNotes & columnWingNotes, StaticNotes),
          HighlightNotes(cells.rowWing, HintColour::NoteGood, sharedDigitMask, StaticNotes),
          HighlightNotes(cells.columnWing, HintColour::NoteAdd, sharedDigitMask, StaticNotes)};
}

// Third step: repeats the cells and zones of the second step without animation, so that only the
// lines from the wings are animated as zones. The notes are now coloured by the two possible
// cases.
Highlights HighlightNotesRemovedByYWing(const SmartHintSolution& hint, const YWingCells& cells) {
  Highlights highlights = HighlightPivotAndWings(cells, StaticZone);
  for (const CellPosition cell : {cells.pivot, cells.rowWing, cells.columnWing})
    highlights.push_back(HighlightBorder(ZoneType::CELL, cell, StaticZone));
  AddHighlights(highlights, HighlightDigitsOfYWing(hint, cells));
  AddZonesOfPivotAndWings(highlights, cells, StaticZone);
  AddLinesFromWingsToRemovedNotes(highlights, cells);
  AddRemovedNotes(highlights, hint);
  return highlights;
}

}  // namespace

Explanation ExplainYWing(const SmartHintSolution& hint) {
  // Needed before YWingCells and HighlightDigitsOfYWing, which read three cells and three masks by
  // index. If a list has another size, the result is an empty explanation.
  if (!AllHaveSize(3, hint.InterestingCells, hint.AllEdits, hint.InterestingNumbers)) return {};
  const YWingCells cells(hint);
  const std::string prefix = TextKeyPrefix(hint.Type);
  return MakeExplanation(
      hint, prefix,
      {MakeStep(prefix + "_step1", ZoneType::NONE, hint.InterestingNumbers, HighlightYWing(hint)),
       MakeStep(prefix + "_step2", ZoneType::NONE, {hint.Num}, HighlightYWingWithZones(hint, cells)),
       MakeStep(prefix + "_step3", ZoneType::NONE, {hint.Num}, HighlightNotesRemovedByYWing(hint, cells))});
}

namespace {

// Lets notes appear in the same way as the zones around them, so callers only have to choose one
// animation for both.
NotesAnimationType NotesAnimationOf(ZoneAnimation animation) {
  return animation == AnimatedZone ? AnimatedDiscs : StaticNotes;
}

// Adds the notes without highlighting their cells. This suits cells in the row, column or box of
// the assumed digit, which are highlighted as whole zones.
void AddNotes(Highlights& highlights, const std::vector<CellNotes>& notesOfCells, HintColour colour,
              ZoneAnimation animation) {
  for (const CellNotes notes : notesOfCells)
    highlights.push_back(HighlightNotes(SmartHintHelper::IndexToCoord(notes.Cell), colour, notes.Mask,
                                        NotesAnimationOf(animation)));
}

// Also highlights the cells themselves, because indirect consequences can be outside the zones of
// the assumed digit.
void AddCellsWithNotes(Highlights& highlights, const std::vector<CellNotes>& notesOfCells, HintColour colour,
                       ZoneAnimation animation) {
  for (const CellNotes notes : notesOfCells) {
    const CellPosition cell = SmartHintHelper::IndexToCoord(notes.Cell);
    highlights.push_back(HighlightArea(ZoneType::CELL, cell, animation));
    highlights.push_back(HighlightNotes(cell, colour, notes.Mask, NotesAnimationOf(animation)));
  }
}

// Shows what the assumed digit changes in its own row, column and box.
Highlights HighlightDirectConsequences(const SmartHintBowmanSolution& hint, ZoneAnimation animation) {
  const std::vector<CellNotes>& removedNotes = hint.BowmanBad1;
  const std::vector<CellNotes>& cellsWithOneNoteLeft = hint.BowmanIsolated1;
  const int assumedDigit = hint.Num;
  // This is animated as the second step, and then serves as the static background of the third and
  // fourth steps. The border is static even in the second step, because the first step already
  // introduced the cell.
  Highlights highlights{
      HighlightBorder(ZoneType::CELL, hint.Cell, StaticZone),
      HighlightArea(ZoneType::ROW, hint.Cell, animation), HighlightArea(ZoneType::COL, hint.Cell, animation),
      HighlightArea(ZoneType::BOX, hint.Cell, animation), ShowDigit(hint.Cell, assumedDigit)};
  AddNotes(highlights, removedNotes, HintColour::NoteBad, animation);
  AddNotes(highlights, cellsWithOneNoteLeft, HintColour::NoteAdd, animation);
  return highlights;
}

// Third step: keeps the direct consequences still and animates what follows from them. Both lists
// of indirect consequences may be empty, and then nothing is added.
Highlights HighlightAllConsequences(const SmartHintBowmanSolution& hint) {
  const std::vector<CellNotes>& indirectlyRemovedNotes = hint.BowmanBad2;
  const std::vector<CellNotes>& cellsWithOneNoteLeft = hint.BowmanIsolated2;
  Highlights highlights = HighlightDirectConsequences(hint, StaticZone);
  AddCellsWithNotes(highlights, indirectlyRemovedNotes, HintColour::NoteBad, AnimatedZone);
  AddCellsWithNotes(highlights, cellsWithOneNoteLeft, HintColour::NoteAdd, AnimatedZone);
  return highlights;
}

// Highlights the two cells that would need the same digit. The second one may contain a given digit instead
// of notes. Only the second one needs HighlightArea(). The first one has lost a note because of the
// assumption, and cells that lose notes are already highlighted.
Highlights HighlightConflictingCells(const SmartHintBowmanSolution& hint) {
  // Reads two entries without checking, which relies on IsContradictionDataComplete having been
  // called.
  const auto& [firstIndex, firstNotes] = hint.BowmanInvalidCells[0];
  const auto& [secondIndex, secondNotes] = hint.BowmanInvalidCells[1];
  const CellPosition firstCell = SmartHintHelper::IndexToCoord(firstIndex);
  const CellPosition secondCell = SmartHintHelper::IndexToCoord(secondIndex);
  Highlights highlights{ColourTargetCell(firstCell, AnimatedZone),
                        HighlightNotes(firstCell, HintColour::NoteGood, firstNotes, AnimatedDiscs),
                        ColourTargetCell(secondCell, AnimatedZone),
                        HighlightArea(ZoneType::CELL, secondCell, AnimatedZone)};
  // A given digit has no notes to show, so in that case the second mask isn't used.
  const bool isSecondCellGiven = hint.BowmanInvalidCellIsNum;
  if (!isSecondCellGiven)
    highlights.push_back(HighlightNotes(secondCell, HintColour::NoteGood, secondNotes, AnimatedDiscs));
  return highlights;
}

// Fourth step: the same consequences as in the third step, now static, with the two conflicting
// cells on top.
Highlights HighlightContradiction(const SmartHintBowmanSolution& hint) {
  const int firstConflictingCell = hint.BowmanInvalidCells[0].Cell;
  const int secondConflictingCell = hint.BowmanInvalidCells[1].Cell;
  const auto isConflicting = [&](CellNotes notes) {
    return notes.Cell == firstConflictingCell || notes.Cell == secondConflictingCell;
  };
  const std::vector<CellNotes>& indirectlyRemovedNotes = hint.BowmanBad2;
  // This is a copy because the hint is const and the conflicting cells have to be taken out.
  // HighlightConflictingCells shows their notes in another colour, so if they stayed in the list,
  // the same notes would be highlighted in two colours.
  std::vector<CellNotes> otherCellsWithOneNoteLeft = hint.BowmanIsolated2;
  std::erase_if(otherCellsWithOneNoteLeft, isConflicting);
  Highlights highlights = HighlightDirectConsequences(hint, StaticZone);
  AddCellsWithNotes(highlights, indirectlyRemovedNotes, HintColour::NoteBad, StaticZone);
  AddCellsWithNotes(highlights, otherCellsWithOneNoteLeft, HintColour::NoteAdd, StaticZone);
  AddHighlights(highlights, HighlightConflictingCells(hint));
  return highlights;
}

// Returns true if the hint contains everything that its explanation needs.
bool IsContradictionDataComplete(const SmartHintBowmanSolution& hint) {
  const std::vector<CellNotes>& removedNotes = hint.BowmanBad1;
  const std::vector<CellNotes>& cellsWithOneNoteLeft = hint.BowmanIsolated1;
  const std::vector<CellNotes>& conflictingCells = hint.BowmanInvalidCells;
  // The two conflicting cells and the first corrected edit are read by index, so these checks
  // prevent access past the end. The lists of indirect consequences aren't required, because they
  // are only looped over.
  return !removedNotes.empty() && !cellsWithOneNoteLeft.empty() && conflictingCells.size() == 2 &&
         !hint.CorrectedEdits.empty();
}

// First step: the assumed digit is shown as good and the cell's other notes as bad. The last step
// turns this around.
Highlights HighlightAssumption(const SmartHintBowmanSolution& hint) {
  const int assumedNote = 1 << hint.Num;
  // This mask is drawn in the hint's cell, so the first edit has to be the one for that cell.
  const int otherNotes = hint.CorrectedEdits[0].Mask;
  return {HighlightBorder(ZoneType::CELL, hint.Cell, AnimatedZone),
          HighlightArea(ZoneType::CELL, hint.Cell, AnimatedZone),
          HighlightNotes(hint.Cell, HintColour::NoteGood, assumedNote, StaticNotes),
          HighlightNotes(hint.Cell, HintColour::NoteBad, otherNotes, StaticNotes)};
}

// Fifth step: the assumption led to a contradiction, so the assumed note now gets the bad colour
// in the cell where it started.
Highlights HighlightDisprovedAssumption(const SmartHintBowmanSolution& hint) {
  const int assumedNote = 1 << hint.Num;
  return {HighlightBorder(ZoneType::CELL, hint.Cell, AnimatedZone),
          HighlightArea(ZoneType::CELL, hint.Cell, AnimatedZone),
          HighlightNotes(hint.Cell, HintColour::NoteBad, assumedNote, StaticNotes)};
}

}  // namespace

// Takes the base class so that Explain() can call it like the other functions. The extra data is
// only in the derived class.
Explanation ExplainBowman(const SmartHintSolution& anyHint) {
  const auto* hint = dynamic_cast<const SmartHintBowmanSolution*>(&anyHint);
  // The cast gives null if the hint isn't a SmartHintBowmanSolution. The null check must stay
  // first, because the second check dereferences the pointer.
  if (!hint || !IsContradictionDataComplete(*hint)) return {};

  const std::string prefix = TextKeyPrefix(hint->Type);
  const std::vector<int> assumedDigit{hint->Num};
  // All five steps show the same digit and no zone, so only the key suffix and the highlights are
  // passed. Capturing by reference is fine because the lambda isn't used after this function
  // returns.
  const auto makeStep = [&](const std::string& suffix, Highlights highlights) {
    return MakeStep(prefix + suffix, ZoneType::NONE, assumedDigit, std::move(highlights));
  };
  return MakeExplanation(
      *hint, prefix,
      {makeStep("_step1", HighlightAssumption(*hint)),
       makeStep("_step2", HighlightDirectConsequences(*hint, AnimatedZone)),
       makeStep("_step3", HighlightAllConsequences(*hint)), makeStep("_step4", HighlightContradiction(*hint)),
       makeStep("_step5", HighlightDisprovedAssumption(*hint))});
}

}  // namespace game::explaining
