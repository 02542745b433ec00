/*
 * Turns hints into explanations and checks the steps that the player sees: their texts, their
 * highlights and the edits made at the end. One test takes its hints from the solver, and the
 * others fill in a SmartHintSolution by hand. Several lists of a solution belong together by
 * position, so entry 0 of each describes the same cell. Positions are written as column, then row.
 */
#include "game/hints/explanation.h"

#include <gtest/gtest.h>

#include "game/hints/smart_hint_helper.h"
#include "game/hints/step_solver.h"
#include "tests/game/core/note_bits.h"
#include "tests/game/hints/puzzles.h"

namespace game {
namespace {

using tests::NoteBits;

// Both the type and the colour must match, since one step mixes highlights of several kinds.
std::ptrdiff_t CountHighlights(const ExplanationStep& step, HighlightType type, HintColour colour) {
  return std::ranges::count_if(step.Highlights, [&](const ZoneHighlight& highlight) {
    return highlight.Type == type && highlight.Color == colour;
  });
}

// Works as a number of cells because a cell that loses notes gets one such highlight, however many
// notes it loses.
std::ptrdiff_t CountCellsWithRemovedNotes(const ExplanationStep& step) {
  return CountHighlights(step, HighlightType::NoteWt, HintColour::NoteBad);
}

// Returns the complete key of the step's text, which depends on the kind of zone.
std::string TextKeyOf(const ExplanationStep& step) {
  return step.TextMessage.Key + ZoneTextKeySuffix(step.TextMessage.Modifier);
}

CellNotes NotesAt(CellPosition position, int notes) {
  return {.Cell = SmartHintHelper::CoordToIndex(position), .Mask = notes};
}

bool IsOnBoard(CellPosition position) {
  return position.x >= 0 && position.x < GridSize && position.y >= 0 && position.y < GridSize;
}

TEST(Explanation, EveryHintForRandomPuzzlesHasStepsWithHighlights) {
  // The fixed seed gives the same 100 puzzles in each run, so a failure can be repeated.
  base::Random random(3);
  StepSolver solver;
  for (int puzzleIndex = 0; puzzleIndex < 100; ++puzzleIndex) {
    const tests::Puzzle puzzle = tests::CreateRandomPuzzle(random);
    solver.Start(puzzle.solution, puzzle.givens);
    while (const SmartHintSolution* hint = solver.FindNextStep()) {
      const Explanation explanation = Explain(*hint);
      // The assertions name the type of the hint, because the puzzle alone wouldn't tell which
      // explanation is at fault.
      ASSERT_FALSE(explanation.Steps.empty()) << ToString(hint->Type);
      for (const ExplanationStep& step : explanation.Steps) {
        ASSERT_FALSE(step.Highlights.empty()) << ToString(hint->Type);
        for (const ZoneHighlight& highlight : step.Highlights) ASSERT_TRUE(IsOnBoard(highlight.Coord));
      }
      // Moves the puzzle on before the next search. Without this the solver would be asked about
      // the same position again, and the loop might not end.
      solver.ApplyStep(*hint);
    }
  }
}

TEST(Explanation, HiddenPairRemovesNotesFromItsOwnCells) {
  // Both cells lie in column 3, in rows 4 and 6, which is why the zone is a column.
  const CellPosition first{3, 4}, second{3, 6};
  constexpr int NotesOfPair = NoteBits(5, 8), WrongNote = NoteBits(3), NoWrongNotes = 0;
  SmartHintSolution pair(HintSolution::hidden_pairs, 0, first, ZoneType::COL, {first, second});
  pair.Mask = NotesOfPair;
  pair.InterestingNumbers = {5, 8};
  // The first cell has the notes 3, 5 and 8 and must lose the 3. The second has just 5 and 8, so
  // it has no wrong notes and no entry in CorrectedEdits.
  pair.AllEdits = {NotesOfPair | WrongNote, NotesOfPair};
  pair.WrongEdits = {WrongNote, NoWrongNotes};
  pair.CorrectedEdits = {NotesAt(first, NotesOfPair)};
  const Explanation explanation = Explain(pair);
  ASSERT_EQ(explanation.Steps.size(), 3u);
  EXPECT_EQ(TextKeyOf(explanation.Steps[0]), "smarthints_common_cells_column");
  const std::size_t commonHighlights = explanation.Steps[0].Highlights.size();
  // The column and its border give 2 highlights, and two cells with two each give 4 more. The next
  // steps keep these 6 and add to them.
  EXPECT_EQ(commonHighlights, 6u) << "the column, its border, and both cells with their notes";
  EXPECT_EQ(explanation.Steps[1].Highlights.size(), commonHighlights + 1) << "also shows the wrong note";
  EXPECT_EQ(explanation.Steps[2].Highlights.size(), commonHighlights + 2) << "removes the wrong note";
  // The wrong note is in a cell of the pair itself, so the text names no zone.
  EXPECT_EQ(explanation.Steps[2].TextMessage.Modifier, ZoneType::NONE);
}

TEST(Explanation, ObviousPairRemovesNotesFromTheOtherCellsOfItsZone) {
  SmartHintSolution pair(HintSolution::obvious_pairs, 0, {4, 0}, ZoneType::COL, {{4, 0}, {4, 1}});
  pair.Mask = NoteBits(1, 2);
  pair.InterestingNumbers = {1, 2};
  // Belongs by position to the rows 2, 3 and 4 in the loop below. Each of these cells loses a 1 or
  // a 2 and keeps its 3.
  const std::vector<int> removedNotes{NoteBits(1), NoteBits(2), NoteBits(1)};
  constexpr int RemainingNote = NoteBits(3);
  pair.WrongEdits = removedNotes;
  for (const int row : {2, 3, 4}) pair.CorrectedEdits.push_back(NotesAt({4, row}, RemainingNote));
  const Explanation explanation = Explain(pair);
  ASSERT_EQ(explanation.Steps.size(), 3u);
  EXPECT_EQ(CountCellsWithRemovedNotes(explanation.Steps[2]), 3);
  // Here the notes disappear from other cells of the column, so the text has to name the column.
  EXPECT_EQ(explanation.Steps[2].TextMessage.Modifier, ZoneType::COL);

  // Leaves two entries for three corrected cells. Such a hint gets no steps at all instead of an
  // explanation that covers some of its cells.
  pair.WrongEdits.pop_back();
  EXPECT_TRUE(Explain(pair).Steps.empty()) << "the notes to remove from the last cell are missing";
}

TEST(Explanation, PointingTripleHasItsOwnTitleButTheTextsOfAPair) {
  SmartHintSolution triple(HintSolution::pointing_triples, 5, {3, 4}, ZoneType::ROW,
                           {{3, 4}, {4, 4}, {5, 4}});
  // The digit 5 is the one that the three cells share. Their other notes differ, and the two cells
  // at the ends of the row keep a 1 and a 2.
  triple.AllEdits = {NoteBits(1, 5), NoteBits(2, 5), NoteBits(3, 5)};
  triple.CorrectedEdits = {NotesAt({0, 4}, NoteBits(1)), NotesAt({8, 4}, NoteBits(2))};
  const Explanation explanation = Explain(triple);
  ASSERT_EQ(explanation.Steps.size(), 3u);
  EXPECT_EQ(explanation.TextCaption.Key, "smarthints_pointing_triples_title");
  EXPECT_EQ(TextKeyOf(explanation.Steps[2]), "smarthints_pointing_pairs_step3_row");
  // WrongEdits is left empty here, and both cells of CorrectedEdits are still shown as losing
  // notes.
  EXPECT_EQ(CountCellsWithRemovedNotes(explanation.Steps[2]), 2);
}

TEST(Explanation, LastPossibleNumberNamesAllOtherDigits) {
  // The digit 4 goes into the cell in column 1 of row 0, so the second step lists the eight digits
  // that are left.
  const SmartHintSolution hint(HintSolution::last_possible_number, 4, {0, 0}, ZoneType::CELL, {{1, 0}});
  const Explanation explanation = Explain(hint);
  ASSERT_EQ(explanation.Steps.size(), 3u);
  EXPECT_EQ(explanation.Steps[1].TextMessage.Numbers, (std::vector{1, 2, 3, 5, 6, 7, 8, 9}));
  EXPECT_EQ(explanation.Effect, HintEffect::PlaceDigit);
}

TEST(Explanation, MissingAndWrongNotesAreAnimatedDifferently) {
  const CellPosition unchanged{1, 2}, changed{4, 4};
  constexpr int NoNotes = 0, MissingNote = NoteBits(3), WrongNote = NoteBits(7);
  SmartHintSolution hint(HintSolution::notes, 0, {0, 0}, ZoneType::ALL, {unchanged, changed});
  // The first entry belongs to the unchanged cell and the second to the changed one, which lacks a
  // 3 and has a 7 too many.
  hint.MissingNotes = {NoNotes, MissingNote};
  hint.WrongEdits = {NoNotes, WrongNote};
  hint.CorrectedEdits = {NotesAt(changed, MissingNote)};
  const Explanation explanation = Explain(hint);
  ASSERT_EQ(explanation.Steps.size(), 2u);
  EXPECT_EQ(explanation.Edits, hint.CorrectedEdits);

  const std::vector<ZoneHighlight>& highlights = explanation.Steps[1].Highlights;
  ASSERT_EQ(highlights.size(), 4u) << "the areas of both cells, and the notes of the changed cell";
  // For notes, Param holds the bits of the digits and Param2 the animation, which has to be
  // converted back to its enum before it can be compared.
  const auto expectNotes = [&](const ZoneHighlight& highlight, HintColour colour, int notes,
                               NotesAnimationType animation) {
    EXPECT_EQ(highlight.Coord, changed);
    EXPECT_EQ(highlight.Color, colour);
    EXPECT_EQ(highlight.Param, notes);
    EXPECT_EQ(NotesAnimationType{highlight.Param2}, animation);
  };
  // The areas of the two cells take the places 0 and 1. The added notes follow at 2 and the
  // removed ones at 3, so this check depends on the order of the highlights.
  expectNotes(highlights[2], HintColour::NoteAdd, MissingNote, NotesAnimationType::AnimationBackOnly);
  expectNotes(highlights[3], HintColour::NoteBad, WrongNote, NotesAnimationType::Animation);
}

TEST(Explanation, WrongDigitsAreReplacedByNotes) {
  constexpr std::size_t WrongCells = 3;
  SmartHintSolution hint(HintSolution::incorrect_numbers, 0, {0, 0}, ZoneType::ALL);
  // The solution gets no list of cells, so the three wrong cells are known only from the positions
  // of these notes.
  hint.NotesForWrongCells = {NotesAt({0, 0}, NoteBits(1, 2)), NotesAt({4, 4}, NoteBits(2, 3)),
                             NotesAt({8, 8}, NoteBits(1))};
  const Explanation explanation = Explain(hint);
  ASSERT_EQ(explanation.Steps.size(), 2u);
  EXPECT_EQ(CountHighlights(explanation.Steps[0], HighlightType::NumberColor, HintColour::Mistake),
            WrongCells);
  constexpr std::size_t HighlightsPerCell = 3;  // mark the cell, hide its digit and show its new notes
  // Three cells with three highlights each make 9.
  EXPECT_EQ(explanation.Steps[1].Highlights.size(), WrongCells * HighlightsPerCell);
  EXPECT_EQ(explanation.Edits, hint.NotesForWrongCells);
}

}  // namespace
}  // namespace game
