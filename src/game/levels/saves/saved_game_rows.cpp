#include "game/levels/saves/saved_game_rows.h"

#include "game/levels/saves/legacy_progress.h"

namespace game {

using core::DbCommand;
using core::DbRow;

std::optional<LevelConfig> ReadSavedPuzzle(std::int64_t serializer, std::span<const std::uint8_t> bytes) {
  return serializer == CurrentSerializer ? LevelProgressSerializer::TryDeserializeLevelConfig(bytes)
                                         : ReadLegacyConfig(bytes);
}

namespace {
bool IsInCurrentFormat(const DbRow& row) {
  return row.Integer("serializer") == CurrentSerializer;
}

// Some old versions stored the word LEGACY instead of the puzzle, because the puzzle was in another database.
bool IsPuzzleMissing(const DbRow& row, const SaveTable& table) {
  return !IsInCurrentFormat(row) && base::AsText(row.Blob(table.PuzzleColumn)) == "LEGACY";
}

std::optional<LevelConfig> FindMissingPuzzle(const DbRow& row, const PuzzleFinder& findPuzzle) {
  return findPuzzle(static_cast<base::GameMode>(row.Integer("mode")),
                    {.id = static_cast<int>(row.Integer("level_id")),
                     .difficulty = static_cast<base::LevelDifficulty>(row.Integer("difficulty"))});
}

// Parts that are damaged or can't be found are missing from the result.
LevelProgress ReadSavedGame(const DbRow& row, const SaveTable& table) {
  LevelProgress game{.Version = row.Text("version")};
  game.Level = IsPuzzleMissing(row, table)
                   ? FindMissingPuzzle(row, table.FindPuzzle)
                   : ReadSavedPuzzle(row.Integer("serializer"), row.Blob(table.PuzzleColumn));
  if (!game.Level) return game;
  game.Mode = game.Level->Mode;
  game.Difficulty = game.Level->Difficulty;
  game.Id = game.Level->LevelId;
  if (row.IsNull("data")) return game;
  game.Data = IsInCurrentFormat(row) ? LevelProgressSerializer::TryDeserializeLevelData(row.Blob("data"))
                                     : ReadLegacyData(game.Mode, row.Blob("data"));
  return game;
}

void ConvertToCurrentFormat(DbCommand& command, const SaveTable& table, const DbRow& row,
                            const LevelProgress& game) {
  const auto puzzle = LevelProgressSerializer::SerializeLevelConfig(*game.Level);
  const auto data = game.Data ? LevelProgressSerializer::SerializeLevelData(*game.Data) : std::nullopt;
  const bool isDataLost = game.Data && !data;
  if (!puzzle || isDataLost) return;
  command.Execute("UPDATE " + table.Name + " SET " + table.PuzzleColumn +
                      " = @puzzle, data = @data, serializer = @serializer WHERE " + table.KeyColumn +
                      " = @key",
                  {{"@puzzle", *puzzle},
                   {"@data", data},
                   {"@serializer", CurrentSerializer},
                   {"@key", row.Integer(table.KeyColumn)}});
}

// Keeps the row if the files can't be written.
void MoveDamagedGameToFiles(DbCommand& command, const base::Path& database, const SaveTable& table,
                            const DbRow& row, std::string_view error) {
  const std::string name = table.Name + "_" + row.Text(table.KeyColumn);
  for (const std::string& column : {std::string("data"), table.PuzzleColumn}) {
    const base::Path file = database.parent_path() / (name + "." + column);
    if (!base::WriteFileSafely(file, row.Blob(column))) return;
    base::RenameDamagedFile(file, error);
  }
  command.Execute("DELETE FROM " + table.Name + " WHERE " + table.KeyColumn + " = @key",
                  {{"@key", row.Integer(table.KeyColumn)}});
}
}  // namespace

std::optional<LevelProgress> RepairAndLoadFirstGame(DbCommand& command, const base::Path& database,
                                                    const SaveTable& table, const std::vector<DbRow>& rows) {
  for (const DbRow& row : rows) {
    if (IsPuzzleMissing(row, table) && !table.FindPuzzle) continue;
    LevelProgress game = ReadSavedGame(row, table);
    const bool isPuzzleOnly = table.IsDataOptional && game.Level && row.IsNull("data");
    const auto remainingError = isPuzzleOnly ? FindError(*game.Level) : FixProgressIfNeed(game);
    if (remainingError) {
      MoveDamagedGameToFiles(command, database, table, row, *remainingError);
      continue;
    }
    if (!IsInCurrentFormat(row)) ConvertToCurrentFormat(command, table, row, game);
    return game;
  }
  return std::nullopt;
}

}  // namespace game
