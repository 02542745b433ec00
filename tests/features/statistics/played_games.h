// Writes finished levels directly into the database, and enters digits into a running level.
#pragma once

#include "base/text.h"
#include "base/time_utils.h"
#include "core/saves/db_provider.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "game/flow/scenes/board_scene.h"
#include "tests/support/scenario.h"

namespace test {

struct FinishedLevel {
  base::DateTime when;  // local time
  bool isWon = true;
  float seconds = 100;
  int score = 10;
  int mistakes = 0;
  base::LevelDifficulty difficulty = base::LevelDifficulty::Easy;
  base::GameType type = base::GameType::Default;
  base::GameMode mode = base::GameMode::Classic;
};

inline void AddFinishedLevel(core::DbCommand& command, const FinishedLevel& game) {
  const std::int64_t time = base::ToUnixTimestamp(game.when);
  command.Execute(
      "INSERT INTO started_levels (level_id, difficulty, mode, game_type, time_unix) VALUES (1, @d, @m, @t, "
      "@at)",
      {{"@d", game.difficulty}, {"@m", game.mode}, {"@t", game.type}, {"@at", time}});
  if (!game.isWon) return;
  const std::int64_t id = command.LastInsertRowId();
  const bool isDaily = game.type == base::GameType::DailyChallenge;
  command.Execute(isDaily ? "INSERT INTO dc_completed_levels VALUES (@id, 0, @at)"
                          : "INSERT INTO completed_levels VALUES (@id, @at)",
                  {{"@id", id}, {"@at", time}});
  command.Execute(
      base::Format("INSERT INTO {0} VALUES (@id, @time, @score, @mistakes)",
                   isDaily ? "dc_statistics" : "statistics"),
      {{"@id", id}, {"@time", game.seconds}, {"@score", game.score}, {"@mistakes", game.mistakes}});
}

inline void AddFinishedLevels(core::DbProvider& database, const std::vector<FinishedLevel>& games) {
  database.DoTransactionCommand(
      [&](core::DbCommand& command) {
        for (const FinishedLevel& game : games) AddFinishedLevel(command, game);
      },
      "test");
}

// Creates `count` levels that ended ten minutes apart, the last one at `last`. They alternate between the
// first `difficulties` difficulties, and every seventh level is lost.
inline std::vector<FinishedLevel> MakeFinishedLevels(int count, int difficulties, base::DateTime last) {
  std::vector<FinishedLevel> games;
  for (int i = 0; i < count; ++i)
    games.push_back({last.AddSeconds(600.0 * (i + 1 - count)), i % 7 != 0,
                     200.0f + static_cast<float>(i % 500), i % 5000, i % 3,
                     static_cast<base::LevelDifficulty>(i % difficulties)});
  return games;
}

// Enters the correct digit or a wrong one into the first empty cell.
inline void EnterDigit(Scenario& scenario, bool isRight) {
  const auto board =
      scenario.Engine().GetScenes().FindFirst<game::BoardScene>()->Level()->BoardController().Model();
  int cell = 0;
  while (board->Cells().GetCell(cell) != 0) ++cell;
  int digit = board->Cells().GetCellAnswer(cell);
  const auto isUsedUp = [&](int number) {
    int count = 0;
    for (int other = 0; other < 81; ++other) count += board->Cells().GetCell(other) == number;
    return count >= 9;
  };
  if (!isRight) do
      digit = digit % 9 + 1;
    while (isUsedUp(digit));
  scenario.Tap(base::Format("cell_{0}_{1}", cell % 9, cell / 9), 0.05);
  scenario.Tap("digit_" + std::to_string(digit), 0.05);
}

}  // namespace test
