// Tests invalid puzzles and saved games, including those of earlier versions and of the earlier Android and
// iOS apps. Plays some moves on every board that is accepted.
#include "tests/game/core/boards.h"
#include "core/legacy/object_graph.h"
#include "features/migration/android/cell_converters.h"
#include "features/migration/ios/save_files.h"
#include "features/migration/saves/saved_game.h"
#include "features/migration/steps/exceptions.h"
#include "fuzz/frame/readers.h"
#include "game/core/level/level_progress.h"
#include "game/equations/equation_grid.h"
#include "game/equations/math_puzzle_generator.h"
#include "game/levels/legacy_progress.h"
#include "game/levels/stored_board.h"

namespace fuzz {

namespace {
using namespace game;
using base::GameMode;
using tests::CreateSampleLevel;

// Undoes a move, then writes a note and the right digit into the first and the last cell.
void Play(BoardModel& board) {
  board.Undo();
  for (const int cell : {0, board.Config().CellCount() - 1}) {
    if (!board.Cells().IsCellMutable(cell)) continue;
    const CellPosition at = board.GetInverseFlattenIndex(cell);
    board.Edits().ToggleEdit(at, 1);
    board.Cells().SetCell(cell, board.Cells().GetCellAnswer(cell));
  }
  board.IsResolved();
}

bool Continue(std::optional<LevelProgress> progress) {
  static tests::PlayersSettings settings{base::SettingsItemType::AutoCheckMistakes,
                                         base::SettingsItemType::AutoRemoveNotes};
  static const tests::Rules rules;
  if (!progress || FixProgressIfNeed(*progress)) return false;
  BoardModel board(*progress->Level, progress->Data, rules);
  board.Data().LocalSettings.ConnectToPlayerSettings(settings, rules);
  Play(board);
  LevelProgressSerializer::SerializeLevelProgress(*progress);
  return true;
}

serialization::LevelSaveData EmptyState() {
  return {.Cells = std::vector<int>(81), .Edits = std::vector<int>(81)};
}

// --- saved games

std::string SavedGame(GameMode mode) {
  serialization::LevelSaveData state = EmptyState();
  state.History.push_back({state.Cells, state.Edits});
  return SeedOf(
      LevelProgressSerializer::SerializeLevelProgress(
          {.Mode = mode, .Data = RestoreLevelData(mode, state), .Level = CreateSampleLevel(mode, {3})})
          .value());
}

bool ReadSavedGame(Input input) {
  return Continue(LevelProgressSerializer::TryDeserializeLevelProgress(input));
}

bool ReadLegacyPuzzle(Input input) {
  const auto config = ReadLegacyConfig(input);
  return config && Continue({{.Data = RestoreLevelData(config->Mode, EmptyState()), .Level = config}});
}

bool ReadLegacyState(Input input) {
  return Continue(
      {{.Data = ReadLegacyData(GameMode::Killer, input), .Level = CreateSampleLevel(GameMode::Killer)}});
}

// --- levels

Reader LevelsOf(LevelConfig valid) {
  const auto read = [valid](Input input) {
    const GameMode mode = valid.Mode;
    std::optional<StoredBoard> stored;
    if (HasResourceForEachLevel(mode))
      stored = ReadLevel(mode, input);
    else if (const auto pack = ReadWholePack(mode, input); pack && !pack->empty())
      stored = pack->back();
    LevelConfig config = valid;
    if (!stored || !FillLevelConfig(*stored, {{0, valid.Groups}}, config)) return false;
    Play(*tests::Board(config));
    return true;
  };
  const StoredBoard board{.ConstValues = valid.CellsVisibilityData,
                          .IdealValues = valid.CellsData,
                          .Groups = valid.Groups,
                          .CellsData = "1234310220415310",
                          .SignsInfo = valid.SignsInfo};
  return {"levels: " + std::string(base::NameOf(valid.Mode)),
          read,
          {SeedOf(HasResourceForEachLevel(valid.Mode) ? WriteLevel(valid.Mode, board)
                                                      : WriteWholePack(valid.Mode, {board}))}};
}

// Generates a math puzzle from its code. Rejects larger grids, because they would take up nearly all of the
// running time.
bool ReadMathCode(Input input) {
  const auto params = MpGenParams::Decode(base::AsText(input));
  return params && params->IsWithinLimits() && params->size <= 7 &&
         (MathPuzzleGenerator::TryOnce(*params), true);
}

bool ReadMathGrid(Input input) {
  const auto text = GridText::FromCustomCode(base::AsText(input));
  const std::int16_t saved[]{0, 0, 2, 4, 6};
  if (text) EquationGrid(*text, saved).CalculateEquations();
  return text.has_value();
}

// --- imports

// Like the real import, skips a level that causes a MigrationException. Any other exception is an error.
template <bool (*Import)(Input)>
bool TryImport(Input input) try {
  return Import(input);
} catch (const migration::MigrationException&) {
  return false;
}

bool ReadAndroidCells(Input input) {
  return !migration::ParseCells(base::AsText(input)).Cells.empty();
}

bool ReadAndroidSolution(Input input) {
  return !migration::ParseSolution(base::AsText(input)).empty();
}

std::string AndroidCells() {
  std::string cells = "(5|-|0|0|60|1|2)";
  for (int cell = 1; cell < 36; ++cell) cells += "(0|1,3|1|0)";
  return cells + "(7)---cages_delimiter---0,1|2,3";
}

bool ReadIosGame(Input input) {
  const auto old = migration::GameProgressDTO::FromBytes(input);
  const LevelConfig config = CreateSampleLevel(GameMode::Classic);
  return old && Continue({{.Data = RestoreLevelData(config.Mode, migration::ToLevelData(*old, config)),
                           .Level = config}});
}
}  // namespace

std::vector<Reader> Readers() {
  const auto legacy = migration::SerializeSavedGame(CreateSampleLevel(GameMode::Killer), EmptyState(),
                                                    base::GameType::Default);
  const auto graph = core::Json::Parse(R"({"$class": "A", "b": [1, 2.5, "c", null, true, {"$class": "D"}]})");
  return {
      {"saved game", ReadSavedGame, {SavedGame(GameMode::Classic), SavedGame(GameMode::Killer)}},
      {"object graph",
       [](Input input) { return core::ReadObjectGraph(input).has_value(); },
       {SeedOf(core::WriteObjectGraph(*graph))}},
      {"legacy puzzle", ReadLegacyPuzzle, {SeedOf(legacy.config)}},
      {"legacy state", ReadLegacyState, {SeedOf(legacy.data)}},
      LevelsOf(CreateSampleLevel(GameMode::Classic)),
      LevelsOf(CreateSampleLevel(GameMode::Killer)),
      LevelsOf(CreateSampleLevel(GameMode::Jigsaw)),
      LevelsOf(CreateSampleLevel(GameMode::EvenOdd)),
      LevelsOf(CreateSampleLevel(GameMode::MoreLess)),
      LevelsOf(tests::CreateSampleKakuro()),
      {"jigsaw patterns",
       [](Input input) { return !ParsePatterns(base::AsText(input)).empty(); },
       {R"({"3":["001","011","221"]})"}},
      {"math code", ReadMathCode, {"B83lMQUIAwkD"}},
      {"math grid", ReadMathGrid, {".+C=D+   =B   .=   +C=.+C,BBB,F"}},
      {"Android cells", TryImport<ReadAndroidCells>, {AndroidCells(), std::string(81, '0')}},
      {"Android solution", TryImport<ReadAndroidSolution>, {"123456789", "1,16,3"}},
      {"iOS game", TryImport<ReadIosGame>, {std::string(migration::GameProgressDTO::SizeOf, '\0')}},
  };
}

}  // namespace fuzz
