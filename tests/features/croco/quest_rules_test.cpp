#include <gmock/gmock.h>

#include <set>

#include "features/croco/rules/balance_checks.h"
#include "features/croco/rules/crossing.h"
#include "features/croco/rules/lagoon.h"
#include "features/croco/screens/scene/animation.h"
#include "features/croco/screens/scene/scene_settings.h"
#include "tests/serialization/stored_form.h"
#include "tests/serialization/stored_record.h"

namespace croco {
namespace {

using base::Bytes;
using base::Vec2;
using enum events::EventsRewardType;
using serialization::ReadSchemaOf;
using serialization::StoreRecord;
using testing::ElementsAre;

template <class T>
int GetPayloadType(const T& record) {
  constexpr std::size_t PayloadTypePosition = 1;
  return StoreRecord(record).header.at(PayloadTypePosition);
}

TEST(QuestRecords, BalanceKeepsItsStoredFormat) {
  const CrocoQuestEventBalanceMeta meta{.LevelsCount = 7,
                                        .BotsCount = 99,
                                        .BotsEliminationPercentFrom = 15,
                                        .BotsEliminationPercentTo = 30,
                                        .NextTryDelay = 900,
                                        .UseSequence = true};
  const CrocoQuestEventBalanceData balance{.Meta = meta, .Rewards = {{Coins, 258}}};
  const serialization::StoredRecord stored = StoreRecord(balance);
  // clang-format off
  EXPECT_EQ(stored.header, (Bytes{1,  3, 0,  1, 0,  19, 0, 0, 0,  27, 0,  46, 0, 0, 0,  28, 0, 0, 0}));
  EXPECT_EQ(stored.content, (Bytes{
      5,  7, 0, 0, 0,  99, 0, 0, 0,  15, 0, 0, 0,  30, 0, 0, 0,  132, 3, 0, 0,  1,
      1, 0,  2,  2, 1, 0, 0}));
  // clang-format on
  EXPECT_EQ(ReadSchemaOf(balance), "#5 #7 array<#8>; #7 uint uint uint uint uint bool; #8 byte uint");
}

TEST(QuestRecords, LevelsKeepTheirStoredFormat) {
  const CrocoQuestEventSequenceData levels{};
  EXPECT_EQ(GetPayloadType(levels), 5);
  EXPECT_EQ(ReadSchemaOf(levels), "#13 array<#14>; #14 text uint");
}

TEST(QuestRecords, ProgressKeepsItsStoredFormat) {
  const CrocoQuestEventData progress{};
  EXPECT_EQ(GetPayloadType(progress), 4);
  EXPECT_EQ(ReadSchemaOf(progress),
            "#6 uint #9 #10 list<#8> #12 #9; "
            "#9 uint map<uint,text> uint; "
            "#10 uint list<uint> uint bool bool bool bool bool; "
            "#8 byte uint; "
            "#12 uint uint uint uint uint bool uint uint bool array<#14>; "
            "#14 text uint");
}

TEST(QuestRecords, ListsOfQuestsKeepTheirStoredFormat) {
  const std::string quest = "#3 uint uint uint byte ulong byte uint text byte #11";
  const std::string packages = "#11 array<#4> list<#4>; #4 uint uint uint uint text";
  const events::ContestCommonData<CrocoQuestEventMetaData> currentQuests{};
  EXPECT_EQ(GetPayloadType(currentQuests), 1);
  EXPECT_EQ(ReadSchemaOf(currentQuests), "#1 text list<#3> list<#3> ulong; " + quest + "; " + packages);
  const events::ContestFinishData<CrocoQuestEventMetaData> finishedQuests{};
  EXPECT_EQ(GetPayloadType(finishedQuests), 2);
  EXPECT_EQ(ReadSchemaOf(finishedQuests), "#2 list<#3>; " + quest + "; " + packages);
}

TEST(QuestBalance, ReportsAllErrors) {
  using Meta = CrocoQuestEventBalanceMeta;
  const Meta validMeta{.LevelsCount = 3, .BotsCount = 1, .BotsEliminationPercentTo = 100};
  const std::pair<CrocoQuestEventBalanceData, std::string> cases[]{
      {{}, "meta-is-null"},
      {{.Meta = validMeta}, ""},
      {{.Meta = Meta{.BotsCount = 1, .UseSequence = true}}, ""},
      {{.Meta = Meta{.LevelsCount = 0, .BotsCount = 0}, .Rewards = {{Coins, 0}}},
       "meta-levels-count-is-zero-not-sequence,meta-levels-count-is-less-than-min-not-sequence,"
       "meta-bots-count-is-zero"},
      {{.Meta = Meta{.LevelsCount = 4'000'000'000, .BotsCount = 1}},
       "meta-levels-count-is-more-than-max-not-sequence"},
      {{.Meta = Meta{.LevelsCount = 3,
                     .BotsCount = 1,
                     .BotsEliminationPercentFrom = 120,
                     .BotsEliminationPercentTo = 110}},
       "meta-bots-elimination-from-more-than-to,meta-bots-elimination-is-more-than-100"},
      {{.Meta = validMeta, .Rewards = {{Coins, 0}, {Hints, 0}, {Coins, 1}}},
       "reward-0-amount-is-zero,reward-1-amount-is-zero,rewards-have-duplicate-type"}};
  for (const auto& [balance, expectedErrors] : cases) EXPECT_EQ(FindErrors(balance), expectedErrors);
}

TEST(QuestLevels, MustBeBetweenThreeAndAThousand) {
  for (const auto& [levelCount, expectedError] : {std::pair{0u, "sequence-levels-are-null"},
                                                  {2u, "sequence-length-is-less-than-min"},
                                                  {3u, ""},
                                                  {1001u, "sequence-length-is-more-than-max"}}) {
    const std::vector<CrocoQuestEventSequenceLevel> levels(levelCount);
    EXPECT_EQ(FindErrors(CrocoQuestEventSequenceData{levels}), expectedError);
  }
}

TEST(QuestBots, AreEliminatedInWholeNumbers) {
  constexpr float Half = 0.5f;
  EXPECT_EQ(CalculateEnemiesEliminationCount(Half, 5), 2u) << "2.5 is rounded to the even number";
  EXPECT_EQ(CalculateEnemiesEliminationCount(Half, 7), 4u) << "3.5 is rounded to the even number";
}

TEST(QuestBots, TheLastOneStillHasAFigure) {
  constexpr std::uint32_t RemainingBots = 1, AllBots = 99;
  EXPECT_EQ(CalculateEnemiesMarksCount(RemainingBots, AllBots), 1u);
}

TEST(QuestBots, HaveOneNameForEachLetter) {
  base::Random random{1};
  EXPECT_EQ(GenerateNames(30, random).size(), 26u);
}

struct QuestRules {
  std::uint32_t bots = 0;
  std::uint32_t eliminatedPercent = 0;  // the percentage of the remaining bots that each level eliminates
};

class QuestProgress : public testing::Test {
 protected:
  void StartQuest(const QuestRules& rules) {
    const CrocoQuestEventBalanceMeta meta{.LevelsCount = 3,
                                          .BotsCount = rules.bots,
                                          .BotsEliminationPercentFrom = rules.eliminatedPercent,
                                          .BotsEliminationPercentTo = rules.eliminatedPercent};
    FillInitialProgress(data, {.Meta = meta}, {}, random);
  }
  void Win() {
    FinishLevel(data, random);
    ApplyPendingProgress();
  }
  void Lose() {
    LoseLevel(data, random);
    ApplyPendingProgress();
  }
  void ApplyPendingProgress() {
    if (data.ProgressDiff.HasProgressToApply) ApplyCurrentProgress(data);
  }
  std::uint32_t CountRemainingBots() const { return GetEnemiesAliveCount(data); }
  std::uint32_t CountBotsEliminatedByLastLevel() const { return GetRealFailedEnemiesCount(data); }

  base::Random random{1};
  CrocoQuestEventData data;
};

TEST_F(QuestProgress, AWinEliminatesTheConfiguredPercentageOfBots) {
  StartQuest({.bots = 99, .eliminatedPercent = 15});
  Win();
  constexpr std::uint32_t RemainingBots = 84;  // 85 % of 99
  EXPECT_EQ(CountRemainingBots(), RemainingBots);
  EXPECT_EQ(data.ProgressActual.PlayersAliveCount, RemainingBots + 1);
}

TEST_F(QuestProgress, TenFiguresWithDifferentNamesRepresentAllBots) {
  StartQuest({.bots = 99, .eliminatedPercent = 15});
  const auto& currentFigures = data.ProgressActual.EnemiesAlive;
  std::set<std::string> names;
  for (const auto& [figure, name] : currentFigures) names.insert(name);
  EXPECT_EQ(names.size(), 10u);
  Win();
  const auto& previousFigures = data.ProgressPrevious.EnemiesAlive;
  EXPECT_EQ(previousFigures.size(), 10u);
  EXPECT_EQ(currentFigures.size(), 9u);
}

TEST_F(QuestProgress, ThePlayerCanFinishAloneAndFurtherWinsDoNotCount) {
  StartQuest({.bots = 99, .eliminatedPercent = 100});
  for (int level = 0; level < 3; ++level) {
    EXPECT_FALSE(IsComplete(data));
    Win();
  }
  EXPECT_TRUE(IsComplete(data));
  EXPECT_EQ(data.ProgressActual.PlayersAliveCount, 1u);
  EXPECT_TRUE(data.ProgressActual.EnemiesAlive.empty());
  constexpr std::uint32_t LevelsBeforeThirdWin = 2;
  EXPECT_EQ(data.ProgressPrevious.LevelsFinished, LevelsBeforeThirdWin);
  Win();
  EXPECT_EQ(data.ProgressPrevious.LevelsFinished, LevelsBeforeThirdWin) << "a further win doesn't count";
}

TEST_F(QuestProgress, ALossAlsoEliminatesBotsButFinishesNoLevel) {
  StartQuest({.bots = 10, .eliminatedPercent = 50});
  Win();
  EXPECT_EQ(CountRemainingBots(), 5u);
  Lose();
  EXPECT_EQ(CountBotsEliminatedByLastLevel(), 2u);
  EXPECT_EQ(CountRemainingBots(), 3u);
  EXPECT_EQ(data.ProgressActual.PlayersAliveCount, 3u) << "only the bots remain";
  EXPECT_EQ(data.ProgressActual.LevelsFinished, 1u);
  EXPECT_FALSE(data.ProgressDiff.HasProgressToShowOnWidget);
}

TEST_F(QuestProgress, TheNextTryStartsWithAllBots) {
  constexpr std::uint32_t Bots = 10;
  StartQuest({.bots = Bots, .eliminatedPercent = 50});
  Win();
  Lose();
  ResetProgress(data, random);
  EXPECT_EQ(data.GameplayData.AttemptNumber, 2u);
  EXPECT_EQ(data.ProgressActual.PlayersAliveCount, Bots + 1);
  EXPECT_EQ(data.ProgressActual.LevelsFinished, 0u);
  EXPECT_FALSE(data.ProgressDiff.IsLockedForUpdate);
}

TEST(QuestRewards, AreSplitAndRoundedUpAtHalf) {
  struct Case {
    std::uint32_t amount, players, amountPerPlayer;
  };
  for (const auto& [amount, players, amountPerPlayer] :
       {Case{100, 3, 33}, {5, 2, 3}, {1, 3, 1}, {0, 5, 0}, {5, 0, 0}})
    EXPECT_EQ(SplitRewardAmount(amount, players), amountPerPlayer) << amount << " / " << players;
}

TEST(QuestRewards, ContainOnlyWhatTheGameSupports) {
  const auto isSupported = [](events::EventsRewardType type) { return type != Hints; };
  constexpr std::uint32_t Players = 2;
  EXPECT_EQ(CalculateRewardsForPlayer(isSupported, {{Hints, 9}, {Custom, 0}, {Coins, 7}}, Players),
            (Rewards{{Coins, 4}}));
}

constexpr Vec2 CrocodileSize{160, 72};

TEST(QuestScreenLayout, ThePathZigzagsAndLeavesSpaceForIslands) {
  constexpr int CrocodileCount = 8;
  constexpr float PhoneWidth = 375;
  const Path path = CalculatePath({}, CrocodileCount, CrocodileSize, PhoneWidth);
  std::vector<float> columns;
  std::string directions;
  for (const Path::CrocodilePose& crocodile : path.Crocodiles) {
    columns.push_back(crocodile.Position.x);
    directions += crocodile.IsMirrored ? '<' : '>';
  }
  EXPECT_THAT(columns, ElementsAre(0, -72, -72, 0, 72, 72, 0, -72));
  EXPECT_EQ(directions, "<<>>><<<");
  EXPECT_THAT(path.IslandSpots, ElementsAre(Vec2{72, 284}, Vec2{-72, 518}));
  EXPECT_EQ(path.TotalHeight, 752);
}

TEST(QuestScreenLayout, ThePathIsSmallerOnANarrowScreen) {
  constexpr float NarrowWidth = 168;
  const Path path = CalculatePath({}, 2, CrocodileSize, NarrowWidth);
  EXPECT_EQ(path.Coefficient, 0.5f);
  EXPECT_EQ(path.Crocodiles[1].Position, (Vec2{-36, 170}));
}

TEST(QuestScreenLayout, FiguresFillTheLinesFromTheFront) {
  const Vec2 aloneInFront{1, 0}, leftInFront{2, 0}, rightInFront{3, 0};
  const Vec2 aloneBehind{4, 9}, leftBehind{5, 9}, rightBehind{6, 9};
  const LinePattern frontLine{.Variants = {{aloneInFront}, {leftInFront, rightInFront}}};
  const LinePattern backLine{.Variants = {{aloneBehind}, {leftBehind, rightBehind}}};
  const LinePattern lines[]{frontLine, backLine};
  constexpr float ExtraOffsetY = 6;
  const Vec2 aboveBackLine{0, ExtraOffsetY};  // for figures that find no free place on the lines
  struct Case {
    int index, figureCount;
    Vec2 expectedPosition;
  };
  const Case cases[]{{0, 1, aloneInFront},
                     {1, 5, rightInFront},
                     {2, 3, aloneBehind},
                     {3, 4, rightBehind},
                     {4, 5, aloneBehind + aboveBackLine},
                     {7, 8, rightBehind + aboveBackLine}};
  for (const auto& [index, figureCount, expectedPosition] : cases)
    EXPECT_EQ(GetFinalPlayerPosition(lines, ExtraOffsetY, index, figureCount).Position, expectedPosition)
        << index << " of " << figureCount;
}

TEST(QuestScreenLayout, HalfOfTheExtraHeightIsSky) {
  constexpr float MaxSky = 200;
  const auto calculateHeights = [](float sceneHeight, float viewHeight) {
    return CalculateSceneHeights(sceneHeight, viewHeight, MaxSky);
  };
  EXPECT_EQ(calculateHeights(700, 800).Sky, (800 - 700) / 2);
  EXPECT_EQ(calculateHeights(500, 1200).Sky, MaxSky);
  EXPECT_EQ(calculateHeights(900, 800).Content, 900) << "a tall scene is scrolled";
}

TEST(QuestScreenLayout, LongPathsScrollToTheCurrentCrocodile) {
  constexpr float ContentHeight = 1200, ViewHeight = 800;
  EXPECT_EQ(CalculateScrollPosition(100, ContentHeight, ViewHeight), 0);
  EXPECT_EQ(CalculateScrollPosition(500, ContentHeight, ViewHeight), 0.25f);
  EXPECT_EQ(CalculateScrollPosition(1100, ContentHeight, ViewHeight), 1);
}

TEST(QuestAnimations, HaveADurationAndAnEasingCurve) {
  EXPECT_FLOAT_EQ(JumpSettings{}.FullDuration(), 1.1f);
  EXPECT_EQ(CreateCurve({0, 0, 0.58f, 1}), (base::Curve{1.f / 3, 0, 0.58f, 1}));
}

}  // namespace
}  // namespace croco
