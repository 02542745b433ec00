#include "core/saves/data_provider.h"
#include "core/saves/preferences.h"
#include "game/analytics/feature_analytics.h"
#include "game/analytics/level_reports.h"
#include "game/analytics/sudoku_analytics.h"
#include "game/analytics/tools_analytics.h"
#include "platform/analytics/math_puzzle_analytics.h"
#include "tests/game/core/game_fixture.h"
#include "tests/support/platform_test.h"

namespace game::tests {
namespace {

using testing::ElementsAre;
using Item = SettingsItemType;

constexpr base::GameType Daily = base::GameType::DailyChallenge;

struct Day final : ILevelMetaInfo {
  base::GameType GameType() const override { return Daily; }
};

class LevelEventsTest : public test::PlatformTest {
 protected:
  // Starts a level that reports to `_reports` instead of the fixture's fake.
  void Start(LevelConfig config) {
    _game.Create();
    Dependencies& around = _game.around;
    _game.level = std::make_unique<LevelController>(
        *_game.board, LevelServices{_game.signals, _game.settings, _game.rules, around, around, around,
                                    &around, _reports, _game.events, _game.points});
    _game.level->Initialize(std::move(config), std::make_shared<Day>());
    _game.level->StartTimer();
    test::TakeEvents();
  }

  Game _game{Item::AutoCheckMistakes};
  LevelReports _reports{_game.rules};
  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
};

TEST_F(LevelEventsTest, TellTheStoryOfAGame) {
  LevelConfig config = MakeConfig(GameMode::Classic, {0, 1, 2});
  config.Difficulty = base::LevelDifficulty::Hard;
  Start(config);
  BoardModel& model = _game.Model();
  SudokuAnalytics::SendStartAnyGame(model, Daily, "dc_calendar", false, true);
  SudokuAnalytics::SendContinueGame(model, "start", Daily, _store);
  _game.Set(3, 9);
  HintsAnalytics::SendHintRequest(model, Daily);
  HintsAnalytics::SendHintUse(model, Daily, "hidden_pairs");
  _game.Pass(12.5);
  model.Undo();
  model.Data().Analytics.Add(&LevelAnalyticsData::Undos);
  ToolbarAnalytics::SendToolbarUndo(model, Daily);
  SudokuAnalytics::SendQuitGame(model, Daily, _store);
  _game.Pass(90);
  SudokuAnalytics::SendContinueGame(model, "start", Daily, _store);
  int points = 0;
  const auto resolved = _game.signals.LevelResolved.Subscribe(
      [&](const base::LevelSignalData& level) { points = level.Score; });
  Solve(model);
  _game.Pass(1);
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

TEST_F(LevelEventsTest, AddWhatFeaturesKnow) {
  auto& facts = Bind(std::make_unique<FeatureAnalytics>());
  facts.BestScores = [](base::LevelDifficulty) { return FeatureAnalytics::Scores{1, 2, 3, 4}; };
  facts.DiffProgress = [] { return FeatureAnalytics::Stars{3, 30, 5, 2, 1}; };
  facts.SudokuOfTheDay = [] { return FeatureAnalytics::Place{12, 3}; };
  _game.rules.autocomplete = false;
  _game.rules.fastMode = true;
  Board board(MakeConfig(GameMode::Classic));
  SudokuAnalytics::SendUserProgressCondition();
  EXPECT_THAT(test::TakeEvents(), testing::IsEmpty());
  facts.Experience = [] { return FeatureAnalytics::Rank{150, 4}; };
  SudokuAnalytics::SendUserProgressCondition();
  _reports.SendFinishAnyGame(*board,
                             {.GameType = base::GameType::SudokuOfTheDay, .Trend = {"win_streak", 2.5f}});
  EXPECT_THAT(
      test::TakeEvents(),
      ElementsAre(
          R"(exp_condition {"u_exp":150,"rnk":4})",
          testing::AllOf(testing::HasSubstr(R"("trends":"win_streak","trends_param":2.5,)"),
                         testing::EndsWith(
                             R"("check_status":false,"stars":3,"stars_sum":30,"ab_diffprogress_new_games":5,)"
                             R"("level_progress":2,"streak_series":1,"fast_mode":0,"sd_place":"12,3",)"
                             R"("u_exp":150,"rnk":4,"bs_day":1,"bs_week":2,"bs_month":3,"bs_total":4,)"
                             R"("start_numbers":0})"))));
}

TEST_F(LevelEventsTest, NameTheGame) {
  LevelConfig config = MakeConfig(GameMode::Killer);
  config.Difficulty = base::LevelDifficulty::Hard;
  TakeCalls("");
  SudokuAnalytics::SetGameId(config, base::GameType::Default);
  EXPECT_THAT(TakeCalls(""), ElementsAre("Analytics.AnalyticsSetProperty(game_id, 7_Hard_Killer_Default)"));
  _reports.SendAutocomplete(config, AutocompleteType::Final, 4, 2);
  EXPECT_THAT(
      test::TakeEvents(),
      ElementsAre(
          R"(g_autocomplete {"levelId":7,"difficulty":"hard","type":"final","count":4,"time_1s":2})"));
}

TEST_F(LevelEventsTest, CountTheLevelsOfTheMathPuzzleFromOne) {
  test::TakeEvents();
  platform::MathPuzzleAnalytics::SendMathFinishAnyGame(6, 0, 75);
  EXPECT_THAT(test::TakeEvents(),
              ElementsAre(R"(g_finish_anyGame {"levelId":1,"difficulty":"math_6x6","time_1s":75})"));
}

}  // namespace
}  // namespace game::tests
