/*
 * Checks the rules that turn won levels into experience and ranks. The first tests cover the parts
 * separately: the stored record, the settings parsed from JSON, and the choice of the type of
 * ranks from tests and remote values. The others build a manager from a choice and fixed settings,
 * report wins to it and read its experience, its rank and the steps that the widget animates.
 * Managers made within one test share a save file, so a later one continues where an earlier one
 * stopped.
 */
#include <gmock/gmock.h>

#include "features/ranks/rules/user_progress_manager.h"
#include "tests/serialization/stored_form.h"
#include "tests/support/game_test.h"
#include "tests/support/test_config.h"

namespace ranks {
namespace {

using enum base::LevelDifficulty;
using AnimationStep = AnimationSequenceItem;
using testing::ElementsAre;

TEST(RankRecord, HasAStableFormatAndNoRankBelowOne) {
  serialization::ExpectStoredAs(
      UserProgressData{},
      "01 05 00 01 00 13 00 00 00 0A 00 1D 00 00 00 0D 00 00 00 32 04 01 CC 02 CC 03 CC 04 C8 32 00 00 "
      "00 00 00 00 00 00 01 00 00 00 00");
  const base::Bytes withNegativeRank = serialization::Serialize(UserProgressData{.Rank = -4}).value();
  EXPECT_EQ(serialization::TryDeserialize<UserProgressData>(withNegativeRank)->Rank, 1);
}

TEST(RankSettings, RanksBeyondTheListCostMoreAndMore) {
  const UserProgressSettings settings{
      .RankSequence = {100, 200, 300}, .RankIncrementValue = 50, .RankIncrementEvery = 2};
  // The fourth rank costs 300 + 50, and the increment is added again after two ranks: 350, 350,
  // 400, 400, 450.
  const std::array expectedExperience{100, 200, 300, 350, 350, 400, 400, 450};
  for (int rank = 1; rank <= std::ssize(expectedExperience); ++rank)
    EXPECT_EQ(settings.ExperienceToNextRank(rank), expectedExperience[static_cast<std::size_t>(rank - 1)]);
}

TEST(RankSettings, AreInvalidIfARankCostsNothing) {
  EXPECT_TRUE(UserProgressSettings::Parse(R"({"RankSequence": [1], "RankIncrementValue": -1})"));
  for (const char* json : {"", R"({"RankSequence": []})", R"({"RankSequence": [5, 0]})",
                           R"({"RankSequence": [5], "RankIncrementEvery": 0})",
                           R"({"RankSequence": [5], "RankIncrementValue": -2})"})
    EXPECT_FALSE(UserProgressSettings::Parse(json)) << json;
}

TEST(RankChoice, UsesTheFirstSourceThatSpecifiesAType) {
  using enum UserProgressType;
  struct Case {
    // The type that each source specifies: 1 for Rank1, 2 for Rank2, 3 for Experience, or 0 for no type.
    int mainTest = 0, alternativeTest = 0, mainRemoteValue = 0, alternativeRemoteValue = 0;
    UserProgressChoice expectedChoice;
  };
  constexpr int InvalidType = 4, NegativeType = -1;
  // A test wins over a remote value, and the main source over the alternative one of the same
  // kind. An unknown type such as 4 is skipped in favour of the next source, but a negative one
  // ends the search with no ranks.
  const Case cases[] = {
      {.mainTest = 2,
       .alternativeTest = 1,
       .mainRemoteValue = 3,
       .expectedChoice = {.Type = Rank2, .IsNewPlayer = true}},
      {.alternativeTest = 1,
       .mainRemoteValue = 3,
       .expectedChoice = {.Type = Rank1, .UsesAlternativeRankTable = true, .IsNewPlayer = true}},
      {.mainRemoteValue = 3, .alternativeRemoteValue = 1, .expectedChoice = {.Type = Experience}},
      {.mainRemoteValue = InvalidType,
       .alternativeRemoteValue = 1,
       .expectedChoice = {.Type = Rank1, .UsesAlternativeRankTable = true}},
      {.mainRemoteValue = NegativeType, .alternativeRemoteValue = 2, .expectedChoice = {.Type = None}}};
  for (const Case& row : cases) {
    SCOPED_TRACE(&row - cases);
    const test::TestConfig remoteConfig(R"({"userprogress_type": )" + std::to_string(row.mainRemoteValue) +
                                        R"(, "userprogress1_type": )" +
                                        std::to_string(row.alternativeRemoteValue) + "}");
    EXPECT_EQ(UserProgressChoice::Make(row.mainTest, row.alternativeTest, remoteConfig), row.expectedChoice);
  }
}

class RankRules : public test::GameTest {
 protected:
  // The list has no cost for a third rank, which therefore costs 200, like the last one listed.
  UserProgressManager CreateManager(UserProgressChoice choice) {
    const UserProgressSettings settings{.RankSequence = {100, 200}, .Experience = {{Easy, 150}, {Hard, 350}}};
    return {choice, settings, _folder / "xp.dat"};
  }
  UserProgressManager CreateManagerForNewPlayer() {
    return CreateManager({.Type = UserProgressType::Rank1, .IsNewPlayer = true});
  }
};

TEST_F(RankRules, NothingCountsWhileRanksAreDisabled) {
  auto manager = CreateManager({});
  manager.OnLevelResolved(Easy);
  EXPECT_EQ(manager.Experience(), -1);
  EXPECT_EQ(manager.Rank(), -1);
  EXPECT_FALSE(manager.NeedToShowOnboardingPopup());
  EXPECT_FALSE(manager.Analytics());
}

TEST_F(RankRules, NothingCountsBeforeTheIntroduction) {
  auto manager = CreateManager({.Type = UserProgressType::Rank2});
  // The player isn't new, so this win comes before the introduction and is lost: the experience is
  // 0 afterwards, not 150.
  manager.OnLevelResolved(Easy);
  EXPECT_TRUE(manager.NeedToShowOnboardingPopup());
  EXPECT_TRUE(manager.GetDifficultiesExperience().empty());
  EXPECT_FALSE(manager.Analytics());
  manager.OnboardingPopupShowed();
  EXPECT_EQ(manager.Experience(), 0);
}

TEST_F(RankRules, TheExperienceIsKeptIfTheTypeOfRanksChanges) {
  const auto difficultyWithoutSettings = Legend;
  constexpr int DefaultExperience = 5;
  // The manager is a temporary that is gone before the next one reads the file. The player is new,
  // so the win counts without an introduction.
  CreateManager({.Type = UserProgressType::Rank2, .IsNewPlayer = true})
      .OnLevelResolved(difficultyWithoutSettings);
  const auto reopenedManager = CreateManager({.Type = UserProgressType::Rank1});
  EXPECT_EQ(reopenedManager.Analytics()->Experience, DefaultExperience);
}

TEST_F(RankRules, AWinCanAddSeveralRanks) {
  auto manager = CreateManagerForNewPlayer();
  EXPECT_THAT(manager.GetWidgetData().Steps(), ElementsAre(AnimationStep{.Xp = 0, .MaxXp = 100}));
  manager.OnLevelResolved(Hard);
  // The 350 points pay 100 for the first rank and 200 for the second, which leaves 50 of the 200
  // points that the third one needs.
  EXPECT_EQ(manager.GetWidgetData().Now,
            (UserProgressData{.Experience = 350, .ExperienceInRank = 50, .Rank = 3, .PopupShowed = true}));
  EXPECT_THAT(manager.GetWidgetData().Steps(), ElementsAre(AnimationStep{.Rank = 2, .Xp = 100, .MaxXp = 100},
                                                           AnimationStep{.Rank = 3, .Xp = 200, .MaxXp = 200},
                                                           AnimationStep{.Xp = 50, .MaxXp = 200}));
}

TEST_F(RankRules, AWinCanEndExactlyAtTheNextRank) {
  auto manager = CreateManagerForNewPlayer();
  manager.OnLevelResolved(Hard);
  manager.OnLevelResolved(Easy);
  EXPECT_EQ(manager.GetWidgetData().Now,
            (UserProgressData{.Experience = 500, .ExperienceInRank = 0, .Rank = 4, .PopupShowed = true}));
  // The 50 points left from the first win and the 150 new ones make exactly 200. There is no extra
  // step for the empty bar of rank 4, and the steps of the first win are gone.
  EXPECT_THAT(manager.GetWidgetData().Steps(),
              ElementsAre(AnimationStep{.Rank = 4, .Xp = 200, .MaxXp = 200}));
}

}  // namespace
}  // namespace ranks
