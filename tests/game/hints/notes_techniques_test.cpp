// Tests the hint techniques that use the player's notes. Each case is a board with a few notes and the hint
// that must be found.
#include <gtest/gtest.h>

#include "game/hints/smart_hint_provider.h"
#include "tests/game/hints/boards.h"

namespace game {
namespace {

using tests::BoardWithNotes;

// Describes a hint, for example a y-wing:
//   zone NONE, digits 3, cells 11 16 71, numbers 1 2 3, notes 12 13 23, leaves 76:45
// Three cells have the notes 12, 13 and 23. These notes consist of the digits 1, 2 and 3. The hint removes
// the digit 3 from the cell 76, which keeps the notes 4 and 5.
std::string Describe(const SmartHintSolution* hint) {
  if (!hint) return "none";
  // Indexed by the value of the zone, so the names must stay in the order of the enum.
  const std::string zones[] = {"NONE", "CELL", "BOX", "ROW", "COL", "ALL"};
  // A hint about one digit leaves the mask at 0 and uses Num instead. Empty lists are left out
  // below, so a simple hint is as short as "zone CELL, digits 4".
  const bool hasSeveralDigits = hint->Mask != 0;
  const std::string digits = hasSeveralDigits ? tests::DigitsText(hint->Mask) : std::to_string(hint->Num);
  std::string text = "zone " + zones[static_cast<int>(hint->Zone)] + ", digits " + digits;
  if (!hint->InterestingCells.empty()) text += ", cells " + tests::CellsText(hint->InterestingCells);
  if (!hint->InterestingNumbers.empty()) {
    text += ", numbers";
    for (int number : hint->InterestingNumbers) text += " " + std::to_string(number);
  }
  // These lists run parallel to the cells: with the cells 00 04, "wrong 3 -" means that 00 loses a
  // 3 and 04 loses nothing.
  if (!hint->AllEdits.empty()) text += ", notes " + tests::MasksText(hint->AllEdits);
  if (!hint->WrongEdits.empty()) text += ", wrong " + tests::MasksText(hint->WrongEdits);
  if (!hint->CorrectedEdits.empty()) text += ", leaves " + tests::NotesText(hint->CorrectedEdits);
  return text;
}

struct TechniqueCase {
  const char* name;
  HintSolution technique;
  const char* notesOnBoard;  // for example "11:12" for the notes 1 and 2 in the cell 11
  const char* expectedHint;  // as `Describe` returns it
};

class NotesTechniques : public ::testing::TestWithParam<TechniqueCase> {};

void MarkNotesAsWrittenByHint(HintBoard& board) {
  for (int& notes : board.notes)
    if (notes) notes |= tests::HintMark;
}

TEST_P(NotesTechniques, FindTheFirstMatchingPattern) {
  const auto& [name, technique, notesOnBoard, expectedHint] = GetParam();
  SCOPED_TRACE(name);
  HintBoard board = BoardWithNotes(notesOnBoard);
  SmartHintProvider provider;
  // A span of one technique keeps simpler techniques from answering first, so "none" really means
  // that this one found nothing.
  const SmartHintSolution* hint = provider.Prepare(board).FindSolution({&technique, 1});
  EXPECT_EQ(Describe(hint), expectedHint);
  EXPECT_TRUE(!hint || hint->Type == technique);

  // The same board is changed in place and searched again without another Prepare. The first hint
  // has already been compared by now.
  MarkNotesAsWrittenByHint(board);
  EXPECT_EQ(Describe(provider.FindSolution({&technique, 1})), expectedHint)
      << "the bit that marks these notes doesn't stand for a digit";
}

using enum HintSolution;

// Cells are written as y and x. In the first case 00 and 10 share a box and a column; the box is
// tried first, so 11 loses its 4 while the 7 in 50 isn't mentioned. Without 11 the column gives
// the hint. An obvious triple needs each digit in at least two of its cells. In the hidden triple
// 239, 125, 136, the cells 00 and 04 share 2, 00 and 08 share 3, 04 and 08 share 1, hence the
// order 2 3 1. A cell that loses nothing is still listed under "leaves", like 04:789.
INSTANTIATE_TEST_SUITE_P(
    Subsets, NotesTechniques,
    ::testing::ValuesIn(std::vector<TechniqueCase>{
        {"a pair with something to clear in its box and its column", obvious_pairs, "00:47 10:47 11:45 50:37",
         "zone BOX, digits 47, cells 00 10, numbers 4 7, wrong 4, leaves 11:5"},
        {"the same pair alone in its box", obvious_pairs, "00:47 10:47 50:37",
         "zone COL, digits 47, cells 00 10, numbers 4 7, wrong 7, leaves 50:3"},
        {"a pair that clears nothing", obvious_pairs, "00:47 10:47", "none"},
        {"three digits by twos", obvious_triples, "00:12 04:23 08:13 06:25",
         "zone ROW, digits 123, cells 00 04 08, numbers 1 2 3, notes 12 23 13, wrong 2, leaves 06:5"},
        {"a third digit that is noted once", obvious_triples, "00:12 04:13 08:12 06:25", "none"},
        {"two digits in the same two cells", hidden_pairs, "00:358 04:58 01:3",
         "zone ROW, digits 58, cells 00 04, numbers 5 8, notes 358 58, wrong 3 -, leaves 00:58"},
        {"a hidden pair that is an obvious one", hidden_pairs, "00:58 04:58 01:3", "none"},
        {"numbers in the order in which cells share them", hidden_triples, "00:239 04:125 08:136",
         "zone ROW, digits 123, cells 00 04 08, numbers 2 3 1, notes 239 125 136, wrong 9 5 6, "
         "leaves 00:23 04:12 08:13"},
        {"a cell with only two notes", hidden_triples, "00:12 04:236 08:137", "none"},
        {"a digit that has a fourth cell", hidden_triples, "00:1239 04:1235 08:1236 02:17", "none"},
        {"the first cells win, not the lowest digits", hidden_triples,
         "00:4789 03:5789 04:789 05:1236 06:123 08:123",
         "zone ROW, digits 789, cells 00 03 04, numbers 7 8 9, notes 4789 5789 789, wrong 4 5 -, "
         "leaves 00:789 03:789 04:789"},
    }));

// In the first case, 2 appears in the centre box only in row 4, so 40 outside the box loses it.
// Box line reduction goes the other way: column 7 has its 1 only in 67 and 77, which lie in one
// box, so 68 in that box loses it. In the row case, 32 keeps its 1 because it lies in another box.
// Pairs and triples are separate techniques, so three cells give no pair. Pointing hints list the
// full notes of their cells, while box line hints leave out the digit itself, so a cell with
// nothing else shows "-".
INSTANTIATE_TEST_SUITE_P(
    Intersections, NotesTechniques,
    ::testing::ValuesIn(std::vector<TechniqueCase>{
        {"a box holds the digit in one row", pointing_pairs, "43:25 45:2 40:29",
         "zone ROW, digits 2, cells 43 45, notes 25 2, leaves 40:9"},
        {"nothing to clear in that row", pointing_pairs, "43:25 45:2 30:29", "none"},
        {"cells in no common line", pointing_pairs, "33:2 44:2 30:2 40:2", "none"},
        {"three cells are no pair", pointing_pairs, "33:2 43:2 53:2 73:28", "none"},
        {"three cells of a column", pointing_triples, "33:2 43:2 53:2 73:28",
         "zone COL, digits 2, cells 33 43 53, notes 2 2 2, leaves 73:8"},
        {"a column holds the digit in one box", box_line_reduction_pairs, "67:1 77:13 68:15",
         "zone COL, digits 1, cells 67 77, notes - 3, leaves 68:5"},
        {"a row holds the digit in one box", box_line_reduction_triples, "60:1 61:1 62:1 82:14 32:1",
         "zone ROW, digits 1, cells 60 61 62, notes - - -, leaves 82:4"},
        {"a column holds the digit in two boxes", box_line_reduction_pairs, "57:1 77:13 68:15", "none"},
    }));

// The zone names the lines that hold the digit only in the pattern; the crossing lines are
// cleared. With 18:37 added, columns 1 and 5 still have 3 only in rows 1 and 6, so the zone is COL
// and row 1 is cleared. With 01:37 as well, both row 1 and column 1 hold a third 3, and neither
// direction works. The first swordfish has two cells in each of the columns 0, 3 and 6, which meet
// rows 0, 4 and 8 twice each. A corrected cell may end up without notes, as in "51:-".
INSTANTIATE_TEST_SUITE_P(Fish, NotesTechniques,
                         ::testing::ValuesIn(std::vector<TechniqueCase>{
                             {"a rectangle with nothing to clear", x_wing, "11:3 15:39 61:3 65:3", "none"},
                             {"one more in a row of the rectangle", x_wing, "11:3 15:39 61:3 65:3 18:37",
                              "zone COL, digits 3, cells 11 15 61 65, notes - 9 - -, leaves 18:7"},
                             {"one more in a column of the rectangle", x_wing, "11:3 15:39 61:3 65:3 01:37",
                              "zone ROW, digits 3, cells 11 15 61 65, notes - 9 - -, leaves 01:7"},
                             {"one more in a row and in a column", x_wing, "11:3 15:39 61:3 65:3 18:37 01:37",
                              "none"},
                             {"two and two and two", swordfish, "00:2 40:2 43:2 83:26 06:2 86:2 01:25",
                              "zone COL, digits 2, cells 00 40 43 83 06 86, notes - - - 6 - -, leaves 01:5"},
                             {"rows", swordfish, "11:3 15:3 21:3 28:3 35:3 38:3 51:3",
                              "zone ROW, digits 3, cells 11 15 21 28 35 38, notes - - - - - -, leaves 51:-"},
                             {"columns before rows", swordfish,
                              "00:2 40:2 43:2 83:2 06:2 86:2 01:25 11:3 15:3 21:3 28:3 35:3 38:3 51:3",
                              "zone COL, digits 2, cells 00 40 43 83 06 86, notes - - - - - -, leaves 01:5"},
                             {"a line that holds the digit three times", swordfish,
                              "00:2 40:2 20:2 43:2 83:2 06:2 86:2 01:25", "none"},
                         }));

// The pivot 11:12 has the wings 16:13 and 71:23 in the second case. Whether the pivot is 1 or 2,
// one wing becomes 3, so 76, which sees both, loses its 3. In the first case 21 sees both wings
// too, yet the expected hint lists only 62. Wings that share a box and a column make the hint go
// through both zones, so 21:45 appears twice and users of the list must accept repeated cells.
// Both wings in the pivot's row give no hint, even with a 3 to clear in 15.
INSTANTIATE_TEST_SUITE_P(
    YWing, NotesTechniques,
    ::testing::ValuesIn(std::vector<TechniqueCase>{
        {"one wing in the pivot's box: only one cell is corrected", y_wing,
         "11:12 22:13 61:23 62:345 21:356 31:367 42:378",
         "zone NONE, digits 3, cells 11 22 61, numbers 1 2 3, notes 12 13 23, leaves 62:45"},
        {"one wing in the row, one in the column", y_wing, "11:12 16:13 71:23 76:345",
         "zone NONE, digits 3, cells 11 16 71, numbers 1 2 3, notes 12 13 23, leaves 76:45"},
        {"both wings in the pivot's row", y_wing, "11:12 14:13 17:23 15:345", "none"},
        {"the wings share a box and a column, which both contain cell 21", y_wing,
         "00:12 01:13 11:23 12:356 21:345 51:367",
         "zone NONE, digits 3, cells 00 01 11, numbers 1 2 3, notes 12 13 23, "
         "leaves 12:56 21:45 21:45 51:67"},
        {"equal wings", y_wing, "11:12 16:13 71:13 76:345", "none"},
        {"nothing to clear", y_wing, "11:12 16:13 71:23 76:45", "none"},
    }));

// The first case shows that obvious singles are compared with the solution: the lone 2 in 00 is
// wrong and is skipped, and 4 in 03 is reported. In the second case 2 and 9 each have two places
// in row 3 and in the box, so only a column can leave a digit a single place.
INSTANTIATE_TEST_SUITE_P(Singles, NotesTechniques,
                         ::testing::ValuesIn(std::vector<TechniqueCase>{
                             {"a single note that isn't the cell's digit, then one that is", obvious_singles,
                              "00:2 01:23 03:4", "zone CELL, digits 4"},
                             {"a digit with one place in its column", hidden_singles, "00:1 30:29 31:29",
                              "zone COL, digits 2"},
                             {"an obvious single isn't a hidden one", hidden_singles, "00:1", "none"},
                         }));

std::string DescribeChainStep(const std::vector<CellNotes>& removedNotes,
                              const std::vector<CellNotes>& remainingNotes) {
  // A step that did nothing adds no text, so a chain that ends after one step shows just one
  // "removes" part.
  if (removedNotes.empty() && remainingNotes.empty()) return {};
  return "; removes " + tests::NotesText(removedNotes) + ", leaves " + tests::NotesText(remainingNotes);
}

// Describes a hint that assumes a wrong digit and follows it to a contradiction. Each cell is written as its
// y and x, followed by "=" and a digit, or by ":" and notes. Example:
//   assumes 00=2; removes 04:2 08:2, leaves 04:5 08:5; contradiction 04:5 08:5; corrects 00:1
std::string DescribeChain(const SmartHintSolution* hint) {
  // Casting a null pointer gives null again, so a missing hint and a hint of another type both
  // read "none".
  const auto* chain = dynamic_cast<const SmartHintBowmanSolution*>(hint);
  if (!chain) return "none";
  const std::string assumedDigit = tests::CellText(chain->Cell) + "=" + std::to_string(chain->Num);
  const std::string firstStep = DescribeChainStep(chain->BowmanBad1, chain->BowmanIsolated1);
  const std::string secondStep = DescribeChainStep(chain->BowmanBad2, chain->BowmanIsolated2);
  const bool contradictsGivenDigit = chain->BowmanInvalidCellIsNum;
  const std::string contradiction =
      tests::NotesText(chain->BowmanInvalidCells) + (contradictsGivenDigit ? " (given)" : "");
  return "assumes " + assumedDigit + firstStep + secondStep + "; contradiction " + contradiction +
         "; corrects " + tests::NotesText(chain->CorrectedEdits);
}

TEST(Bowman, FollowsAWrongDigitToAContradiction) {
  struct Case {
    const char* name;
    const char* notesOnBoard;
    const char* expectedChain;  // as `DescribeChain` returns it
  };
  // In the first case 2 in 00 leaves 5 in both 04 and 08, which share row 0. The second step is
  // still described, although the contradiction is already there. In the second case 04 becomes 5
  // and 11 becomes 6, then 14 loses 5 and clashes with 11 in row 1. Three notes in a cell leave
  // two, so nothing follows from them. With 04:15 and 08:15 only the assumption 1 would lead to a
  // clash, but 1 is the solution of 00.
  const Case cases[] = {
      {"contradiction in the first step", "00:12 04:25 08:25 06:57",
       "assumes 00=2; removes 04:2 08:2, leaves 04:5 08:5; removes 06:5, leaves 06:7; "
       "contradiction 04:5 08:5; corrects 00:1"},
      {"contradiction in the second step", "00:12 04:25 11:26 14:56",
       "assumes 00=2; removes 04:2 11:2, leaves 04:5 11:6; removes 14:5, leaves 14:6; "
       "contradiction 11:6 14:6; corrects 00:1"},
      {"no cell with a single note", "00:12 04:257 08:257", "none"},
      {"the solution is never assumed", "00:12 04:15 08:15", "none"},
      {"no contradiction at the end", "00:12 04:25 14:56", "none"},
  };
  constexpr int Cell04 = 4;
  SmartHintProvider provider;
  for (const auto& [name, notesOnBoard, expectedChain] : cases) {
    SCOPED_TRACE(name);
    HintBoard board = BoardWithNotes(notesOnBoard);
    EXPECT_EQ(DescribeChain(provider.Prepare(board).Bowman()), expectedChain);
    // Cell 04 has notes in all the cases. If the mark counted as a note, 25 without 2 would no
    // longer be a single note and the chain would break off.
    board.notes[Cell04] |= tests::HintMark;
    EXPECT_EQ(DescribeChain(provider.Prepare(board).Bowman()), expectedChain) << "the mark isn't a digit";
  }
}

TEST(Bowman, FindsContradictionsToGivenDigits) {
  constexpr int GivenCell = 8;
  HintBoard board = BoardWithNotes("00:12 04:25");
  // The given 5 must also be the solution, so that the board stays consistent. Assuming 2 in 00
  // leaves 5 in 04, which clashes with it in row 0; a given cell has no notes and is written as
  // "08:-".
  board.cells[GivenCell] = board.solution[GivenCell] = 5;
  board.givens[GivenCell] = 1;
  SmartHintProvider provider;
  EXPECT_EQ(DescribeChain(provider.Prepare(board).Bowman()),
            "assumes 00=2; removes 04:2, leaves 04:5; contradiction 04:5 08:- (given); corrects 00:1");
}

}  // namespace
}  // namespace game
