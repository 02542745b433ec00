#include <gmock/gmock.h>

#include "features/ranks/rules/user_progress_manager.h"
#include "tests/serialization/stored_form.h"
#include "tests/support/game_test.h"
#include "tests/support/test_config.h"

namespace ranks {
namespace {

using enum base::LevelDifficulty;
using Step = AnimationSequenceItem;
using testing::ElementsAre;

TEST(RankRecord, IsStoredByteForByteAndHasNoRankBelowOne) {
  serialization::ExpectStoredAs(
      UserProgressData{},
      "01 05 00 01 00 13 00 00 00 0A 00 1D 00 00 00 0D 00 00 00 32 04 01 CC 02 CC 03 CC 04 C8 32 00 00 "
      "00 00 00 00 00 00 01 00 00 00 00");
  const base::Bytes negative = serialization::Serialize(UserProgressData{.Rank = -4}).value();
  EXPECT_EQ(serialization::TryDeserialize<UserProgressData>(negative)->Rank, 1);
}

TEST(RankSettings, ThresholdsGrowBeyondTheSequence) {
  const UserProgressSettings settings{{100, 200, 300}, 50, 2};
  for (int rank = 1; const int needed : {100, 200, 300, 350, 350, 400, 400, 450})
    EXPECT_EQ(settings.ExperienceToNextRank(rank++), needed);
}

TEST(RankSettings, AreRefusedWhenARankWouldCostNothing) {
  EXPECT_TRUE(UserProgressSettings::Parse(R"({"RankSequence": [1], "RankIncrementValue": -1})"));
  for (const char* json : {"", R"({"RankSequence": []})", R"({"RankSequence": [5, 0]})",
                           R"({"RankSequence": [5], "RankIncrementEvery": 0})",
                           R"({"RankSequence": [5], "RankIncrementValue": -2})"})
    EXPECT_FALSE(UserProgressSettings::Parse(json)) << json;
}

TEST(RankChoice, TheFirstSourceThatNamesAKindDecides) {
  using enum UserProgressType;
  const std::tuple<int, int, const char*, UserProgressChoice> cases[] = {
      {2, 1, R"({"userprogress_type": 3})", {Rank2, false, true}},
      {0, 1, R"({"userprogress_type": 3})", {Rank1, true, true}},
      {0, 0, R"({"userprogress_type": 3, "userprogress1_type": 1})", {Experience}},
      {0, 0, R"({"userprogress_type": 4, "userprogress1_type": 1})", {Rank1, true}},
      {0, 0, R"({"userprogress_type": -1, "userprogress1_type": 2})", {}}};
  for (const auto& [main, second, remote, choice] : cases)
    EXPECT_EQ(UserProgressChoice::Make(main, second, test::TestConfig(remote)), choice) << remote;
}

class RankRules : public test::GameTest {
 protected:
  UserProgressManager Make(UserProgressChoice choice) {
    return {choice, {{100, 200}, -1, 1, {{Easy, 150}, {Hard, 350}}}, _folder / "xp.dat"};
  }
};

TEST_F(RankRules, NothingCountsWhileOffOrBeforeTheIntroduction) {
  auto off = Make({});
  off.OnLevelResolved(Easy);
  EXPECT_TRUE(off.Experience() == -1 && off.Rank() == -1 && !off.NeedToShowOnboardingPopup() &&
              !off.Analytics());

  auto manager = Make({UserProgressType::Rank2});
  manager.OnLevelResolved(Easy);
  EXPECT_TRUE(manager.NeedToShowOnboardingPopup() && manager.GetDifficultiesExperience().empty() &&
              !manager.Analytics());
  manager.OnboardingPopupShowed();
  manager.OnLevelResolved(Legend);
  EXPECT_EQ(Make({UserProgressType::Rank1}).Analytics()->Experience, 5);
}

TEST_F(RankRules, AGainMayCrossSeveralRanksOrEndOnAThreshold) {
  auto manager = Make({.Type = UserProgressType::Rank1, .IsNewPlayer = true});
  EXPECT_THAT(manager.GetWidgetData().Steps(), ElementsAre(Step{{}, 0, 100}));
  manager.OnLevelResolved(Hard);
  EXPECT_EQ(manager.GetWidgetData().Now, (UserProgressData{350, 50, 3, true}));
  EXPECT_THAT(manager.GetWidgetData().Steps(),
              ElementsAre(Step{2, 100, 100}, Step{3, 200, 200}, Step{{}, 50, 200}));
  manager.OnLevelResolved(Easy);
  EXPECT_EQ(manager.GetWidgetData().Now, (UserProgressData{500, 0, 4, true}));
  EXPECT_THAT(manager.GetWidgetData().Steps(), ElementsAre(Step{4, 200, 200}));
}

}  // namespace
}  // namespace ranks
