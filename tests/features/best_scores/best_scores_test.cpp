// Tests the periods, the next targets and the saved file of the best scores, in a time zone eight hours
// behind UTC.
#include <gmock/gmock.h>

#include "base/runtime.h"
#include "features/best_scores/rules/best_scores_controller.h"
#include "tests/core/temporary_folder.h"
#include "tests/serialization/container_help.h"
#include "tests/support/test_config.h"

namespace best_scores {
namespace {

using base::DateTime;
using enum BestScoreType;
using enum base::LevelDifficulty;
using Four = std::array<int, 4>;

class BestScores : public testing::Test {
 protected:
  BestScores() { Start(1); }
  void Start(int type) { _scores.emplace(test::TestConfig("best_scores_type", type), _file); }
  // Sets the clock to 23:00 local time on `day`. In UTC, the next day has already begun.
  void GoTo(DateTime day) {
    static_cast<base::SimulatedClock&>(*_runtime.clock).SetUtc(day.AddSeconds(31 * 3600));
  }
  void Begin(base::LevelDifficulty difficulty = Easy) {
    _scores->OnNewGameStarted();
    _scores->OnPreLevelStarted({.Difficulty = difficulty});
  }
  void Win(DateTime day, int score, base::LevelDifficulty difficulty = Easy) {
    GoTo(day);
    Begin(difficulty);
    _scores->OnLevelResolved({.Score = score, .Difficulty = difficulty});
  }
  Four Bests(base::LevelDifficulty difficulty = Easy) {
    Four bests;
    std::ranges::transform(BestScoreTypes, bests.begin(),
                           [&](auto type) { return _scores->GetScoreToday(difficulty, type); });
    return bests;
  }

  base::Runtime _runtime{
      std::make_unique<base::SimulatedClock>(DateTime(2026, 3, 1), base::TimeSpan::FromHours(-8))};
  core::TemporaryFolder _folder;
  base::Path _file = _folder.path / "best_scores.dat";
  std::optional<BestScoresController> _scores;
};

TEST_F(BestScores, EachPeriodBeginsAnewAndAMonthWithItsWeek) {
  const std::tuple<DateTime, int, Four> games[] = {
      {{2026, 3, 29}, 900, {900, 900, 900, 900}},  // a Sunday
      {{2026, 3, 30}, 500, {500, 500, 900, 900}},  {{2026, 3, 30}, 400, {500, 500, 900, 900}},
      {{2026, 4, 1}, 300, {300, 500, 500, 900}},    // the Wednesday of the same week
      {{2026, 6, 1}, 200, {200, 200, 200, 900}},    // a Monday
      {{2026, 12, 31}, 700, {700, 700, 700, 900}},  // a Thursday
      {{2027, 1, 1}, 100, {100, 100, 100, 900}},   {{2028, 1, 1}, 50, {50, 50, 50, 900}},
  };
  for (const auto& [day, score, bests] : games) {
    Win(day, score);
    Start(1);
    EXPECT_EQ(Bests(Hard), bests) << score;
  }
}

TEST_F(BestScores, StayOnAFlightWestEvenOverMidnight) {
  const DateTime evening(2026, 6, 1, 22);  // UTC, a Monday and the first day of a month
  const auto goTo = [&](double hours, DateTime utc) {
    _runtime.clock = std::make_unique<base::SimulatedClock>(utc, base::TimeSpan::FromHours(hours));
  };
  goTo(1, evening.AddDays(-1).AddSeconds(3600));  // midnight in local time
  Begin();
  _scores->OnLevelResolved({.Score = 700, .Difficulty = Easy});
  for (const double hours : {1.0, 0.0, -8.0}) {
    goTo(hours, evening);
    EXPECT_EQ(Bests(), (Four{700, 700, 700, 700})) << hours;
  }
  goTo(-8, evening.AddDays(-1).AddSeconds(7200));  // still Sunday in local time
  EXPECT_EQ(Bests(), (Four{700, 700, 700, 700}));
}

TEST_F(BestScores, ReadingANewMonthWritesIt) {
  Win({2026, 3, 31}, 500);
  const auto before = base::ReadFile(_file);
  GoTo({2026, 4, 1});
  EXPECT_EQ(Bests(), (Four{0, 500, 500, 500}));
  EXPECT_NE(base::ReadFile(_file), before);
  GoTo({2026, 4, 20});
  EXPECT_EQ(Bests(), (Four{0, 0, 500, 500}));
}

TEST_F(BestScores, TheTargetIsTheLowestBestAheadAndARecordTheLongestBeaten) {
  Win({2026, 2, 1}, 1200);
  EXPECT_EQ(_scores->IsHighScore(0), AllTime);  // any score is a record in the first level
  Win({2026, 3, 9}, 800);
  Win({2026, 3, 10}, 500);
  Begin();
  const auto target = [&](int score) {
    return _scores->GetScoreTarget({Easy, _scores->LevelStartedDateTime()}, score);
  };
  EXPECT_EQ(target(500), (ScoreTarget{500, Daily}));
  EXPECT_EQ(target(510), (ScoreTarget{800, Monthly}));
  EXPECT_EQ(target(1300), std::nullopt);

  // The level ends after midnight, but its score is compared with the best scores of the day on which it
  // started.
  GoTo({2026, 3, 11});
  _scores->OnLevelResolved({.Score = 450, .Difficulty = Easy});
  EXPECT_EQ(Bests(), (Four{450, 800, 800, 1200}));
  for (const auto& [score, record] : std::initializer_list<std::pair<int, std::optional<BestScoreType>>>{
           {500, {}}, {800, Daily}, {900, Monthly}, {1201, AllTime}})
    EXPECT_EQ(_scores->IsHighScore(score), record) << score;
}

TEST_F(BestScores, AResetTakesTheOneRecordOrThatOfItsDifficulty) {
  for (const auto& [type, left] : {std::pair{1, 0}, {2, 300}}) {
    Start(type);
    Win({2026, 3, 10}, 300, Easy);
    Win({2026, 3, 10}, 700, Hard);
    _scores->ResetScore(Hard);
    Start(type);
    EXPECT_EQ(Bests(Hard), Four{});
    EXPECT_EQ(Bests(Easy), (Four{left, left, left, left}));
    EXPECT_TRUE(_scores->FirstGamePlayed());
  }
}

TEST_F(BestScores, NothingCountsBeforeALevelWasOpened) {
  _scores->OnLevelResolved({.Score = 5, .Difficulty = Easy});
  EXPECT_FALSE(_scores->Available() || _scores->FirstGamePlayed() || base::FileExists(_file));
}

TEST_F(BestScores, TheFileHasTheseBytes) {
  Start(2);
  EXPECT_EQ(Bests(Evil), Four{});  // reading doesn't add an entry for this difficulty
  Win({2026, 3, 10}, 0x1234, Hard);
  const base::Bytes file = base::ReadFile(_file).value();
  // Each period stores the score and the start of the day in local time, which is 08:00 UTC.
  const std::string period = "34 12 00 00 80 CF AF 69 00 00 00 00 ";
  base::Bytes content = serialization::Hex("01 01 00 02 " + period + period + period + "34 12 00 00");
  content.resize(content.size() + 40);
  content.insert(content.end(), {1, 1});
  ASSERT_EQ(file.size(), 47u + 1 + 44 + 41);
  EXPECT_EQ(base::Bytes(file.begin(), file.begin() + 11),
            serialization::Hex("01 1E 00 01 00 13 00 00 00 1C 00"));
  EXPECT_EQ(base::Bytes(file.begin() + 47, file.end()), content);
}

}  // namespace
}  // namespace best_scores
