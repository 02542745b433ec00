#include "game/hints/explanation.h"

#include <gtest/gtest.h>

#include "game/hints/step_solver.h"
#include "tests/game/hints/puzzles.h"

namespace game {
namespace {

std::size_t CountOf(const ExplanationStep& step, HighlightType type, HintColour colour) {
  return static_cast<std::size_t>(
      std::count_if(step.Highlights.begin(), step.Highlights.end(),
                    [&](const auto& each) { return each.Type == type && each.Color == colour; }));
}

TEST(Explanation, EveryHintOfManyPuzzlesCanBeExplained) {
  base::Random random(3);
  StepSolver solver;
  for (int i = 0; i < 100; ++i) {
    const tests::Puzzle puzzle = tests::MakePuzzle(random);
    solver.Start(puzzle.solution, puzzle.givens);
    while (const SmartHintSolution* hint = solver.FindNextStep()) {
      const Explanation explanation = Explain(*hint);
      ASSERT_FALSE(explanation.Steps.empty()) << ToString(hint->Type);
      for (const ExplanationStep& step : explanation.Steps) {
        ASSERT_FALSE(step.Highlights.empty()) << ToString(hint->Type);
        for (const ZoneHighlight& each : step.Highlights)
          ASSERT_TRUE(each.Coord.x >= 0 && each.Coord.x < 9 && each.Coord.y >= 0 && each.Coord.y < 9);
      }
      solver.ApplyStep(*hint);
    }
  }
}

TEST(Explanation, AHiddenPairLosesNotesInItsOwnCells) {
  SmartHintSolution pair(HintSolution::hidden_pairs, 0, {3, 4}, ZoneType::COL, {{3, 4}, {3, 6}});
  pair.Mask = 1 << 5 | 1 << 8;
  pair.InterestingNumbers = {5, 8};
  pair.AllEdits = {1 << 3 | 1 << 5 | 1 << 8, 1 << 5 | 1 << 8};
  pair.WrongEdits = {1 << 3, 0};
  pair.CorrectedEdits = {{39, pair.Mask}};
  const Explanation explanation = Explain(pair);
  ASSERT_EQ(explanation.Steps.size(), 3u);
  EXPECT_EQ(explanation.Steps[0].TextMessage.Key + ZoneSuffix(explanation.Steps[0].TextMessage.Modifier),
            "smarthints_common_cells_column");
  EXPECT_EQ(explanation.Steps[1].Highlights.size(), 7u);
  EXPECT_EQ(explanation.Steps[2].Highlights.size(), 8u);
  EXPECT_EQ(explanation.Steps[2].TextMessage.Modifier, ZoneType::NONE);
}

TEST(Explanation, AnObviousPairClearsTheOthersOfItsZone) {
  SmartHintSolution pair(HintSolution::obvious_pairs, 0, {4, 0}, ZoneType::COL, {{4, 0}, {4, 1}});
  pair.Mask = 1 << 1 | 1 << 2;
  pair.InterestingNumbers = {1, 2};
  pair.WrongEdits = {1 << 1, 1 << 2, 1 << 1};
  pair.CorrectedEdits = {{22, 8}, {31, 8}, {40, 8}};
  const Explanation explanation = Explain(pair);
  ASSERT_EQ(explanation.Steps.size(), 3u);
  EXPECT_EQ(CountOf(explanation.Steps[2], HighlightType::NoteWt, HintColour::NoteBad), 3u);
  EXPECT_EQ(explanation.Steps[2].TextMessage.Modifier, ZoneType::COL);

  pair.WrongEdits.pop_back();
  EXPECT_TRUE(Explain(pair).Steps.empty());
}

TEST(Explanation, APointingTripleSpeaksLikeAPairUnderItsOwnTitle) {
  SmartHintSolution triple(HintSolution::pointing_triples, 5, {3, 4}, ZoneType::ROW,
                           {{3, 4}, {4, 4}, {5, 4}});
  triple.AllEdits = {34, 36, 40};
  triple.CorrectedEdits = {{36, 2}, {44, 4}};
  const Explanation explanation = Explain(triple);
  ASSERT_EQ(explanation.Steps.size(), 3u);
  const HintText& message = explanation.Steps[2].TextMessage;
  EXPECT_EQ(explanation.TextCaption.Key, "smarthints_pointing_triples_title");
  EXPECT_EQ(message.Key + ZoneSuffix(message.Modifier), "smarthints_pointing_pairs_step3_row");
  EXPECT_EQ(CountOf(explanation.Steps[2], HighlightType::NoteWt, HintColour::NoteBad), 2u);
}

TEST(Explanation, TheLastPossibleNumberNamesTheOthers) {
  const SmartHintSolution hint(HintSolution::last_possible_number, 4, {0, 0}, ZoneType::CELL, {{1, 0}});
  const Explanation explanation = Explain(hint);
  ASSERT_EQ(explanation.Steps.size(), 3u);
  EXPECT_EQ(explanation.Steps[1].TextMessage.Numbers, (std::vector{1, 2, 3, 5, 6, 7, 8, 9}));
  EXPECT_EQ(explanation.Applies, Explanation::Apply::PlaceDigit);
}

TEST(Explanation, MissingNotesFadeInAndWrongOnesBlink) {
  SmartHintSolution hint(HintSolution::notes, 0, {0, 0}, ZoneType::ALL, {{1, 2}, {4, 4}});
  hint.MissingEdits = {0, 1 << 3};
  hint.WrongEdits = {0, 1 << 7};
  hint.CorrectedEdits = {{40, 1 << 3}};
  const Explanation explanation = Explain(hint);
  ASSERT_EQ(explanation.Steps.size(), 2u);
  const auto& shown = explanation.Steps[1].Highlights;
  ASSERT_EQ(shown.size(), 4u) << "two windows in the veil, and notes only in the second cell";
  const auto looksOf = [](const ZoneHighlight& notes) {
    return std::tuple(notes.Coord.x, notes.Color, notes.Param, NotesAnimationType{notes.Param2});
  };
  EXPECT_EQ(looksOf(shown[2]),
            std::tuple(4, HintColour::NoteAdd, 1 << 3, NotesAnimationType::AnimationBackOnly));
  EXPECT_EQ(looksOf(shown[3]), std::tuple(4, HintColour::NoteBad, 1 << 7, NotesAnimationType::Animation));
  EXPECT_EQ(explanation.Edits, hint.CorrectedEdits);
}

TEST(Explanation, WrongDigitsDisappearAndLeaveNotes) {
  SmartHintSolution hint(HintSolution::incorrect_numbers, 0, {0, 0}, ZoneType::ALL);
  hint.WrongDigits = {{0, 6}, {40, 12}, {80, 2}};
  const Explanation explanation = Explain(hint);
  ASSERT_EQ(explanation.Steps.size(), 2u);
  EXPECT_EQ(CountOf(explanation.Steps[0], HighlightType::NumberColor, HintColour::Mistake), 3u);
  EXPECT_EQ(explanation.Steps[1].Highlights.size(), 9u);
  EXPECT_EQ(explanation.Edits, hint.WrongDigits);
}

}  // namespace
}  // namespace game
