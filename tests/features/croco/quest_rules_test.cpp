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
Bytes SchemaOf() {
  const Bytes bytes = serialization::Serialize(T{}).value();
  Bytes head{bytes.begin() + 18, bytes.begin() + 19 + bytes.at(9)};
  head[0] = bytes.at(1);
  return head;
}

TEST(QuestRecords, BalanceKeepsItsStoredFormat) {
  const CrocoQuestEventBalanceData balance{{{7, 99, 15, 30, 900, true}}, {{Coins, 258}}};
  EXPECT_EQ(serialization::Serialize(balance),
            (Bytes{1, 3, 0, 1,   0, 19,  0, 0, 0, 27, 0,   46, 0,   0,  0,   28, 0,   0,   0,               //
                   5, 2, 1, 7,   2, 209, 8, 7, 6, 1,  205, 2,  205, 3,  205, 4,  205, 5,   205, 6, 200,     //
                   8, 2, 1, 201, 2, 205,                                                                    //
                   5, 7, 0, 0,   0, 99,  0, 0, 0, 15, 0,   0,  0,   30, 0,   0,  0,   132, 3,   0, 0,   1,  //
                   1, 0, 2, 2,   1, 0,   0}));
  EXPECT_EQ(SchemaOf<CrocoQuestEventSequenceData>(), (Bytes{5, 13, 1, 1, 209, 14, 14, 2, 1, 208, 2, 205}));
}

TEST(QuestRecords, SavedRecordsKeepTheirSchema) {
  EXPECT_EQ(
      SchemaOf<CrocoQuestEventData>(),
      (Bytes{4,   6,  6,   1,   205, 2,   9,   3,   10,  4,   210, 8,   5,   12,  6,   9,                   //
             9,   3,  1,   205, 2,   211, 205, 208, 3,   205,                                               //
             10,  8,  1,   205, 2,   210, 205, 3,   205, 4,   200, 5,   200, 6,   200, 7,   200, 8,   200,  //
             8,   2,  1,   201, 2,   205,                                                                   //
             12,  10, 1,   205, 2,   205, 3,   205, 4,   205, 5,   205, 6,   200, 7,   205, 8,   205, 9,
             200, 10, 209, 14,  //
             14,  2,  1,   208, 2,   205}));
  const auto withEntries = [](Bytes head) {
    head.insert(head.end(),
                {3,  10, 1, 205, 2, 205, 3,   205, 4, 201, 5, 207, 6, 201, 7, 205, 8, 208, 9, 201, 10, 11,  //
                 11, 2,  1, 209, 4, 2,   210, 4,   4, 5,   1, 205, 2, 205, 3, 205, 4, 205, 5, 208});
    return head;
  };
  EXPECT_EQ(SchemaOf<events::ContestCommonData<CrocoQuestEventMetaData>>(),
            withEntries({1, 1, 4, 1, 208, 2, 210, 3, 3, 210, 3, 4, 207}));
  EXPECT_EQ(SchemaOf<events::ContestFinishData<CrocoQuestEventMetaData>>(),
            withEntries({2, 2, 1, 1, 210, 3}));
}

TEST(QuestBalance, ReportsAllErrors) {
  const CrocoQuestEventBalanceMeta sound{3, 1, 0, 100};
  const std::pair<CrocoQuestEventBalanceData, const char*> cases[]{
      {{}, "meta-is-null"},
      {{sound, {}}, ""},
      {{{{0, 1, 0, 0, 0, true}}, {}}, ""},
      {{{{0, 0}}, {{Coins, 0}}},
       "meta-levels-count-is-zero-not-sequence,meta-levels-count-is-less-than-min-not-sequence,"
       "meta-bots-count-is-zero"},
      {{{{4'000'000'000, 1}}, {}}, "meta-levels-count-is-more-than-max-not-sequence"},
      {{{{3, 1, 120, 110}}, {}},
       "meta-bots-elimination-from-more-than-to,meta-bots-elimination-is-more-than-100"},
      {{sound, {{Coins, 0}, {Hints, 0}, {Coins, 1}}},
       "reward-0-amount-is-zero,reward-1-amount-is-zero,rewards-have-duplicate-type"}};
  for (const auto& [balance, faults] : cases) EXPECT_EQ(FindErrors(balance), faults);
  for (const auto& [levels, faults] : {std::pair{0u, "sequence-levels-are-null"},
                                       {2u, "sequence-length-is-less-than-min"},
                                       {3u, ""},
                                       {1001u, "sequence-length-is-more-than-max"}})
    EXPECT_EQ(FindErrors(CrocoQuestEventSequenceData{std::vector<CrocoQuestEventSequenceLevel>(levels)}),
              faults);
}

class Crossing : public testing::Test {
 protected:
  void Begin(std::uint32_t bots, std::uint32_t percent) {
    FillInitialProgress(data, {{{3, bots, percent, percent}}, {}}, {}, random);
  }
  void Play(void (*level)(CrocoQuestEventData&, base::Random&)) {
    level(data, random);
    if (data.ProgressDiff.HasProgressToApply) ApplyCurrentProgress(data);
  }

  base::Random random{1};
  CrocoQuestEventData data;
};

TEST_F(Crossing, AWinEliminatesTheConfiguredPercentageOfBots) {
  Begin(99, 15);
  std::set<std::string> letters;
  for (const auto& [figure, name] : data.ProgressActual.EnemiesAlive) letters.insert(name);
  EXPECT_EQ(letters.size(), 10u);
  Play(FinishLevel);
  EXPECT_EQ(data.ProgressActual.PlayersAliveCount, 85u);
  EXPECT_EQ(data.ProgressActual.EnemiesAlive.size(), 9u);
  EXPECT_EQ(data.ProgressPrevious.EnemiesAlive.size(), 10u);
  EXPECT_EQ(GetEnemiesAliveCount(data), 84u);
  EXPECT_EQ(CalculateEnemiesEliminationCount(0.5f, 5), 2u) << "ties go to the even number";
  EXPECT_EQ(CalculateEnemiesEliminationCount(0.5f, 7), 4u);
  EXPECT_EQ(CalculateEnemiesMarksCount(1, 99), 1u);
  EXPECT_EQ(GenerateNames(30, random).size(), 26u);
}

TEST_F(Crossing, ThePlayerCanFinishAloneAndFurtherWinsDoNotCount) {
  Begin(99, 100);
  for (int level = 0; level < 3; ++level) {
    EXPECT_FALSE(IsComplete(data));
    Play(FinishLevel);
  }
  EXPECT_TRUE(IsComplete(data));
  EXPECT_EQ(data.ProgressActual.PlayersAliveCount, 1u);
  EXPECT_TRUE(data.ProgressActual.EnemiesAlive.empty());
  Play(FinishLevel);
  EXPECT_EQ(data.ProgressPrevious.LevelsFinished, 2u);
}

TEST_F(Crossing, ALossCountsNoLevelAndTheNextTryRestoresAllBots) {
  Begin(10, 50);
  Play(FinishLevel);
  Play(LoseLevel);
  EXPECT_EQ(data.ProgressActual.LevelsFinished, 1u);
  EXPECT_EQ(data.ProgressActual.PlayersAliveCount, 3u);
  EXPECT_EQ(GetEnemiesAliveCount(data), 3u);
  EXPECT_EQ(GetRealFailedEnemiesCount(data), 2u);
  EXPECT_FALSE(data.ProgressDiff.HasProgressToShowOnWidget);
  ResetProgress(data, random);
  EXPECT_EQ(data.GameplayData.AttemptNumber, 2u);
  EXPECT_EQ(data.ProgressActual.PlayersAliveCount, 11u);
  EXPECT_EQ(data.ProgressActual.LevelsFinished, 0u);
  EXPECT_FALSE(data.ProgressDiff.IsLockedForUpdate);
}

TEST(QuestRewards, AreSplitAndRoundedUpAtHalf) {
  for (const auto& [amount, players, share] :
       {std::array{100u, 3u, 33u}, {5u, 2u, 3u}, {1u, 3u, 1u}, {0u, 5u, 0u}, {5u, 0u, 0u}})
    EXPECT_EQ(SplitRewardAmount(amount, players), share) << amount << " / " << players;
  EXPECT_EQ(CalculateRewardsForPlayer([](auto type) { return type != Hints; },
                                      {{Hints, 9}, {Custom, 0}, {Coins, 7}}, 2),
            (Rewards{{Coins, 4}}));
}

TEST(Lagoon, ThePathZigzagsAndLeavesRoomForIslands) {
  const Path path = CalculatePath({}, 8, {160, 72}, 375);
  std::vector<float> columns;
  std::string facing;
  for (const Path::CrocodilePose& each : path.Crocodiles) {
    columns.push_back(each.Position.x);
    facing += each.IsMirrored ? '<' : '>';
  }
  EXPECT_THAT(columns, ElementsAre(0, -72, -72, 0, 72, 72, 0, -72));
  EXPECT_EQ(facing, "<<>>><<<");
  EXPECT_THAT(path.IslandSpots, ElementsAre(Vec2{72, 284}, Vec2{-72, 518}));
  EXPECT_EQ(path.TotalHeight, 752);

  const Path narrow = CalculatePath({}, 2, {160, 72}, 168);
  EXPECT_EQ(narrow.Coefficient, 0.5f);
  EXPECT_EQ(narrow.Crocodiles[1].Position, (Vec2{-36, 170}));
}

TEST(Lagoon, FiguresFillTheLinesFromTheFront) {
  const LinePattern lines[]{{{{{1, 0}}, {{2, 0}, {3, 0}}}}, {{{{4, 9}}, {{5, 9}, {6, 9}}}}};
  for (const auto& [index, amount, place] : {std::tuple{0, 1, Vec2{1, 0}},
                                             {1, 5, {3, 0}},
                                             {2, 3, {4, 9}},
                                             {3, 4, {6, 9}},
                                             {4, 5, {4, 15}},
                                             {7, 8, {6, 15}}})
    EXPECT_EQ(GetFinalPlayerPosition(lines, 6, index, amount).Position, place) << index << " of " << amount;
}

TEST(Lagoon, ShortPathsShowMoreSkyAndLongPathsScroll) {
  EXPECT_EQ(CalculateSceneHeights(700, 800, 200).Sky, 50);
  EXPECT_EQ(CalculateSceneHeights(500, 1200, 200).Sky, 200);
  EXPECT_EQ(CalculateSceneHeights(900, 800, 200).Content, 900);
  for (const auto& [height, position] : {std::pair{100.f, 0.f}, {500.f, 0.25f}, {1100.f, 1.f}})
    EXPECT_EQ(CalculateScrollPosition(height, 1200, 800), position);
  EXPECT_FLOAT_EQ(JumpSettings{}.FullDuration(), 1.1f);
  EXPECT_EQ(CreateCurve({0, 0, 0.58f, 1}), (base::Curve{1.f / 3, 0, 0.58f, 1}));
}

}  // namespace
}  // namespace croco
