/*
 * Plays levels through the driver to check the explanations of hints: their texts, highlights,
 * steps, and the bubble that suggests a hint. A test either taps the hint button or hands a
 * prepared solution to the controller, then reads names, colours and positions from the screen.
 * Explanations open, change and close with animations, so most checks come after a wait, and a few
 * deliberately come before the animation has ended. The device tests repeat the geometric checks
 * on several screens.
 */
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "base/collisions.h"
#include "core/saves/data_path_provider.h"
#include "core/saves/save_file.h"
#include "engine/draw/image.h"
#include "engine/scene/theme_colours.h"
#include "game/hints/step_solver.h"
#include "game/levels/saves/hints_data.h"
#include "game/screen/board/variants/more_less_sign.h"
#include "game/window/hint/hint_contour.h"
#include "game/window/hint/smart_hint_controller.h"
#include "game/window/hint/smart_hint_promo.h"
#include "game/window/hint/smart_hint_texts.h"
#include "game/window/hint/smart_hints_data.h"
#include "tests/game/hints/puzzles.h"
#include "tests/support/played_level.h"

namespace game {
namespace {

// The inherited constructors let derived fixtures choose a device through the engine settings.
class SmartHintTest : public test::PlayedLevel {
 protected:
  using PlayedLevel::PlayedLevel;
  // `ads` is pasted into the script as it stands, so it must be a complete JSON object. The hint
  // setting changes after the level has begun; whatever reads it at the start of a level needs
  // another start, as in HintSuggestionTest.
  void OpenWithHints(const std::string& level, const std::string& ads = "{}") {
    Open(level, R"({"values": {"lives": 100}, "ads": )" + ads + "}");
    Get<base::ISettings>().SetValue(base::SettingsItemType::SmartHint, true);
    Get<HintsData>().SetHintsCount(1000);
  }
  // Searches the current screen at each call, and needs an open level because the result of the
  // search is dereferenced unchecked.
  SmartHintController& Hints() {
    return *drive::Screen(_engine).Find("game")->GetInChildren<SmartHintController>();
  }
  // Returns the positions of all visible nodes whose path ends with `name`.
  std::vector<base::Rect> FindRects(const std::string& name) {
    std::vector<base::Rect> rects;
    // The slash makes the match begin at a whole node name: "note" finds "field/note" but not
    // "field/footnote". The order of the screen's description is kept, and tests rely on it when
    // they pick the first or last area.
    for (const drive::NodeDescription& node : drive::Screen(_engine).DescribeNodes())
      if (node.path.ends_with("/" + name)) rects.push_back(node.area);
    return rects;
  }
  // at() throws if no such node is visible, so a missing node fails the test.
  base::Rect FindRect(const std::string& name) { return FindRects(name).at(0); }
  static int FindGivenCell() {
    const std::vector<int>& givens = Level().CellsVisibilityData;
    // max_element returns the first of equal maxima. Hidden cells hold 0, so with 0, 0, 1, 1 the
    // result is cell 2, the first given one.
    return static_cast<int>(std::ranges::max_element(givens) - givens.begin());
  }
  // Shows the hint that lets the player choose a cell, which the game then solves.
  void ShowFreeCellHint() {
    // A failed ASSERT leaves this helper but not the test that called it, which goes on to its own
    // checks.
    ASSERT_TRUE(Hints().ShowSolution({HintSolution::free_cell, 0, {0, 0}, ZoneType::ALL, {{0, 0}}}));
    Wait(1);
  }
  // The game reports that the cells are missing, and replaces the hint with one that solves a cell of the
  // player's choice.
  void ShowXWingHintWithoutCells() {
    // The list of cells is left out here, which is what makes the solution incomplete.
    // ShowSolution still returns true, because another hint takes its place.
    const SmartHintSolution xWingWithoutCells(HintSolution::x_wing, 4, {0, 0}, ZoneType::ROW);
    ASSERT_TRUE(Hints().ShowSolution(xWingWithoutCells));
    Wait(1);
  }
  // Touches a cell even if the explanation of a hint covers it.
  void TouchCell(int cell) {
    const base::Vec2 centre = FindRect(CellName(cell)).Center();
    Do(base::Format("touch {0} {1}", centre.x, centre.y));
    Do("release");
    Wait(1);
  }
  static auto CountEvents(const std::string& name) {
    // The space after the name keeps out events whose names merely begin the same way: "g_hint"
    // does not count "g_hint_apply".
    return std::ranges::count_if(test::TakeEvents(),
                                 [&](auto& event) { return event.starts_with(name + " "); });
  }
  base::Colour CellColour(int cell) {
    return drive::Screen(_engine).Find(CellName(cell) + "/background")->Get<engine::Image>()->GetColour();
  }
  base::Colour ThemeColour(std::string_view key, std::string_view theme = {}) {
    // value() throws for a key that isn't found, so a misspelt key can't pass as some default
    // colour.
    return _engine.Colours()->FindColour(theme, key).value();
  }
  // Reads all steps of the explanation and then applies the hint.
  void ApplyHint() {
    constexpr int MaxSteps = 20;
    // The button has another text on the last step, which ends the loop. At most 20 taps are
    // allowed; if "Next" is still there when step is 20, the test fails instead of running
    // forever.
    for (int step = 0; Read("next") == "Next"; ++step) {
      ASSERT_LT(step, MaxSteps) << "the explanation does not end";
      Tap("next");
      Wait(0.1);
    }
    // On the last step the same button applies the hint; the wait then covers the closing of the
    // explanation.
    Tap("next");
    Wait(0.7);
  }
};

// The player's mistake is already marked red. It must not prevent hints, and hints must not point it out
// again.
TEST_F(SmartHintTest, HardLevelCanBeWonWithHintsAloneDespiteAMistake) {
  constexpr int MaxHints = 400;
  OpenWithHints("classic hard 7", R"({"banner": true})");
  const int cellWithMistake = FindEmptyCells()[0];
  Enter(cellWithMistake, WrongDigit(cellWithMistake));
  // Declared before the subscription, so it outlives the callback that writes to it.
  bool isWon = false;
  const auto subscription =
      Get<base::GlobalSignals>().LevelResolved.Subscribe([&](const base::LevelSignalData&) { isWon = true; });
  // The win is signalled while ApplyHint runs its frames, so the condition is already up to date
  // when the next round would begin. The limit of 400 ends a game that hints can't finish.
  for (int hintIndex = 0; !isWon; ++hintIndex) {
    ASSERT_LT(hintIndex, MaxHints);
    EXPECT_TRUE(Sees("Advertisement")) << "the banner must be visible again after each hint";
    Tap("hint");
    Wait(1);
    EXPECT_FALSE(Sees("Incorrect Numbers")) << "the mistake is already marked";
    ApplyHint();
  }
  EXPECT_FALSE(Sees("Advertisement")) << "the banner must disappear after the win";
  Wait(8);
  EXPECT_TRUE(Sees("New game"));
}

// If the other mistakes disappeared, players would think that the hint had corrected them.
TEST_F(SmartHintTest, MistakesStayVisibleExceptInTheCellThatTheHintFills) {
  OpenWithHints("classic easy");
  const int hintedCell = FindEmptyCells()[0], otherCell = FindEmptyCells()[1];
  const int otherMistake = WrongDigit(otherCell);
  Enter(hintedCell, WrongDigit(hintedCell));
  Enter(otherCell, otherMistake);
  Wait(1);
  // Cells are numbered row by row, and a position is a column followed by a row: cell 13 is at
  // column 4, row 1.
  const CellPosition position{hintedCell % 9, hintedCell / 9};
  ASSERT_TRUE(Hints().ShowSolution(
      {HintSolution::obvious_singles, CorrectDigit(hintedCell), position, ZoneType::CELL, {}}));
  Wait(1);
  // The explanation is still open, so the hinted cell shows neither the mistake nor the solution,
  // and DigitAt gives 0.
  EXPECT_EQ(DigitAt(hintedCell), 0);
  EXPECT_EQ(DigitAt(otherCell), otherMistake);
}

TEST_F(SmartHintTest, CellThatTheHintFillsStandsOutInItsRow) {
  OpenWithHints("classic easy");
  const int cell = FindEmptyCells()[0];
  const CellPosition position{cell % 9, cell / 9};
  ASSERT_TRUE(
      Hints().ShowSolution({HintSolution::last_free_cell, CorrectDigit(cell), position, ZoneType::ROW, {}}));
  Wait(1);
  // The right neighbour, wrapping round within the row: cell 12 gives 9 + 4 = 13, while cell 17
  // gives 9 + 0 = 9 instead of leaving the row.
  const int otherCellInRow = cell / 9 * 9 + (cell + 1) % 9;
  EXPECT_EQ(CellColour(cell), ThemeColour("Board_CellsColors_Selected"));
  EXPECT_EQ(CellColour(otherCellInRow), ThemeColour("area", "SmartHints"));
}

// The last step highlights the first cell before its row and column.
TEST_F(SmartHintTest, FirstCellOfAYWingStandsOutInItsRowAndColumn) {
  OpenWithHints("classic easy");
  // The first cell shares row 0 with the second one and column 0 with the third one.
  SmartHintSolution wing(HintSolution::y_wing, 3, {0, 0}, ZoneType::NONE, {{0, 0}, {5, 0}, {0, 5}});
  // Bit n stands for digit n, so the cells hold the notes 1 and 2, 1 and 3, and 2 and 3.
  wing.AllEdits = {0b110, 0b1010, 0b1100};
  wing.InterestingNumbers = {1, 2, 3};
  ASSERT_TRUE(Hints().ShowSolution(wing));
  Wait(1);
  // Two taps lead from the first step to the third, which is the last.
  for (int step = 1; step < 3; ++step) {
    Tap("next");
    Wait(1);
  }
  EXPECT_EQ(CellColour(0), ThemeColour("Hint.Target"));
  EXPECT_EQ(CellColour(1), ThemeColour("area", "SmartHints"));
}

TEST_F(SmartHintTest, OutlineAppearsWithTheColourOfItsCellsAndLeavesSignsReadable) {
  OpenWithHints("greater_less easy");
  const int cell = FindEmptyCells()[0];
  const CellPosition position{cell % 9, cell / 9};
  SmartHintSolution hint(HintSolution::last_remaining_cell, CorrectDigit(cell), position, ZoneType::BOX);
  hint.InterestingRows = {{0, 4}};
  hint.InterestingCols = {{4, 0}};
  // Row 4 and column 4 are both highlighted, and they cross at cell 40.
  const int cellInBoth = 9 * 4 + 4;
  const std::vector<MoreLessSign*> signs =
      drive::Screen(_engine).Find("game")->GetAllInChildren<MoreLessSign>();
  ASSERT_TRUE(Hints().ShowSolution(hint));
  Wait(1);
  auto& outline = *drive::Screen(_engine).Find("scrim")->Parent()->GetInChildren<HintContour>();
  // After one second neither the colour nor the outline has appeared, and after two both are
  // complete. An outline that came before its cells would fail here.
  EXPECT_EQ(CellColour(cellInBoth), ThemeColour("Board_CellsColors_Default"));
  EXPECT_EQ(outline.Alpha(), 0);
  Wait(1);
  EXPECT_EQ(CellColour(cellInBoth), ThemeColour("Hint.Alternative"));
  EXPECT_EQ(outline.Alpha(), 1);

  // Without strokes the loop below would check nothing and pass.
  ASSERT_FALSE(outline.GetMesh().strokes.empty());
  for (const engine::Stroke& stroke : outline.GetMesh().strokes)
    for (const MoreLessSign* sign : signs) {
      // Measured in the outline's own coordinates, so that it can be compared with the strokes.
      const base::Vec2 signCentre = sign->node().BoundsIn(outline.node()).Center();
      const base::Rect strokeArea = base::Rect::FromCorners(stroke.from, stroke.to);
      // Clamping the centre of the sign to the stroke's rectangle gives the nearest point. For a
      // stroke from (0, 0) to (100, 0) and a sign at (50, 8) that is (50, 0), a distance of 8,
      // which passes.
      const base::Vec2 nearestPoint{std::clamp(signCentre.x, strokeArea.x, strokeArea.Max().x),
                                    std::clamp(signCentre.y, strokeArea.y, strokeArea.Max().y)};
      EXPECT_GT((signCentre - nearestPoint).Length(), 5);
    }
}

TEST_F(SmartHintTest, FrameOfTheBoardIsPaleOnlyWhileAHintIsShown) {
  OpenWithHints("classic easy");
  const auto getFrameAlpha = [this] {
    return drive::Screen(_engine).Find("board/frame")->Get<engine::Image>()->GetColour().a;
  };
  Tap("hint");
  Wait(1);
  EXPECT_LT(getFrameAlpha(), 1);
  ApplyHint();
  EXPECT_EQ(getFrameAlpha(), 1);
}

TEST_F(SmartHintTest, PlayerSeesTheRunningTimeUnlessTheTimerIsOff) {
  OpenWithHints("classic easy");
  Tap("hint");
  Wait(1);
  const std::string firstTime = Read("time/digits");
  EXPECT_NE(firstTime, "");
  // Two seconds are enough for a display of whole seconds to change, whatever fraction had passed
  // at the first reading.
  Wait(2);
  EXPECT_NE(Read("time/digits"), firstTime);
  ApplyHint();
  // The same level goes on, so the next hint must respect the changed setting without a restart.
  Get<base::ISettings>().SetValue(base::SettingsItemType::Timer, false);
  Tap("hint");
  Wait(1);
  EXPECT_EQ(Read("time/digits"), "");
}

TEST_F(SmartHintTest, PlayerCanGoThroughTheStepsButNotCloseTheExplanationEarly) {
  OpenWithHints("classic easy");
  Tap("hint");
  Wait(1);
  const std::string firstMessage = Read("message");
  EXPECT_FALSE(firstMessage.empty());
  // Read gives an empty text for a node that can't be seen, so this means that the first step has
  // no way back.
  EXPECT_EQ(Read("previous"), "");
  Tap("next");
  Wait(0.7);
  EXPECT_NE(Read("message"), firstMessage);
  Tap("previous");
  Wait(0.7);
  EXPECT_EQ(Read("message"), firstMessage);
  // Escape must leave the explanation open at the same step.
  Do("key escape");
  Wait(0.5);
  EXPECT_EQ(Read("message"), firstMessage);

  ApplyHint();
  Wait(0.5);
  EXPECT_EQ(Read("message"), "");
  Tap("cell_0_0");  // the board can be used again
}

TEST_F(SmartHintTest, HintWithIncompleteDataIsReportedAndReplaced) {
  OpenWithHints("classic easy");
  // Discards the events of opening the level, so that the count below belongs to the hint.
  test::TakeEvents();
  ShowXWingHintWithoutCells();
  EXPECT_EQ(CountEvents("game_handled_exception"), 1);
  EXPECT_TRUE(Sees("Free Cell"));
}

TEST_F(SmartHintTest, FreeCellHintThatReplacesAnIncompleteOneSolvesTheTouchedCell) {
  OpenWithHints("classic easy");
  int closedHints = 0;
  const auto subscription = Hints().OnClose.Subscribe([&] { ++closedHints; });
  ShowXWingHintWithoutCells();
  ASSERT_TRUE(Sees("Free Cell")) << "this hint must replace the X-wing, whose cells are missing";
  test::TakeEvents();
  TouchCell(FindGivenCell());
  EXPECT_EQ(closedHints, 0) << "a given digit can't be chosen";
  // Not the first empty cell, because a hint that ignored the touch and solved its default cell
  // would then pass too.
  const int emptyCell = FindEmptyCells()[7];
  TouchCell(emptyCell);
  EXPECT_EQ(DigitAt(emptyCell), CorrectDigit(emptyCell));
  EXPECT_EQ(closedHints, 1);
  EXPECT_EQ(CountEvents("g_hint_apply"), 1);
}

TEST_F(SmartHintTest, FreeCellHintSolvesTheSelectedCellOrElseTheFirstEmptyOne) {
  OpenWithHints("even_odd easy");
  const int selectedCell = FindEmptyCells()[7];
  Tap(CellName(selectedCell));
  ShowFreeCellHint();
  ApplyHint();
  EXPECT_EQ(DigitAt(selectedCell), CorrectDigit(selectedCell));

  const int firstEmptyCell = FindEmptyCells()[0];
  // Selecting a given cell leaves nothing to solve there, so the hint must fall back to the first
  // empty cell.
  Tap(CellName(FindGivenCell()));
  ShowFreeCellHint();
  ApplyHint();
  EXPECT_EQ(DigitAt(firstEmptyCell), CorrectDigit(firstEmptyCell));
}

TEST_F(SmartHintTest, ActiveDigitOfFastModeStaysTheSameAfterAHint) {
  Open("classic easy", R"({"groups": {"ab_numfirst_new": "ab_numfirst_new_on"}})");
  Tap("fast_mode");
  Wait(1);
  Do("key escape");  // closes the introduction
  Wait(1);
  const std::vector<int> emptyCells = FindEmptyCells();
  const int hintedCell = emptyCells[0], nextCell = emptyCells[1];
  const int activeDigit = WrongDigit(hintedCell);  // differs from the digit that the hint enters
  // In this mode the digit is chosen first and a tap on a cell enters it. That is why one tap on
  // the next cell, after the hint, shows which digit is still active.
  Tap("digit_" + std::to_string(activeDigit));
  ShowFreeCellHint();
  ApplyHint();
  Tap(CellName(nextCell));
  EXPECT_EQ(DigitAt(nextCell), activeDigit);
}

// The name becomes part of the test's name, so it must be unique and consist of letters, digits
// and underscores.
struct DeviceCase {
  const char* name;
  engine::DeviceProfile profile;
  bool isRotated = false;
};

class HintOnDeviceTest : public SmartHintTest, public testing::WithParamInterface<DeviceCase> {
 protected:
  // The parameter is set before the fixture is constructed, so GetParam() can already choose the
  // device here.
  HintOnDeviceTest() : SmartHintTest({.device = GetParam().profile}) {}
  // Counted from 0. The rectangle is 6 columns wide but 4 rows high, so a mix-up of columns and
  // rows changes the slopes of its diagonals.
  static constexpr int UpperRow = 2, LowerRow = 6, LeftColumn = 1, RightColumn = 7;
  // Shows a hint about the digit 3, which is noted in four cells that form a rectangle.
  void ShowXWing() {
    OpenWithHints("classic easy");
    if (GetParam().isRotated) Do("rotate");
    Wait(0.5);
    SmartHintSolution wing(
        HintSolution::x_wing, 3, {0, 0}, ZoneType::ROW,
        {{LeftColumn, UpperRow}, {RightColumn, UpperRow}, {LeftColumn, LowerRow}, {RightColumn, LowerRow}});
    wing.AllEdits = {0, 0, 0, 0};
    ASSERT_TRUE(Hints().ShowSolution(wing));
    Wait(1);
  }
  base::Rect FindCell(int column, int row) { return FindRect(CellName(9 * row + column)); }
  // Returns the slope of each visible line, in columns per row.
  std::vector<float> FindSlopesOfLines() {
    constexpr float DegreesPerRadian = 57.29578f;
    std::vector<float> slopes;
    // The parent can also hold other or inactive children, which are skipped. A rotation of 0 is a
    // vertical line, and about 56.3 degrees gives a slope of 1.5 columns per row.
    for (const engine::Node* line : drive::Screen(_engine).Find("field/line")->Parent()->Children())
      if (line->Name() == "line" && line->IsActive())
        slopes.push_back(std::tan(line->Rotation() / DegreesPerRadian));
    return slopes;
  }
};
// Each TEST_P of the fixture runs once for each device case.
INSTANTIATE_TEST_SUITE_P(
    PhonesAndTablet, HintOnDeviceTest,
    testing::Values(
        DeviceCase{.name = "phone", .profile = engine::DeviceProfile::Phone()},
        DeviceCase{.name = "squat_phone", .profile = {"phone", 720, 1200, 326, false}},
        DeviceCase{.name = "small_phone", .profile = engine::DeviceProfile::SmallPhone()},
        DeviceCase{.name = "tablet", .profile = engine::DeviceProfile::Tablet()},
        DeviceCase{.name = "rotated_tablet", .profile = engine::DeviceProfile::Tablet(), .isRotated = true},
        DeviceCase{.name = "slim_tablet", .profile = {"slim tablet", 1600, 2560, 320, true}},
        DeviceCase{.name = "rotated_slim_tablet",
                   .profile = {"slim tablet", 1600, 2560, 320, true},
                   .isRotated = true}),
    [](const auto& info) { return info.param.name; });

TEST_P(HintOnDeviceTest, FramesSurroundTheRowsOfTheHint) {
  ShowXWing();
  const std::vector<base::Rect> frames = FindRects("field/frame");
  ASSERT_EQ(frames.size(), 2u);
  // The lower row's frame comes first in the screen's description. Comparing opposite corners with
  // columns 0 and 8 proves that a frame spans the whole row.
  for (const auto& [frame, row] : {std::pair{frames[0], LowerRow}, {frames[1], UpperRow}}) {
    EXPECT_LT((frame.Min() - FindCell(0, row).Min()).Length(), 1);
    EXPECT_LT((frame.Max() - FindCell(8, row).Max()).Length(), 1);
  }
}

TEST_P(HintOnDeviceTest, MarksCoverTheNotesOfTheHint) {
  ShowXWing();
  constexpr float DistanceFromMiddle = 0.313f;  // in cell widths
  // Areas on the screen have y growing downwards, so -1 points up.
  const base::Vec2 upperRightCorner{1, -1};
  // In a cell 100 wide, the note 3 is centred 31.3 to the right of the middle and 31.3 above it.
  const base::Vec2 offsetOfNoteThree = upperRightCorner * (DistanceFromMiddle * FindCell(0, 0).width);
  const std::vector<base::Rect> marks = FindRects("field/note");
  ASSERT_EQ(marks.size(), 4u);
  const base::Vec2 firstNote = FindCell(LeftColumn, UpperRow).Center() + offsetOfNoteThree;
  const base::Vec2 lastNote = FindCell(RightColumn, LowerRow).Center() + offsetOfNoteThree;
  // Marks follow the order of the cells in ShowXWing, from the upper left to the lower right one.
  EXPECT_LT((marks.front().Center() - firstNote).Length(), 1);
  EXPECT_LT((marks.back().Center() - lastNote).Length(), 1);
}

TEST_P(HintOnDeviceTest, DiagonalLinesConnectTheNotes) {
  ShowXWing();
  const std::vector<base::Rect> notes = FindRects("field/note");
  ASSERT_EQ(notes.size(), 4u);
  Tap("next");
  Wait(1);
  SaveScreenshot("x_wing_lines");
  // (7 - 1) / (6 - 2) = 1.5; the two diagonals have this slope with opposite signs.
  constexpr float ColumnsPerRow = static_cast<float>(RightColumn - LeftColumn) / (LowerRow - UpperRow);
  EXPECT_THAT(FindSlopesOfLines(), testing::ElementsAre(testing::FloatNear(ColumnsPerRow, 0.01f),
                                                        testing::FloatNear(-ColumnsPerRow, 0.01f)));
  // The first and last notes are opposite corners, so their midpoint is where both diagonals
  // cross.
  const base::Vec2 centreOfNotes = (notes.front().Center() + notes.back().Center()) / 2;
  EXPECT_LT((FindRect("field/line").Center() - centreOfNotes).Length(), 1);
}

TEST_P(HintOnDeviceTest, SuggestionToTryAHintCoversNoDigitAboveAnAd) {
  OpenWithHints("classic easy", R"({"banner": true})");
  if (GetParam().isRotated) Do("rotate");
  // The hint setting is read when a level begins, and OpenWithHints changes it after that, so the
  // level is started again.
  Do("start classic easy");
  Wait(3);
  Do("enter wrong");
  Wait(1);
  SaveScreenshot("hint_suggestion");
  const base::Rect suggestion = FindRect("promo/bubble");
  for (int digit = 1; digit <= 9; ++digit)
    EXPECT_FALSE(base::IntersectsXY(suggestion, FindRect("digit_" + std::to_string(digit)))) << digit;
}

// Returns at least one explanation for each hint technique. If a technique was found in several types of
// zones, such as rows and boxes, there is one explanation for each type.
std::vector<Explanation> ExplainAllTechniques() {
  std::vector<Explanation> explanations;
  std::map<HintSolution, std::set<ZoneType>> explainedZones;
  const auto explainIfNew = [&](const SmartHintSolution& hint) {
    // insert() reports true for the first hint with this pair of technique and zone: a second
    // X-wing in rows is skipped, but one in columns is still explained.
    const bool isNew = explainedZones[hint.Type].insert(hint.Zone).second;
    if (isNew) explanations.push_back(Explain(hint));
  };
  // The seed is fixed, so a failure can be repeated with the same 30 puzzles.
  base::Random random(3);
  StepSolver solver;
  for (int puzzleIndex = 0; puzzleIndex < 30; ++puzzleIndex) {
    const tests::Puzzle puzzle = tests::CreateRandomPuzzle(random);
    solver.Start(puzzle.solution, puzzle.givens);
    while (solver.FindNextStep()) {
      // Each technique is asked for separately, because an unrestricted search would hide the
      // harder ones behind an easier step.
      for (const HintSolution& technique : AllTechniques)
        if (const SmartHintSolution* hint = solver.FindNextStep({&technique, 1})) explainIfNew(*hint);
      // Not null, since the loop's condition has just found a step on the same board. Applying one
      // step at a time exposes new positions to the techniques.
      const SmartHintSolution* easiestStep = solver.FindNextStep();
      solver.ApplyStep(*easiestStep);
    }
  }
  // These two concern the player's own mistakes, so they are added by hand instead of being
  // searched for in puzzles.
  const SmartHintSolution wrongNotes(HintSolution::notes, 0, {}, ZoneType::ALL);
  const SmartHintSolution wrongDigits(HintSolution::incorrect_numbers, 0, {}, ZoneType::ALL);
  for (const SmartHintSolution& hintForMistakes : {wrongNotes, wrongDigits}) explainIfNew(hintForMistakes);
  EXPECT_EQ(explainedZones.size(), AllTechniques.size());
  return explanations;
}

TEST_P(HintOnDeviceTest, AllTextsExistAndFitInAllLanguages) {
  ShowXWing();
  Tap("next");  // the first step has no Back button
  Wait(1);
  engine::Node& view = drive::Screen(_engine).Find("scrim")->GetInParents<SmartHintView>()->node();
  ui::LocalizationController& localization = *ui::LocalizationController::Instance();
  // Puts each text into the real label and lays the view out at once, which checks hundreds of
  // texts without playing through their hints.
  const auto expectTextFits = [&](const char* nodeName, const HintText& hintText) {
    const std::string text = FormatHintText(localization, hintText, {});
    EXPECT_FALSE(text.empty()) << hintText.Key;
    EXPECT_EQ(text.find_first_of("{}[]"), std::string::npos) << "unreplaced placeholder: " << text;
    engine::Text& label = *view.FindDeep(nodeName)->Get<engine::Text>();
    label.SetText(text);
    engine::LayoutNow(view);
    EXPECT_TRUE(label.Fits()) << text;
    constexpr float MinGap = 8;
    const base::Rect textArea = label.node().BoundsIn(view);
    const base::Rect backButton = view.FindDeep("previous")->BoundsIn(view);
    // Here y grows upwards, unlike in the areas on the screen: for a button that ends at y = 60,
    // the text must begin at 68 or higher. Otherwise it must end at least 8 to the left of the
    // button.
    const bool isAboveButton = textArea.y >= backButton.Max().y + MinGap;
    const bool isBesideButton = textArea.Max().x + MinGap <= backButton.x;
    EXPECT_TRUE(isAboveButton || isBesideButton) << text;
  };
  // Explanations hold keys rather than finished texts, so one set serves each language in turn.
  const std::vector<Explanation> explanations = ExplainAllTechniques();
  for (const std::string& language : localization.GetLanguagesListUnique()) {
    localization.SetLanguage(language);
    for (const Explanation& explanation : explanations) {
      expectTextFits("caption", explanation.TextCaption);
      for (const ExplanationStep& step : explanation.Steps) expectTextFits("message", step.TextMessage);
    }
  }
}

TEST_F(SmartHintTest, TextAboutTheLastPossibleNumberListsTheOtherDigits) {
  OpenWithHints("classic easy");
  // The hint is about 4, so the sentence must list the other eight digits.
  const Explanation explanation = Explain({HintSolution::last_possible_number, 4, {}, ZoneType::CELL, {}});
  EXPECT_EQ(FormatHintText(*ui::LocalizationController::Instance(), explanation.Steps[1].TextMessage, {}),
            "This cell’s row, column and block already contain 1, 2, 3, 5, 6, 7, 8 and 9.");
}

// Tests the bubble that suggests trying a hint.
class HintSuggestionTest : public SmartHintTest {
 protected:
  HintSuggestionTest() {
    OpenWithHints("classic easy");
    StartLevel("classic easy");  // the setting is read when a level begins
  }
  void StartLevel(const std::string& level) {
    Do("start " + level);
    Wait(1);
  }
  bool IsSuggestionVisible() { return Sees("Need a hint?"); }
  // Makes a mistake, and closes the suggestion if it appears.
  bool AppearsAfterAMistake() {
    // Each call moves on to a later cell, even across levels, and at() throws if the list is too
    // short.
    const int cell = FindEmptyCells().at(_mistakes++);
    Enter(cell, WrongDigit(cell));
    Wait(1);
    const bool isVisible = IsSuggestionVisible();
    if (isVisible) Tap("promo/bubble");
    return isVisible;
  }

 private:
  std::size_t _mistakes = 0;
};

TEST_F(HintSuggestionTest, AppearsOnceADayAndThreeTimesInTotal) {
  constexpr int MaxSuggestions = 3;
  // Days 0, 1 and 2 bring one suggestion each; day 3 is there to show that a fourth never comes.
  for (int day = 0; day <= MaxSuggestions; ++day) {
    EXPECT_EQ(AppearsAfterAMistake(), day < MaxSuggestions) << "day " << day;
    EXPECT_FALSE(AppearsAfterAMistake()) << "day " << day;
    StayInBackground(24 * 3600);
    Wait(3);
    StartLevel("classic easy");
  }
  // Reads the saved file separately from the running game, so the total must really have been
  // stored.
  const core::SaveFile<SmartHintsData> savedHints(
      Get<core::SaveDataPathProvider>().GetFilePath("smart_hints.dat"));
  EXPECT_EQ(savedHints.Get().PromoShowCount, MaxSuggestions);
}

TEST_F(HintSuggestionTest, AppearsAfterTwoMinutesWithoutATouchUntilAHintIsUsed) {
  Wait(30);
  Tap("cell_0_0");
  // The tap must restart the count: 149 seconds have passed since the first wait began, but 119
  // since the touch. Three more seconds then cross the limit of 120.
  Wait(119);
  // Counting events also catches a bubble that appeared and vanished during the wait.
  EXPECT_EQ(CountEvents("g_smarthint_promo"), 0);
  Wait(3);
  EXPECT_TRUE(IsSuggestionVisible());
  Tap("hint");
  Wait(1);
  EXPECT_FALSE(IsSuggestionVisible());
}

TEST_F(HintSuggestionTest, DoesNotAppearIfHintsAreNotExplained) {
  auto& settings = Get<base::ISettings>();
  settings.SetValue(base::SettingsItemType::SmartHint, false);
  EXPECT_FALSE(AppearsAfterAMistake());
  settings.SetValue(base::SettingsItemType::SmartHint, true);
  // The setting is on again, so here it is the killer level that must prevent the suggestion.
  StartLevel("killer easy");
  EXPECT_FALSE(AppearsAfterAMistake());
}

TEST_F(HintSuggestionTest, DoesNotAppearAfterThePlayerHasUsedAHint) {
  Tap("hint");
  Wait(1);
  ApplyHint();
  EXPECT_FALSE(AppearsAfterAMistake());
}

class TabletHintTest : public SmartHintTest {
 protected:
  TabletHintTest() : SmartHintTest({.device = engine::DeviceProfile::Tablet()}) {}
};

TEST_F(TabletHintTest, RotationKeepsTheCurrentStep) {
  OpenWithHints("classic easy");
  Tap("hint");
  Wait(1);
  Tap("next");
  Wait(0.7);
  const std::string message = Read("message");
  Do("rotate");
  // There is no wait after the rotation, so a highlight that moves into place later fails.
  EXPECT_LT((FindRect("field").Min() - FindRect("cell_0_0").Min()).Length(), 1)
      << "the highlights must be at the right position from the first frame on";
  Wait(0.7);
  EXPECT_EQ(Read("message"), message);
  ApplyHint();
  EXPECT_EQ(Read("message"), "");
}

TEST_F(TabletHintTest, HighlightsDoNotFadeInAgainAfterARotation) {
  OpenWithHints("classic easy");
  SmartHintSolution hint(HintSolution::last_remaining_cell, 0, {0, 0}, ZoneType::BOX);
  hint.InterestingRows = {{0, 4}};
  ASSERT_TRUE(Hints().ShowSolution(hint));
  // Lets the highlights finish appearing, which takes more than one second.
  Wait(2);
  Do("rotate");
  // Cell 36 is the first of the highlighted row 4. Checked directly after the rotation, it would
  // show another colour if the fade started again.
  EXPECT_EQ(CellColour(9 * 4), ThemeColour("Hint.Alternative"));
}

TEST_F(TabletHintTest, BoardCanBeUsedAfterRotationsDuringTheAnimationsOfAHint) {
  OpenWithHints("classic easy");
  Tap("hint");
  Wait(0.2);  // the explanation is still opening
  Do("rotate");
  Wait(1);
  while (Read("next") == "Next") Tap("next");
  // No wait follows this tap, so the rotation falls into the closing animation.
  Tap("next");
  Do("rotate");  // the explanation is still closing
  Wait(1);
  Tap("cell_0_0");  // the explanation no longer covers the board
}

}  // namespace
}  // namespace game
