#include <gtest/gtest.h>

#include <set>

#include "core/saves/data_path_provider.h"
#include "game/hints/step_solver.h"
#include "game/levels/hints_data.h"
#include "game/window/hint/smart_hint_controller.h"
#include "game/window/hint/smart_hint_texts.h"
#include "tests/game/hints/puzzles.h"
#include "tests/support/played_level.h"

namespace game {
namespace {

class SmartHintTest : public test::PlayedLevel {
 protected:
  using PlayedLevel::PlayedLevel;
  void OpenWithHints(const std::string& level, const std::string& ads = "{}") {
    Open(level, R"({"values": {"lives": 100}, "ads": )" + ads + "}");
    Get<base::ISettings>().SetValue(base::SettingsItemType::SmartHint, true);
    Get<HintsData>().SetHintsCount(1000);
  }
  SmartHintController& Hints() {
    return *drive::Screen(_engine).Find("game")->GetInChildren<SmartHintController>();
  }
  // Returns the positions of all visible nodes whose path ends with `name`.
  std::vector<base::Rect> FindRects(const std::string& name) {
    std::vector<base::Rect> rects;
    for (const drive::NodeDescription& node : drive::Screen(_engine).DescribeNodes())
      if (node.path.ends_with("/" + name)) rects.push_back(node.area);
    return rects;
  }
  base::Rect FindRect(const std::string& name) { return FindRects(name).at(0); }
  static int FindGivenCell() {
    const std::vector<int>& givens = Level().CellsVisibilityData;
    return static_cast<int>(std::ranges::max_element(givens) - givens.begin());
  }
  // Shows a hint that solves a cell of the player's choice.
  void ShowFreeCellHint() {
    ASSERT_TRUE(Hints().ShowSolution({HintSolution::free_cell, 0, {0, 0}, ZoneType::ALL, {{0, 0}}}));
    Wait(1);
  }
  static auto CountEvents(const std::string& name) {
    return std::ranges::count_if(test::TakeEvents(),
                                 [&](auto& event) { return event.starts_with(name + " "); });
  }
  // Reads all steps of the explanation and then applies the hint.
  void ApplyHint() {
    constexpr int MaxSteps = 20;
    for (int step = 0; Read("next") == "Next"; ++step) {
      ASSERT_LT(step, MaxSteps) << "the explanation does not end";
      Tap("next");
      Wait(0.1);
    }
    Tap("next");
    Wait(0.7);
  }
};

// The player's mistake is already marked red. It must not prevent hints, and hints must not point it out
// again.
TEST_F(SmartHintTest, HardLevelCanBeWonOnlyWithHints) {
  constexpr int MaxHints = 400;
  OpenWithHints("classic hard 7", R"({"banner": true})");
  const int mistake = FindEmptyCells()[0];
  Enter(mistake, WrongDigit(mistake));
  bool isWon = false;
  const auto subscription =
      Get<base::GlobalSignals>().LevelResolved.Subscribe([&](const base::LevelSignalData&) { isWon = true; });
  for (int hintIndex = 0; !isWon; ++hintIndex) {
    ASSERT_LT(hintIndex, MaxHints);
    EXPECT_TRUE(Sees("Advertisement"));
    Tap("hint");
    Wait(1);
    EXPECT_FALSE(Sees("Incorrect Numbers"));
    ApplyHint();
  }
  EXPECT_FALSE(Sees("Advertisement"));
  Wait(8);
  EXPECT_TRUE(Sees("New game"));
}

TEST_F(SmartHintTest, PlayerCanGoThroughTheStepsButNotCloseTheExplanationEarly) {
  OpenWithHints("classic easy");
  Tap("hint");
  Wait(1);
  const std::string firstMessage = Read("message");
  EXPECT_FALSE(firstMessage.empty());
  EXPECT_EQ(Read("previous"), "");
  Tap("next");
  Wait(0.7);
  EXPECT_NE(Read("message"), firstMessage);
  Tap("previous");
  Wait(0.7);
  EXPECT_EQ(Read("message"), firstMessage);
  Do("key escape");
  Wait(0.5);
  EXPECT_EQ(Read("message"), firstMessage);

  ApplyHint();
  Wait(0.5);
  EXPECT_EQ(Read("message"), "");
  Tap("cell_0_0");  // the board can be used again
}

TEST_F(SmartHintTest, HintWithIncompleteDataIsReportedAndSolvesAFreeCellInstead) {
  OpenWithHints("classic easy");
  int closedHints = 0;
  const auto subscription = Hints().OnClose.Subscribe([&] { ++closedHints; });
  test::TakeEvents();
  const SmartHintSolution incompleteHint(HintSolution::x_wing, 4, {0, 0}, ZoneType::ROW);
  ASSERT_TRUE(Hints().ShowSolution(incompleteHint));
  Wait(1);
  EXPECT_EQ(CountEvents("game_handled_exception"), 1);

  const auto touchCell = [&](int cell) {
    const base::Vec2 centre = FindRect(CellName(cell)).Center();
    Do(base::Format("touch {0} {1}", centre.x, centre.y));
    Do("release");
    Wait(1);
  };
  touchCell(FindGivenCell());
  EXPECT_TRUE(Sees("Free Cell")) << "a given digit can't be chosen";
  const int emptyCell = FindEmptyCells()[7];
  touchCell(emptyCell);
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
  const std::vector<int> cells = FindEmptyCells();
  const int activeDigit = WrongDigit(cells[0]);
  Tap("digit_" + std::to_string(activeDigit));
  ShowFreeCellHint();
  ApplyHint();
  Tap(CellName(cells[1]));
  EXPECT_EQ(DigitAt(cells[1]), activeDigit);
}

struct DeviceCase {
  const char* name;
  engine::DeviceProfile profile;
  bool isRotated = false;
};

class HintOnDeviceTest : public SmartHintTest, public testing::WithParamInterface<DeviceCase> {
 protected:
  HintOnDeviceTest() : SmartHintTest({.device = GetParam().profile}) {}
  // Shows a hint about the digit 3, which is noted in four cells that form a rectangle.
  void ShowXWing() {
    OpenWithHints("classic easy");
    if (GetParam().isRotated) Do("rotate");
    Wait(0.5);
    SmartHintSolution wing(HintSolution::x_wing, 3, {0, 0}, ZoneType::ROW, {{1, 2}, {7, 2}, {1, 6}, {7, 6}});
    wing.AllEdits = {0, 0, 0, 0};
    ASSERT_TRUE(Hints().ShowSolution(wing));
    Wait(1);
  }
};
INSTANTIATE_TEST_SUITE_P(
    PhonesAndTablet, HintOnDeviceTest,
    testing::Values(
        DeviceCase{.name = "phone", .profile = engine::DeviceProfile::Phone()},
        DeviceCase{.name = "small_phone", .profile = engine::DeviceProfile::SmallPhone()},
        DeviceCase{.name = "tablet", .profile = engine::DeviceProfile::Tablet()},
        DeviceCase{.name = "rotated_tablet", .profile = engine::DeviceProfile::Tablet(), .isRotated = true}),
    [](const auto& info) { return info.param.name; });

TEST_P(HintOnDeviceTest, FramesAndMarksCoverTheirCells) {
  ShowXWing();
  const auto cellRect = [&](int column, int row) { return FindRect(CellName(9 * row + column)); };
  const std::vector<base::Rect> frames = FindRects("field/frame");
  ASSERT_EQ(frames.size(), 2u);
  for (const auto& [frame, row] : {std::pair{frames[0], 2}, {frames[1], 6}}) {
    EXPECT_LT((frame.Min() - cellRect(0, row).Min()).Length(), 1);
    EXPECT_LT((frame.Max() - cellRect(8, row).Max()).Length(), 1);
  }
  // Note 3 is in the upper right corner of its cell.
  const float distance = 0.313f * cellRect(0, 0).width;
  const base::Vec2 offsetOfNote{distance, -distance};
  const std::vector<base::Rect> marks = FindRects("field/note");
  ASSERT_EQ(marks.size(), 4u);
  EXPECT_LT((marks[0].Center() - cellRect(1, 2).Center() - offsetOfNote).Length(), 1);
  EXPECT_LT((marks[3].Center() - cellRect(7, 6).Center() - offsetOfNote).Length(), 1);
}

TEST_P(HintOnDeviceTest, DiagonalLinesConnectTheNotes) {
  ShowXWing();
  const std::vector<base::Rect> notes = FindRects("field/note");
  ASSERT_EQ(notes.size(), 4u);
  Tap("next");
  Wait(1);
  SaveScreenshot("x_wing_lines");
  constexpr float DegreesPerRadian = 57.29578f;
  std::vector<float> slopes;
  for (const engine::Node* line : drive::Screen(_engine).Find("field/line")->Parent()->Children())
    if (line->Name() == "line" && line->IsActive())
      slopes.push_back(std::tan(line->Rotation() / DegreesPerRadian));
  constexpr float ColumnsBetweenNotes = 6, RowsBetweenNotes = 4;
  ASSERT_EQ(slopes.size(), 2u);
  EXPECT_NEAR(slopes[0], ColumnsBetweenNotes / RowsBetweenNotes, 0.01f);
  EXPECT_NEAR(slopes[1], -ColumnsBetweenNotes / RowsBetweenNotes, 0.01f);
  const base::Vec2 centreOfNotes = (notes[0].Center() + notes[3].Center()) / 2;
  EXPECT_LT((FindRect("field/line").Center() - centreOfNotes).Length(), 1);
}

// Returns at least one explanation for each hint technique. If a technique was found in several types of
// zones, such as rows and boxes, there is one explanation for each type.
std::vector<Explanation> ExplainAllTechniques() {
  std::vector<Explanation> explanations{Explain({HintSolution::notes, 0, {}, ZoneType::ALL, {}}),
                                        Explain({HintSolution::incorrect_numbers, 0, {}, ZoneType::ALL, {}})};
  std::set<HintSolution> techniques{HintSolution::notes, HintSolution::incorrect_numbers};
  std::set<std::pair<HintSolution, ZoneType>> explained;
  base::Random random(3);
  StepSolver solver;
  for (int puzzleIndex = 0; puzzleIndex < 30; ++puzzleIndex) {
    const tests::Puzzle puzzle = tests::CreateRandomPuzzle(random);
    solver.Start(puzzle.solution, puzzle.givens);
    while (solver.FindNextStep()) {
      for (const HintSolution& technique : AllTechniques) {
        const SmartHintSolution* hint = solver.FindNextStep({&technique, 1});
        const bool isNew = hint && explained.emplace(technique, hint->Zone).second;
        if (!isNew) continue;
        explanations.push_back(Explain(*hint));
        techniques.insert(technique);
      }
      solver.ApplyStep(*solver.FindNextStep());
    }
  }
  EXPECT_EQ(techniques.size(), AllTechniques.size());
  return explanations;
}

TEST_P(HintOnDeviceTest, AllTextsExistAndFitInAllLanguages) {
  ShowXWing();
  engine::Node& panel = *drive::Screen(_engine).Find("panel")->FindDeep("caption")->Parent();
  ui::LocalizationController& localization = *ui::LocalizationController::Instance();
  const auto expectTextFits = [&](const char* nodeName, const HintText& hintText) {
    const std::string text = FormatHintText(localization, hintText, base::Colour::White());
    EXPECT_FALSE(text.empty()) << hintText.Key;
    EXPECT_EQ(text.find_first_of("{}[]"), std::string::npos) << "unreplaced placeholder: " << text;
    engine::Text& label = *panel.FindDeep(nodeName)->Get<engine::Text>();
    label.SetText(text);
    EXPECT_TRUE(label.Fits()) << text;
  };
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
  bool IsSuggestionVisible() { return Sees("Stuck? A hint explains the next step"); }
  // Makes a mistake, and closes the suggestion if it appears.
  bool AppearsAfterAMistake() {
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
  for (int day = 0; day <= MaxSuggestions; ++day) {
    EXPECT_EQ(AppearsAfterAMistake(), day < MaxSuggestions) << "day " << day;
    EXPECT_FALSE(AppearsAfterAMistake()) << "day " << day;
    StayInBackground(24 * 3600);
    Wait(3);
    StartLevel("classic easy");
  }
  const base::Path savedCount = Get<core::SaveDataPathProvider>().GetFilePath("smart_hints.dat");
  constexpr std::uintmax_t FileSize = 41;
  EXPECT_EQ(std::filesystem::file_size(savedCount), FileSize);
}

TEST_F(HintSuggestionTest, AppearsAfterTwoMinutesWithoutATouchUntilAHintIsUsed) {
  Wait(30);
  Tap("cell_0_0");
  Wait(119);
  EXPECT_EQ(CountEvents("g_smarthint_promo"), 0);
  Wait(3);
  EXPECT_TRUE(IsSuggestionVisible());
  Tap("hint");
  Wait(1);
  EXPECT_EQ(drive::Screen(_engine).FindTapPosition("promo/bubble").error, "'promo/bubble' was not found");
}

TEST_F(HintSuggestionTest, DoesNotAppearIfHintsAreNotExplained) {
  auto& settings = Get<base::ISettings>();
  settings.SetValue(base::SettingsItemType::SmartHint, false);
  EXPECT_FALSE(AppearsAfterAMistake());
  settings.SetValue(base::SettingsItemType::SmartHint, true);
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
  EXPECT_LT((FindRect("field").Min() - FindRect("cell_0_0").Min()).Length(), 1)
      << "the highlights must be at the right position from the first frame on";
  Wait(0.7);
  EXPECT_EQ(Read("message"), message);
  ApplyHint();
  EXPECT_EQ(Read("message"), "");
}

TEST_F(TabletHintTest, BoardCanBeUsedAfterRotationsDuringTheAnimationsOfAHint) {
  OpenWithHints("classic easy");
  Tap("hint");
  Wait(0.2);  // the explanation is still opening
  Do("rotate");
  Wait(1);
  while (Read("next") == "Next") Tap("next");
  Tap("next");
  Do("rotate");  // the explanation is still closing
  Wait(1);
  Tap("cell_0_0");
}

}  // namespace
}  // namespace game
