// Sample boards for all variants and sample player settings, for testing the rules.
#pragma once

#include <map>
#include <memory>

#include "base/terms/game_modes.h"
#include "game/core/board/board_model.h"
#include "game/core/level/level_data_builder.h"
#include "game/core/play/score_handler.h"
#include "game/core/variants/variant_boards.h"
#include "tests/game/core/note_bits.h"

namespace game::tests {

using base::GameMode;
using base::SettingsItemType;

struct PlayersSettings final : base::ISettings {
  explicit PlayersSettings(std::initializer_list<SettingsItemType> enabled = {}) {
    for (const auto item : enabled) values[item] = true;
  }
  bool GetValue(SettingsItemType item) const override {
    const auto found = values.find(item);
    return found != values.end() && found->second;
  }
  void SetValue(SettingsItemType item, bool value) override {
    values[item] = value;
    Changed.Invoke(item);
  }
  void SetHideInSettingsPanelValue(SettingsItemType item, bool value) override { hidden[item] = value; }

  std::map<SettingsItemType, bool> values;
  std::map<SettingsItemType, bool> hidden;
};

struct Rules final : IGameplayRules {
  int ScoreBalanceVersion() const override { return scoreBalanceVersion; }
  bool OnlyStandardDifficultyScores() const override { return onlyStandardScores; }
  bool AutocompleteEnabled() const override { return autocomplete; }
  bool KillerCageSumsChecked() const override { return false; }
  bool FastModeExists() const override { return fastMode; }
  GameMode ApplicationMode() const override { return applicationMode; }

  int scoreBalanceVersion = 0;
  bool onlyStandardScores = false;
  bool autocomplete = true;
  bool fastMode = false;
  GameMode applicationMode = GameMode::Classic;
};

// Creates settings that give the same points for all modes and difficulties.
inline ScoreHandlersSettings CreateSamplePoints() {
  ScoreHandlersSettings points;
  for (const GameMode mode : base::AllGameModes)
    for (const auto difficulty : base::AllLevelDifficulties) points.Set(mode, difficulty, 0, {60, 20, 10, 5});
  return points;
}

// Cells of the board below, which are numbered row by row.
constexpr int TopLeft = 0, TopRight = 8, CentreCell = 40, BottomRight = 80;

// Returns the digits of this solved board:
//   1 2 3 4 5 6 7 8 9
//   4 5 6 7 8 9 1 2 3
//   7 8 9 1 2 3 4 5 6
//   2 3 4 5 6 7 8 9 1 ...
inline int SolvedDigit(int x, int y) {
  return (x + 3 * (y % 3) + y / 3) % 9 + 1;
}

// The cells that are filled at the start of a level.
using GivenCells = std::initializer_list<int>;

// Creates a board of 9 × 9 cells for any mode except kakuro. Only the cells in `given` are filled. Each row
// of a killer board has cages of 4, 2, 2 and 1 cells. The regions of a jigsaw board are the ordinary boxes.
inline LevelConfig CreateSampleLevel(GameMode mode, GivenCells given = {}) {
  LevelConfig config;
  config.Mode = mode;
  config.LevelId = 7;
  config.MaxMistakesCount = 3;
  config.Width = config.Height = config.MaxNumber = 9;
  config.NonetWidth = config.NonetHeight = 3;
  for (int i = 0; i < 81; ++i) config.CellsData.push_back(SolvedDigit(i % 9, i / 9));
  config.CellsVisibilityData.resize(81);
  for (const int cell : given) config.CellsVisibilityData[cell] = 1;
  if (mode == GameMode::Killer)
    for (int row = 0; row < 81; row += 9) {
      config.Groups.push_back({row, row + 1, row + 2, row + 3});
      config.Groups.push_back({row + 4, row + 5});
      config.Groups.push_back({row + 6, row + 7});
      config.Groups.push_back({row + 8});
    }
  if (mode == GameMode::Jigsaw) {
    config.Groups.resize(9);
    for (int i = 0; i < 81; ++i) config.Groups[i / 27 * 3 + i % 9 / 3].push_back(i);
  }
  config.SignsInfo.assign(4 * 81, ' ');
  FillEvenCells(config);
  return config;
}

// Creates this kakuro board of 5 × 5 cells. The dots are cells without a digit:
//   . . . . .
//   . 1 2 3 4
//   . 3 1 . 2
//   . 2 . 4 1
//   . 5 3 1 .
inline LevelConfig CreateSampleKakuro() {
  LevelConfig config;
  config.Mode = GameMode::Kakuro;
  config.Width = config.Height = 5;
  config.MaxNumber = 9;
  config.MaxMistakesCount = 3;
  FillKakuroBoard(config, "1234310220415310", "");
  return config;
}

// Enters the right digit into `cell`.
inline void SolveCell(BoardModel& board, int cell) {
  board.Cells().SetCell(cell, board.Cells().GetCellAnswer(cell));
}

// Enters the right digits into all cells that don't have them yet, except `skippedCells`.
inline void SolveExcept(BoardModel& board, std::initializer_list<int> skippedCells) {
  for (int cell = 0; cell < board.Config().CellCount(); ++cell) {
    const bool isSkipped = std::ranges::find(skippedCells, cell) != skippedCells.end();
    const bool isSolved = board.Cells().GetCell(cell) == board.Cells().GetCellAnswer(cell);
    if (!isSkipped && !isSolved) SolveCell(board, cell);
  }
}

inline void Solve(BoardModel& board) {
  SolveExcept(board, {});
}

// Enters `digit` into each cell of the sample level where it belongs.
inline void PlaceAllCopies(BoardModel& board, int digit) {
  for (int cell = 0; cell < 81; ++cell)
    if (SolvedDigit(cell % 9, cell / 9) == digit) board.Cells().SetCell(cell, digit);
}

// A board for a new level, with the settings and rules that it needs.
struct Board {
  explicit Board(LevelConfig config, std::initializer_list<SettingsItemType> enabledSettings = {},
                 Rules gameRules = {})
      : settings(enabledSettings), rules(std::move(gameRules)) {
    auto data = CreateLevelData(config, nullptr, settings, rules);
    model = std::make_shared<BoardModel>(std::move(config), std::move(data), rules);
    model->Data().LocalSettings.ConnectToPlayerSettings(settings, rules);
    model->InitializeDataSelectedCell();
  }
  BoardModel* operator->() { return model.get(); }
  BoardModel& operator*() { return *model; }

  PlayersSettings settings;
  Rules rules;
  std::shared_ptr<BoardModel> model;
};

}  // namespace game::tests
