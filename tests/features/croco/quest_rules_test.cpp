#include <gmock/gmock.h>

#include <set>

#include "features/croco/rules/balance_checks.h"
#include "features/croco/rules/crossing.h"
#include "features/croco/rules/lagoon.h"
#include "features/croco/screens/scene/animation.h"
#include "features/croco/screens/scene/scene_settings.h"
#include "serialization/serializer.h"

namespace croco {
namespace {

using base::Bytes;
using base::Vec2;
using enum events::EventsRewardType;
using testing::ElementsAre;

// Returns the payload type of a stored record, followed by the descriptions of its classes.
template <class T>
Bytes GetSchema() {
  constexpr int PayloadTypePosition = 1, SchemaLengthPosition = 9, HeaderLength = 19;
  const Bytes bytes = serialization::Serialize(T{}).value();
  Bytes typeAndSchema{bytes.at(PayloadTypePosition)};
  const auto schema = std::span(bytes).subspan(HeaderLength, bytes.at(SchemaLengthPosition));
  typeAndSchema.insert(typeAndSchema.end(), schema.begin(), schema.end());
  return typeAndSchema;
}

TEST(QuestRecords, BalanceKeepsItsStoredFormat) {
  const CrocoQuestEventBalanceMeta meta{.LevelsCount = 7,
                                        .BotsCount = 99,
                                        .BotsEliminationPercentFrom = 15,
                                        .BotsEliminationPercentTo = 30,
                                        .NextTryDelay = 900,
                                        .UseSequence = true};
  const CrocoQuestEventBalanceData balance{.Meta = meta, .Rewards = {{Coins, 258}}};
  EXPECT_EQ(serialization::Serialize(balance),
            (Bytes{1, 3, 0, 1,   0, 19,  0, 0, 0, 27, 0,   46, 0,   0,  0,   28, 0,   0,   0,               //
                   5, 2, 1, 7,   2, 209, 8, 7, 6, 1,  205, 2,  205, 3,  205, 4,  205, 5,   205, 6, 200,     //
                   8, 2, 1, 201, 2, 205,                                                                    //
                   5, 7, 0, 0,   0, 99,  0, 0, 0, 15, 0,   0,  0,   30, 0,   0,  0,   132, 3,   0, 0,   1,  //
                   1, 0, 2, 2,   1, 0,   0}));
  EXPECT_EQ(GetSchema<CrocoQuestEventSequenceData>(), (Bytes{5, 13, 1, 1, 209, 14, 14, 2, 1, 208, 2, 205}));
}

TEST(QuestRecords, SavedRecordsKeepTheirSchema) {
  EXPECT_EQ(
      GetSchema<CrocoQuestEventData>(),
      (Bytes{4,   6,  6,   1,   205, 2,   9,   3,   10,  4,   210, 8,   5,   12,  6,   9,                   //
             9,   3,  1,   205, 2,   211, 205, 208, 3,   205,                                               //
             10,  8,  1,   205, 2,   210, 205, 3,   205, 4,   200, 5,   200, 6,   200, 7,   200, 8,   200,  //
             8,   2,  1,   201, 2,   205,                                                                   //
             12,  10, 1,   205, 2,   205, 3,   205, 4,   205, 5,   205, 6,   200, 7,   205, 8,   205, 9,
             200, 10, 209, 14,  //
             14,  2,  1,   208, 2,   205}));
  const auto addSchemaOfRounds = [](Bytes schema) {
    schema.insert(
        schema.end(),
        {3,  10, 1, 205, 2, 205, 3,   205, 4, 201, 5, 207, 6, 201, 7, 205, 8, 208, 9, 201, 10, 11,  //
         11, 2,  1, 209, 4, 2,   210, 4,   4, 5,   1, 205, 2, 205, 3, 205, 4, 205, 5, 208});
    return schema;
  };
  EXPECT_EQ(GetSchema<events::ContestCommonData<CrocoQuestEventMetaData>>(),
            addSchemaOfRounds({1, 1, 4, 1, 208, 2, 210, 3, 3, 210, 3, 4, 207}));
  EXPECT_EQ(GetSchema<events::ContestFinishData<CrocoQuestEventMetaData>>(),
            addSchemaOfRounds({2, 2, 1, 1, 210, 3}));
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

class QuestProgress : public testing::Test {
 protected:
  void StartQuest(std::uint32_t bots, std::uint32_t eliminatedPercent) {
    const CrocoQuestEventBalanceMeta meta{.LevelsCount = 3,
                                          .BotsCount = bots,
                                          .BotsEliminationPercentFrom = eliminatedPercent,
                                          .BotsEliminationPercentTo = eliminatedPercent};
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

  base::Random random{1};
  CrocoQuestEventData data;
};

TEST_F(QuestProgress, AWinEliminatesTheConfiguredPercentageOfBots) {
  StartQuest(99, 15);
  Win();
  constexpr std::uint32_t RemainingBots = 84;  // 85 % of 99
  EXPECT_EQ(GetEnemiesAliveCount(data), RemainingBots);
  EXPECT_EQ(data.ProgressActual.PlayersAliveCount, RemainingBots + 1);
  EXPECT_EQ(CalculateEnemiesEliminationCount(0.5f, 5), 2u) << "2.5 is rounded to the even number";
  EXPECT_EQ(CalculateEnemiesEliminationCount(0.5f, 7), 4u) << "3.5 is rounded to the even number";
}

TEST_F(QuestProgress, TenFiguresWithDifferentNamesRepresentAllBots) {
  StartQuest(99, 15);
  std::set<std::string> names;
  for (const auto& [figure, name] : data.ProgressActual.EnemiesAlive) names.insert(name);
  EXPECT_EQ(names.size(), 10u);
  Win();
  EXPECT_EQ(data.ProgressPrevious.EnemiesAlive.size(), 10u);
  EXPECT_EQ(data.ProgressActual.EnemiesAlive.size(), 9u);
  EXPECT_EQ(CalculateEnemiesMarksCount(1, 99), 1u) << "the last bot still has a figure";
  EXPECT_EQ(GenerateNames(30, random).size(), 26u) << "one for each letter";
}

TEST_F(QuestProgress, ThePlayerCanFinishAloneAndFurtherWinsDoNotCount) {
  StartQuest(99, 100);
  for (int level = 0; level < 3; ++level) {
    EXPECT_FALSE(IsComplete(data));
    Win();
  }
  EXPECT_TRUE(IsComplete(data));
  EXPECT_EQ(data.ProgressActual.PlayersAliveCount, 1u);
  EXPECT_TRUE(data.ProgressActual.EnemiesAlive.empty());
  Win();
  EXPECT_EQ(data.ProgressPrevious.LevelsFinished, 2u);
}

TEST_F(QuestProgress, ALossAlsoEliminatesBotsButFinishesNoLevel) {
  StartQuest(10, 50);
  Win();
  Lose();
  EXPECT_EQ(data.ProgressActual.LevelsFinished, 1u);
  EXPECT_EQ(data.ProgressActual.PlayersAliveCount, 3u);
  EXPECT_EQ(GetEnemiesAliveCount(data), 3u);
  EXPECT_EQ(GetRealFailedEnemiesCount(data), 2u);
  EXPECT_FALSE(data.ProgressDiff.HasProgressToShowOnWidget);
}

TEST_F(QuestProgress, TheNextTryStartsWithAllBots) {
  constexpr std::uint32_t Bots = 10;
  StartQuest(Bots, 50);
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
  const LinePattern frontLine{.Variants = {{{1, 0}}, {{2, 0}, {3, 0}}}};
  const LinePattern backLine{.Variants = {{{4, 9}}, {{5, 9}, {6, 9}}}};
  const LinePattern lines[]{frontLine, backLine};
  constexpr float ExtraOffsetY = 6;
  struct Case {
    int index, figureCount;
    Vec2 expectedPosition;
  };
  const Case cases[]{{0, 1, {1, 0}}, {1, 5, {3, 0}},  {2, 3, {4, 9}},
                     {3, 4, {6, 9}}, {4, 5, {4, 15}}, {7, 8, {6, 15}}};
  for (const auto& [index, figureCount, expectedPosition] : cases)
    EXPECT_EQ(GetFinalPlayerPosition(lines, ExtraOffsetY, index, figureCount).Position, expectedPosition)
        << index << " of " << figureCount;
}

TEST(QuestScreenLayout, ShortPathsShowMoreSky) {
  constexpr float MaxSky = 200;
  const auto calculateHeights = [](float sceneHeight, float viewHeight) {
    return CalculateSceneHeights(sceneHeight, viewHeight, MaxSky);
  };
  EXPECT_EQ(calculateHeights(700, 800).Sky, 50);
  EXPECT_EQ(calculateHeights(500, 1200).Sky, MaxSky);
  EXPECT_EQ(calculateHeights(900, 800).Content, 900);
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
