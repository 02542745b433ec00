/*
 * Checks the events of the statistics and the tutorial, which static functions send without a
 * level.
 */
#include "game/analytics/statistic_analytics.h"
#include "game/analytics/tutorial_analytics.h"
#include "tests/support/platform_test.h"

namespace game {
namespace {

using testing::ElementsAre;
using MenuEventsTest = test::PlatformTest;

TEST_F(MenuEventsTest, ContainTheDifficultyOfTheStatistics) {
  // For daily challenges "dc" is sent, and the difficulty Hard is dropped.
  StatisticAnalytics::SendStatisticsChangeDifficulty(
      base::GameType::DailyChallenge, base::LevelDifficulty::Hard, base::StatisticsPeriod::AllTime);
  // The exception comes before anything is sent, so the list below holds one event only.
  EXPECT_THROW(StatisticAnalytics::SendStatisticsResetRequested(base::GameType::LiveOps, {}),
               std::invalid_argument);
  EXPECT_THAT(test::TakeEvents(), ElementsAre(R"(stats_dif_change {"difficulty":"dc","time":"all time"})"));
}

TEST_F(MenuEventsTest, ContainTheStepAndTheTimeOfATutorial) {
  // The 2.5 seconds are cut to 2.
  TutorialAnalytics::SendTutorialSkip(base::GameMode::MathPuzzle, 2.5f, TutorialSource::HowToPlay, 3);
  EXPECT_THAT(
      test::TakeEvents(),
      ElementsAre(R"(g_tutorial_skip {"type":"math_puzzle","time_1s":2,"from":"howtoplay","step":3})"));
}

}  // namespace
}  // namespace game
