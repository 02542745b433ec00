// Helper functions for tests. Some write finished levels directly into the database, and others enter digits
// into a running level.
#pragma once

#include "base/text.h"
#include "base/time_utils.h"
#include "core/saves/db_provider.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "game/flow/scenes/board_scene.h"
#include "tests/support/scenario.h"

namespace test {

// The defaults describe an easy, ordinary win in classic mode, so a test names just the fields
// that matter to it. Designated initializers must follow the order of the fields here.
struct FinishedLevel {
  base::DateTime finishTime;  // local time
  bool isWon = true;
  float seconds = 100;
  int score = 10;
  int mistakes = 0;
  base::LevelDifficulty difficulty = base::LevelDifficulty::Easy;
  base::GameType type = base::GameType::Default;
  base::GameMode mode = base::GameMode::Classic;
};

// A win becomes three rows that share one id: the start, the completion and the figures. A loss is
// a started row without a completion, so its seconds, score and mistakes aren't stored.
inline void AddFinishedLevel(core::DbCommand& command, const FinishedLevel& level) {
  const std::int64_t time = base::ToUnixTimestamp(level.finishTime);
  command.Execute(
      "INSERT INTO started_levels (level_id, difficulty, mode, game_type, time_unix) VALUES (1, @d, @m, @t, "
      "@at)",
      {{"@d", level.difficulty}, {"@m", level.mode}, {"@t", level.type}, {"@at", time}});
  if (!level.isWon) return;
  // Must be read before the next INSERT, which can replace the last row id.
  const std::int64_t id = command.LastInsertRowId();
  const bool isDaily = level.type == base::GameType::DailyChallenge;
  command.Execute(isDaily ? "INSERT INTO dc_completed_levels VALUES (@id, 0, @at)"
                          : "INSERT INTO completed_levels VALUES (@id, @at)",
                  {{"@id", id}, {"@at", time}});
  // SQL can't bind a table name as a parameter, so the name is formatted into the text, while the
  // values are still bound.
  command.Execute(
      base::Format("INSERT INTO {0} VALUES (@id, @time, @score, @mistakes)",
                   isDaily ? "dc_statistics" : "statistics"),
      {{"@id", id}, {"@time", level.seconds}, {"@score", level.score}, {"@mistakes", level.mistakes}});
}

// Writes the levels in list order within one transaction.
inline void AddFinishedLevels(core::DbProvider& database, const std::vector<FinishedLevel>& levels) {
  database.DoTransactionCommand(
      [&](core::DbCommand& command) {
        for (const FinishedLevel& level : levels) AddFinishedLevel(command, level);
      },
      "test");
}

// Creates `count` levels that ended ten minutes apart, the last one at `lastFinishTime`. They cycle through
// the first `difficultyCount` difficulties, and every seventh level is lost.
inline std::vector<FinishedLevel> MakeFinishedLevels(int count, int difficultyCount,
                                                     base::DateTime lastFinishTime) {
  constexpr double SecondsBetweenLevels = 600;
  std::vector<FinishedLevel> levels;
  for (int i = 0; i < count; ++i) {
    // With a count of 3, the first level gets 2 and ends 1200 seconds before the last one, which
    // gets 0.
    const int laterLevels = count - 1 - i;
    // Level 0 is a loss, because 0 % 7 is 0, so a list of one level has no win. `difficultyCount`
    // must be at least 1.
    levels.push_back({.finishTime = lastFinishTime.AddSeconds(-SecondsBetweenLevels * laterLevels),
                      .isWon = i % 7 != 0,
                      .seconds = 200.0f + static_cast<float>(i % 500),
                      .score = i % 5000,
                      .mistakes = i % 3,
                      .difficulty = static_cast<base::LevelDifficulty>(i % difficultyCount)});
  }
  return levels;
}

// Needs an open board scene. The shared pointer keeps the model alive even if the scene goes away.
inline std::shared_ptr<game::BoardModel> GetRunningBoard(const Scenario& scenario) {
  return scenario.Engine().GetScenes().FindFirst<game::BoardScene>()->Level()->BoardController().Model();
}

// The value 0 marks an empty cell. The board must have one, because the search has no upper bound.
inline int FindFirstEmptyCell(const game::BoardModel& board) {
  int cell = 0;
  while (board.Cells().GetCell(cell) != 0) ++cell;
  return cell;
}

// The names on screen put the column before the row: cell 11 is "cell_2_1".
inline void EnterDigit(Scenario& scenario, int cell, int digit) {
  scenario.Tap(base::Format("cell_{0}_{1}", cell % 9, cell / 9), 0.05);
  scenario.Tap("digit_" + std::to_string(digit), 0.05);
}

// Enters the solution of the first empty cell.
inline void EnterCorrectDigit(Scenario& scenario) {
  const auto board = GetRunningBoard(scenario);
  const int cell = FindFirstEmptyCell(*board);
  EnterDigit(scenario, cell, board->Cells().GetCellAnswer(cell));
}

// Enters a wrong digit into the first empty cell. Chooses a digit that is still available on the number pad.
inline void EnterWrongDigit(Scenario& scenario) {
  const auto board = GetRunningBoard(scenario);
  // A digit is used up when nine cells show it, and wrong entries count too.
  const auto isUsedUp = [&board](int digit) {
    int count = 0;
    for (int cell = 0; cell < 81; ++cell)
      if (board->Cells().GetCell(cell) == digit) ++count;
    return count >= 9;
  };
  // Counts from 1 to 9 and then wraps around: 4 gives 5, and 9 gives 1.
  const auto getNextDigit = [](int digit) { return digit % 9 + 1; };
  const int cell = FindFirstEmptyCell(*board);
  int wrongDigit = getNextDigit(board->Cells().GetCellAnswer(cell));
  while (isUsedUp(wrongDigit)) wrongDigit = getNextDigit(wrongDigit);
  EnterDigit(scenario, cell, wrongDigit);
}

}  // namespace test
