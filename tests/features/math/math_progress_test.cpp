#include "features/math/rules/math_progress.h"

#include "core/saves/preferences.h"
#include "features/math/designer/generator_view.h"
#include "features/math/rules/math_puzzle_analytics.h"
#include "tests/support/platform_test.h"

namespace math {
namespace {

class MathProgressTest : public testing::Test {
 protected:
  static constexpr const char* FirstLevel = "AQAAAAsJBjIF";
  static constexpr const char* SecondLevel = "AgAAAAsJBjIF";

  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
  MathProgress _progress{_store, std::string(FirstLevel) + "\r\n\r\n " + SecondLevel + " \n"};
};

TEST_F(MathProgressTest, StartsWithTheTutorialAndRepeatsTheList) {
  constexpr const char* Tutorial = "";  // has no code
  for (const std::string expectedCode : {Tutorial, FirstLevel, SecondLevel, FirstLevel}) {
    const MpLevelData level = _progress.GetLevel();
    EXPECT_EQ(level.Code, expectedCode);
    EXPECT_FALSE(level.HasChanges());
    _progress.OnLevelUpdated(level);
    _progress.OnLevelFinish(level);
  }
  EXPECT_EQ(_progress.LevelNum(), 4);
  EXPECT_TRUE(_progress.TutorialComplete());
}

TEST_F(MathProgressTest, ARepeatedTutorialChangesNothing) {
  for (int i = 0; i < 2; ++i) {  // the tutorial and the first level
    const MpLevelData level = _progress.GetLevel();
    _progress.OnLevelUpdated(level);
    _progress.OnLevelFinish(level);
  }
  const int previousLevel = _progress.LevelNum();
  _progress.OnLevelUpdated({.Num = 1, .Code = SecondLevel, .SavedData = {{7, -1, 4}}});
  _progress.OnLevelUpdated(MathProgress::GetTutorialLevel());
  _progress.OnLevelFinish(MathProgress::GetTutorialLevel());
  EXPECT_EQ(_progress.LevelNum(), previousLevel);
  EXPECT_EQ(_store.GetValue<std::string>("mplvlsave"),
            R"({"Num":1,"Code":"AgAAAAsJBjIF","CustomLevelCode":null,"Flags":0,"SavedData":[7,-1,4]})");
}

TEST_F(MathProgressTest, InvalidStoredLevelsAreIgnored) {
  for (const char* stored :
       {"{", "null", R"({"Code":"abc"})", R"({"Code":"AQAAAAoJBjIF"})", R"({"CustomLevelCode":"A,B"})"}) {
    _store.SetValue("mplvlsave", stored);
    EXPECT_TRUE(_progress.GetLevel().IsTutorial()) << stored;
  }
  EXPECT_THROW(MathProgress(_store, "\n").LevelsCount(), std::runtime_error);
}

using MathEventsTest = test::PlatformTest;
TEST_F(MathEventsTest, NumberLevelsFromOne) {
  constexpr int FieldSize = 6, FirstLevel = 0, PlaySeconds = 75;
  MathPuzzleAnalytics::SendMathFinishAnyGame(FieldSize, FirstLevel, PlaySeconds);
  EXPECT_THAT(test::TakeEvents(),
              testing::ElementsAre(R"(g_finish_anyGame {"levelId":1,"difficulty":"math_6x6","time_1s":75})"));
}

TEST(GeneratorView, NormalisesTheGridSizeToAnOddNumberWithinItsLimits) {
  const std::pair<std::string, int> cases[]{{"10", 11}, {"13", 13}, {"34", 33},
                                            {"2", 5},   {"-3", 5},  {"x", 11}};
  for (const auto& [enteredText, expectedSize] : cases)
    EXPECT_EQ(NormalisedGridSize(enteredText), expectedSize);
}

}  // namespace
}  // namespace math
