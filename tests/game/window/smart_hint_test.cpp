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
  std::vector<base::Rect> PlacesOf(const std::string& name) {
    std::vector<base::Rect> places;
    for (const drive::NodeDescription& seen : drive::Screen(_engine).DescribeNodes())
      if (seen.path.ends_with("/" + name)) places.push_back(seen.area);
    return places;
  }
  static auto CountEvents(const std::string& name) {
    return std::ranges::count_if(test::TakeEvents(),
                                 [&](auto& event) { return event.starts_with(name + " "); });
  }
  // Reads all steps of the explanation and then applies the hint.
  void ApplyHint() {
    for (int steps = 0; Read("next") == "Next"; ++steps) {
      ASSERT_LT(steps, 20) << "the explanation does not end";
      Tap("next");
      Wait(0.1);
    }
    Tap("next");
    Wait(0.7);
  }
};

// The player's mistake is already marked red. It must not prevent hints, and hints must not point it out
// again.
TEST_F(SmartHintTest, AHardBoardFallsToHintsAlone) {
  OpenWithHints("classic hard 7", R"({"banner": true})");
  const int mistake = OpenCells()[0];
  Enter(mistake, Wrong(mistake));
  bool isWon = false;
  const auto listening =
      Get<base::GlobalSignals>().LevelResolved.Subscribe([&](const base::LevelSignalData&) { isWon = true; });
  for (int hints = 0; !isWon; ++hints) {
    ASSERT_LT(hints, 400);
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

TEST_F(SmartHintTest, StepsGoBackAndNothingElseEndsIt) {
  OpenWithHints("classic easy");
  Tap("hint");
  Wait(1);
  const std::string first = Read("message");
  EXPECT_FALSE(first.empty());
  EXPECT_EQ(Read("previous"), "");
  Tap("next");
  Wait(0.7);
  EXPECT_NE(Read("message"), first);
  Tap("previous");
  Wait(0.7);
  EXPECT_EQ(Read("message"), first);
  Do("key escape");
  Wait(0.5);
  EXPECT_EQ(Read("message"), first);
  ApplyHint();
  Wait(0.5);
  EXPECT_EQ(Read("message"), "");
  Tap("cell_0_0");
}

TEST_F(SmartHintTest, WhatCannotBeExplainedIsReportedAndGivesAFreeCell) {
  OpenWithHints("classic easy");
  int closes = 0;
  const auto counting = Hints().OnClose.Subscribe([&] { ++closes; });
  test::TakeEvents();
  ASSERT_TRUE(Hints().ShowSolution({HintSolution::x_wing, 4, {0, 0}, ZoneType::ROW, {}}));
  Wait(1);
  EXPECT_EQ(CountEvents("game_handled_exception"), 1);

  const auto touch = [&](int cell) {
    const base::Vec2 middle = PlacesOf(CellName(cell)).at(0).Center();
    Do(base::Format("touch {0} {1}", middle.x, middle.y));
    Do("release");
    Wait(1);
  };
  const auto& givens = Level().CellsVisibilityData;
  touch(static_cast<int>(std::ranges::max_element(givens) - givens.begin()));
  EXPECT_TRUE(Sees("Free Cell"));
  const int cell = OpenCells()[7];
  touch(cell);
  EXPECT_EQ(DigitAt(cell), Answer(cell));
  EXPECT_EQ(closes, 1);
  EXPECT_EQ(CountEvents("g_hint_apply"), 1);
}

TEST_F(SmartHintTest, ItsButtonChoosesAFreeCellForThePlayer) {
  OpenWithHints("even_odd easy");
  for (const bool isFreeCellSelected : {true, false}) {
    const auto& givens = Level().CellsVisibilityData;
    const int given = static_cast<int>(std::ranges::max_element(givens) - givens.begin());
    const int cell = OpenCells()[isFreeCellSelected ? 7 : 0];
    Tap(CellName(isFreeCellSelected ? cell : given));
    ASSERT_TRUE(Hints().ShowSolution({HintSolution::free_cell, 0, {0, 0}, ZoneType::ALL, {{0, 0}}}));
    Wait(1);
    ApplyHint();
    EXPECT_EQ(DigitAt(cell), Answer(cell));
  }
}

TEST_F(SmartHintTest, InFastModeTheChosenDigitStays) {
  Open("classic easy", R"({"groups": {"ab_numfirst_new": "ab_numfirst_new_on"}})");
  Tap("fast_mode");
  Wait(1);
  Do("key escape");  // closes the introduction
  Wait(1);
  const std::vector<int> cells = OpenCells();
  const int chosen = Wrong(cells[0]);
  Tap("digit_" + std::to_string(chosen));
  ASSERT_TRUE(Hints().ShowSolution({HintSolution::free_cell, 0, {0, 0}, ZoneType::ALL, {{0, 0}}}));
  Wait(1);
  ApplyHint();
  Tap(CellName(cells[1]));
  EXPECT_EQ(DigitAt(cells[1]), chosen);
}

class EveryScreenHintTest : public SmartHintTest, public testing::WithParamInterface<int> {
 protected:
  EveryScreenHintTest() : SmartHintTest({.device = Device()}) {}
  static engine::DeviceProfile Device() {
    using engine::DeviceProfile;
    return std::array{DeviceProfile::Phone(), DeviceProfile::SmallPhone(), DeviceProfile::Tablet(),
                      DeviceProfile::Tablet()}[GetParam()];
  }
  void ShowAnXWing() {
    OpenWithHints("classic easy");
    if (GetParam() == 3) Do("rotate");
    Wait(0.5);
    SmartHintSolution wing(HintSolution::x_wing, 3, {0, 0}, ZoneType::ROW, {{1, 2}, {7, 2}, {1, 6}, {7, 6}});
    wing.AllEdits = {0, 0, 0, 0};
    ASSERT_TRUE(Hints().ShowSolution(wing));
    Wait(1);
  }
};
INSTANTIATE_TEST_SUITE_P(PhonesAndTablet, EveryScreenHintTest, testing::Range(0, 4));

TEST_P(EveryScreenHintTest, FramesAndMarksLieOnTheirCells) {
  ShowAnXWing();
  const auto cell = [&](int x, int y) { return PlacesOf(CellName(9 * y + x)).at(0); };
  const std::vector<base::Rect> frames = PlacesOf("field/frame");
  ASSERT_EQ(frames.size(), 2u);
  for (const auto& [frame, row] : {std::pair{frames[0], 2}, {frames[1], 6}}) {
    EXPECT_LT((frame.Min() - cell(0, row).Min()).Length(), 1);
    EXPECT_LT((frame.Max() - cell(8, row).Max()).Length(), 1);
  }
  // The note 3 is in the upper right corner of its cell.
  const float raster = 0.313f * cell(0, 0).width;
  const std::vector<base::Rect> marks = PlacesOf("field/note");
  ASSERT_EQ(marks.size(), 4u);
  EXPECT_LT((marks[0].Center() - cell(1, 2).Center() - base::Vec2{raster, -raster}).Length(), 1);
  EXPECT_LT((marks[3].Center() - cell(7, 6).Center() - base::Vec2{raster, -raster}).Length(), 1);

  // The next step connects the notes by two diagonal lines.
  Tap("next");
  Wait(1);
  SaveScreenshot("x_wing_lines");
  std::vector<float> slopes;
  for (const engine::Node* line : drive::Screen(_engine).Find("field/line")->Parent()->Children())
    if (line->Name() == "line" && line->IsActive()) slopes.push_back(std::tan(line->Rotation() / 57.29578f));
  ASSERT_EQ(slopes.size(), 2u);
  EXPECT_NEAR(slopes[0], 6 / 4.0f, 0.01f);  // the notes are six columns and four rows apart
  EXPECT_NEAR(slopes[1], -6 / 4.0f, 0.01f);
  EXPECT_LT((PlacesOf("field/line").at(0).Center() - (marks[0].Center() + marks[3].Center()) / 2).Length(),
            1);
}

// Returns an explanation for each hint technique, and for each kind of zone (such as row or box) in which the
// technique finds something.
std::vector<Explanation> ExplainEverything() {
  std::vector<Explanation> explanations{Explain({HintSolution::notes, 0, {}, ZoneType::ALL, {}}),
                                        Explain({HintSolution::incorrect_numbers, 0, {}, ZoneType::ALL, {}})};
  std::set<std::pair<HintSolution, ZoneType>> found;
  base::Random random(3);
  StepSolver solver;
  for (int i = 0; i < 30; ++i) {
    const tests::Puzzle puzzle = tests::MakePuzzle(random);
    solver.Start(puzzle.solution, puzzle.givens);
    while (solver.FindNextStep()) {
      for (const HintSolution& technique : AllTechniques) {
        const SmartHintSolution* hint = solver.FindNextStep({&technique, 1});
        if (hint && found.emplace(technique, hint->Zone).second) explanations.push_back(Explain(*hint));
      }
      solver.ApplyStep(*solver.FindNextStep());
    }
  }
  std::set<HintSolution> techniques;
  for (const auto& [technique, zone] : found) techniques.insert(technique);
  EXPECT_EQ(techniques.size() + 2, AllTechniques.size());
  return explanations;
}

TEST_P(EveryScreenHintTest, EveryStepHasItsWordsAndRoomForThem) {
  ShowAnXWing();
  engine::Node& panel = *drive::Screen(_engine).Find("panel")->FindDeep("caption")->Parent();
  ui::LocalizationController& texts = *ui::LocalizationController::Instance();
  const auto expectShown = [&](const char* name, const HintText& text) {
    const std::string words = FormatHintText(texts, text, base::Colour::White());
    EXPECT_FALSE(words.empty()) << text.Key;
    EXPECT_EQ(words.find_first_of("{}[]"), std::string::npos) << words;
    engine::Text& shown = *panel.FindDeep(name)->Get<engine::Text>();
    shown.SetText(words);
    EXPECT_TRUE(shown.Fits()) << words;
  };
  const std::vector<Explanation> explanations = ExplainEverything();
  for (const std::string& language : texts.GetLanguagesListUnique()) {
    texts.SetLanguage(language);
    for (const Explanation& explanation : explanations) {
      expectShown("caption", explanation.TextCaption);
      for (const ExplanationStep& step : explanation.Steps) expectShown("message", step.TextMessage);
    }
  }
}

TEST_F(SmartHintTest, TheLastPossibleNumberListsTheOthers) {
  OpenWithHints("classic easy");
  const Explanation explanation = Explain({HintSolution::last_possible_number, 4, {}, ZoneType::CELL, {}});
  EXPECT_EQ(FormatHintText(*ui::LocalizationController::Instance(), explanation.Steps[1].TextMessage, {}),
            "This cell’s row, column and block already contain 1, 2, 3, 5, 6, 7, 8 and 9.");
}

class PromoTest : public SmartHintTest {
 protected:
  PromoTest() {
    OpenWithHints("classic easy");
    Begin("classic easy");  // the setting is read when a level begins
  }
  void Begin(const std::string& level) {
    Do("start " + level);
    Wait(1);
  }
  bool IsOffered() { return Sees("Stuck? A hint explains the next step"); }
  bool IsOfferedAfterAMistake() {
    const int cell = OpenCells().at(_mistakes++);
    Enter(cell, Wrong(cell));
    Wait(1);
    const bool isOffered = IsOffered();
    if (isOffered) Tap("promo/bubble");
    return isOffered;
  }

 private:
  std::size_t _mistakes = 0;
};

TEST_F(PromoTest, ComesOnceADayAndThreeTimesInAll) {
  for (int day = 0; day < 4; ++day) {
    EXPECT_EQ(IsOfferedAfterAMistake(), day < 3) << day;
    EXPECT_FALSE(IsOfferedAfterAMistake()) << day;
    GoAway(24 * 3600);
    Wait(3);
    Begin("classic easy");
  }
  EXPECT_EQ(std::filesystem::file_size(Get<core::SaveDataPathProvider>().GetFilePath("smart_hints.dat")),
            41u);
}

TEST_F(PromoTest, ComesAfterTwoMinutesWithoutATouch) {
  Wait(30);
  Tap("cell_0_0");
  Wait(119);
  EXPECT_EQ(CountEvents("g_smarthint_promo"), 0);
  Wait(3);
  EXPECT_TRUE(IsOffered());
  Tap("hint");
  Wait(1);
  EXPECT_EQ(drive::Screen(_engine).FindTapPosition("promo/bubble").error, "'promo/bubble' was not found");
}

TEST_F(PromoTest, PromisesNothingWhereHintsAreNotExplained) {
  auto& settings = Get<base::ISettings>();
  settings.SetValue(base::SettingsItemType::SmartHint, false);
  EXPECT_FALSE(IsOfferedAfterAMistake());
  settings.SetValue(base::SettingsItemType::SmartHint, true);
  Begin("killer easy");
  EXPECT_FALSE(IsOfferedAfterAMistake());
}

TEST_F(PromoTest, NeverComesToWhoHasUsedAHint) {
  Tap("hint");
  Wait(1);
  ApplyHint();
  EXPECT_FALSE(IsOfferedAfterAMistake());
}

class TabletHintTest : public SmartHintTest {
 protected:
  TabletHintTest() : SmartHintTest({.device = engine::DeviceProfile::Tablet()}) {}
};

TEST_F(TabletHintTest, StaysAtItsStepWhenTheTabletIsTurned) {
  OpenWithHints("classic easy");
  Tap("hint");
  Wait(1);
  Tap("next");
  Wait(0.7);
  const std::string message = Read("message");
  Do("rotate");
  EXPECT_LT((PlacesOf("field").at(0).Min() - PlacesOf("cell_0_0").at(0).Min()).Length(), 1)
      << "in the first frame";
  Wait(0.7);
  EXPECT_EQ(Read("message"), message);
  ApplyHint();
  EXPECT_EQ(Read("message"), "");
}

TEST_F(TabletHintTest, LeavesNothingBehindWhenTurnedAsItComesOrGoes) {
  OpenWithHints("classic easy");
  Tap("hint");
  Wait(0.2);
  Do("rotate");
  Wait(1);
  while (Read("next") == "Next") Tap("next");
  Tap("next");
  Do("rotate");
  Wait(1);
  Tap("cell_0_0");
}

}  // namespace
}  // namespace game
