/*
 * Plays or describes levels and compares the analytics events with their exact text, including the
 * order of the fields. Most events are sent by static functions, while LevelReports adds the data
 * that features offer through the functions in FeatureAnalytics. Taking the events also empties
 * the list, so each check sees only what was sent since the one before. A renamed, moved or newly
 * added field therefore fails here.
 */
#include "core/saves/data_provider.h"
#include "core/saves/preferences.h"
#include "game/analytics/feature_analytics.h"
#include "game/analytics/level_reports.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/analytics/tools_analytics.h"
#include "tests/game/core/game_fixture.h"
#include "tests/support/platform_test.h"

namespace game::tests {
namespace {

using testing::ElementsAre;
using Item = SettingsItemType;

constexpr base::GameType Daily = base::GameType::DailyChallenge;

// Makes the level a daily challenge, which is why its events say "dc_hard" and not "hard".
struct DailyLevelInfo final : ILevelMetaInfo {
  base::GameType GameType() const override { return Daily; }
};

class LevelEventsTest : public test::PlatformTest {
 protected:
  // Starts a level that reports to `_reports` instead of the fixture's fake.
  void Start(LevelConfig config) {
    // Has to come first, because the level built below needs the board. That level then takes the
    // place in _game.
    _game.CreateControllers();
    FakeServices& fakes = _game.fakeServices;
    _game.level = std::make_unique<LevelController>(
        *_game.board, LevelServices{_game.signals, _game.settings, _game.rules, fakes, fakes, fakes, &fakes,
                                    _reports, _game.events, _game.points});
    _game.level->Initialize(std::move(config), std::make_shared<DailyLevelInfo>());
    _game.level->StartTimer();
    // Drops the events sent while the level starts, so that tests only see their own.
    test::TakeEvents();
  }

  Game _game{Item::AutoCheckMistakes};
  // Bind takes ownership and the reference stays usable. Functions that a test sets here later are
  // still used by _reports, which is why _reports is declared after it.
  FeatureAnalytics& _features = Bind(std::make_unique<FeatureAnalytics>());
  LevelReports _reports{_game.rules, _features};
  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
};

TEST_F(LevelEventsTest, AreSentDuringAWholeLevel) {
  LevelConfig level = CreateSampleLevel(GameMode::Classic, GivenCells{0, 1, 2});
  level.Difficulty = base::LevelDifficulty::Hard;
  Start(level);
  BoardModel& board = _game.Model();
  constexpr bool HasMistakesLimit = false, ChecksMistakes = true;
  SudokuAnalytics::SendStartAnyGame(board, Daily, "dc_calendar", HasMistakesLimit, ChecksMistakes);
  // Nothing has been quit yet, so this event has the time "null". The second one below says "90",
  // the seconds passed since SendQuitGame, which both calls share through _store.
  SudokuAnalytics::SendContinueGame(board, "start", Daily, _store);
  _game.EnterDigit(3, 9);  // a mistake
  HintsAnalytics::SendHintRequest(board, Daily);
  // The hint events don't raise the hint counter: the finish event still has "hints":0.
  HintsAnalytics::SendHintUse(board, Daily, "hidden_pairs");
  // The play time ends up as 12.5 + 90 = 102.5 seconds, which the finish event cuts to 102. The
  // second that passes after solving isn't part of it.
  _game.PassTime(12.5);
  // Undoing doesn't take the mistake back, so the later events still count 1.
  board.Undo();
  // The counter is raised here by the test itself, and the finish event reports it as "undos":1.
  board.Data().Analytics.Add(&LevelAnalyticsData::Undos);
  ToolbarAnalytics::SendToolbarUndo(board, Daily);
  SudokuAnalytics::SendQuitGame(board, Daily, _store);
  _game.PassTime(90);
  SudokuAnalytics::SendContinueGame(board, "start", Daily, _store);
  int points = 0;
  // The score isn't fixed in the test. It is taken from the signal of the win and inserted into
  // the expected text, so the subscription has to exist before the board is solved.
  const auto subscription = _game.signals.LevelResolved.Subscribe(
      [&](const base::LevelSignalData& wonLevel) { points = wonLevel.Score; });
  Solve(board);
  _game.PassTime(1);
  EXPECT_THAT(
      test::TakeEvents(),
      ElementsAre(
          R"(g_start_anyGame {"levelId":7,"difficulty":"dc_hard","from":"dc_calendar","mistake_status":false,)"
          R"("check_status":true,"start_numbers":3})",
          R"(g_game_continue {"placement":"start","levelId":7,"difficulty":"dc_hard","time_1s":"null","count_mistakes":0})",
          R"(g_hint_needed {"hint_count":1,"levelId":7,"difficulty":"dc_hard"})",
          R"(g_hint_use {"levelId":7,"difficulty":"dc_hard","type":"hidden_pairs","turn":2,"time_1s":0})",
          R"(g_toolbar_undo {"levelId":7,"difficulty":"dc_hard","g_count":1})",
          R"(g_game_quit {"levelId":7,"difficulty":"dc_hard","count_mistakes":1})",
          R"(g_game_continue {"placement":"start","levelId":7,"difficulty":"dc_hard","time_1s":"90","count_mistakes":1})",
          R"(g_finish_anyGame {"levelId":7,"difficulty":"dc_hard","time_1s":102,"undos":1,"erases":0,"hints":0,)"
          R"("notesFilled":0,"points":)" +
              std::to_string(points) +
              R"(,"trends":"","trends_param":0,"count_mistakes":1,"pregame_wr":"no",)"
              R"("smart_hints":0,"mistake_status":false,"check_status":true,"streak":0,"autocomplete_error_corr":0,)"
              R"("autocomplete_digits":0,"start_numbers":3})"));
}

TEST_F(LevelEventsTest, ProgressIsOnlyReportedIfTheRanksFeatureProvidesIt) {
  SudokuAnalytics::SendUserProgressCondition();
  // No function is set for the experience, so there is nothing to report and the event is left out
  // entirely.
  EXPECT_THAT(test::TakeEvents(), testing::IsEmpty());
  _features.Experience = [] { return FeatureAnalytics::Rank{.Experience = 150, .Number = 4}; };
  SudokuAnalytics::SendUserProgressCondition();
  EXPECT_THAT(test::TakeEvents(), ElementsAre(R"(exp_condition {"u_exp":150,"rnk":4})"));
}

TEST_F(LevelEventsTest, FinishEventContainsTheTrendOfTheWinScreen) {
  const CurrentTrend trend{.AnalyticsId = "win_streak", .TrendParameter = 2.5f, .Description = {}};
  // The parameter keeps its fraction of 2.5, unlike the times, which are cut to whole seconds.
  _reports.SendFinishAnyGame(*Board(CreateSampleLevel(GameMode::Classic)), {.Trend = trend});
  EXPECT_THAT(test::TakeEvents(),
              ElementsAre(testing::HasSubstr(R"("trends":"win_streak","trends_param":2.5,)")));
}

TEST_F(LevelEventsTest, FinishEventContainsTheDataOfFeatures) {
  _features.Experience = [] { return FeatureAnalytics::Rank{.Experience = 150, .Number = 4}; };
  _features.BestScores = [](base::LevelDifficulty) {
    return FeatureAnalytics::Scores{.Day = 1, .Week = 2, .Month = 3, .Total = 4};
  };
  _features.DiffProgress = [] {
    return FeatureAnalytics::DifficultyProgress{.EarnedStars = 3,
                                                .CollectedStars = 30,
                                                .CollectedWins = 5,
                                                .ProgressLevel = 2,
                                                .LevelsSolvedInARow = 1};
  };
  _features.SudokuOfTheDay = [] { return FeatureAnalytics::Place{.Global = 12, .Local = 3}; };
  // These two rules change which fields exist: the first one removes the autocomplete fields, the
  // second one adds "fast_mode".
  _game.rules.autocomplete = false;
  _game.rules.fastMode = true;
  _reports.SendFinishAnyGame(*Board(CreateSampleLevel(GameMode::Classic)),
                             {.GameType = base::GameType::SudokuOfTheDay});
  const std::string mistakesCheck = R"("check_status":false,)";
  // Autocomplete is off. Otherwise, its fields would be here.
  const std::string difficultyProgress =
      R"("stars":3,"stars_sum":30,"ab_diffprogress_new_games":5,"level_progress":2,"streak_series":1,)";
  const std::string cellsFilledInFastMode = R"("fast_mode":0,)";
  // Both places share one text, with the global one first.
  const std::string placeInPuzzleOfTheDay = R"("sd_place":"12,3",)";
  const std::string experience = R"("u_exp":150,"rnk":4,)";
  const std::string bestScores = R"("bs_day":1,"bs_week":2,"bs_month":3,"bs_total":4,)";
  const std::string givenDigits = R"("start_numbers":0})";
  // Only the end of the event is compared, from the check of mistakes onwards. The pieces are
  // joined in the order in which they have to be sent.
  EXPECT_THAT(test::TakeEvents(),
              ElementsAre(testing::EndsWith(mistakesCheck + difficultyProgress + cellsFilledInFastMode +
                                            placeInPuzzleOfTheDay + experience + bestScores + givenDigits)));
}

TEST_F(LevelEventsTest, LevelIsNamedByItsIdDifficultyModeAndType) {
  LevelConfig level = CreateSampleLevel(GameMode::Killer);
  level.Difficulty = base::LevelDifficulty::Hard;
  TakeCalls("");  // forgets the calls at startup
  SudokuAnalytics::SetGameId(level, base::GameType::Default);
  // The property spells the difficulty "Hard", while events use "hard".
  EXPECT_THAT(TakeCalls(""), ElementsAre("Analytics.AnalyticsSetProperty(game_id, 7_Hard_Killer_Default)"));
}

TEST_F(LevelEventsTest, AutocompleteIsReportedWithItsLengthAndTheTime) {
  LevelConfig level = CreateSampleLevel(GameMode::Killer);
  level.Difficulty = base::LevelDifficulty::Hard;
  constexpr int FilledCells = 4, PlaySeconds = 2;
  // No game type is passed, so the difficulty is sent without the prefix for daily challenges.
  _reports.SendAutocomplete(level, AutocompleteType::Final, FilledCells, PlaySeconds);
  EXPECT_THAT(
      test::TakeEvents(),
      ElementsAre(
          R"(g_autocomplete {"levelId":7,"difficulty":"hard","type":"final","count":4,"time_1s":2})"));
}

TEST_F(LevelEventsTest, WinsAreReportedAsMilestones) {
  // 30 is divisible by 5, 10 and 30 and has a milestone of its own, which makes four events. 7
  // matches none of them.
  SudokuAnalytics::SendGamesWonMilestones(30);
  EXPECT_THAT(test::TakeEvents(),
              ElementsAre("every5game {}", "every10game {}", "every30game {}", "solved30 {}"));
  SudokuAnalytics::SendGamesWonMilestones(7);
  EXPECT_THAT(test::TakeEvents(), testing::IsEmpty());
}

}  // namespace
}  // namespace game::tests
