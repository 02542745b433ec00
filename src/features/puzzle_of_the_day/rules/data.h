// Reads the tables of levels, countries and hours that are shipped with the game. A table is empty if it
// can't be read.
#pragma once

#include <optional>

#include "content/shipped/streaming_assets_mover.h"
#include "features/puzzle_of_the_day/leaderboard/player_count.h"
#include "features/puzzle_of_the_day/wire/tables.h"

namespace puzzle_of_the_day {

class SudokuOfTheDayData final : public content::IFilesPathProvider {
 public:
  static constexpr std::string_view Folder = "SudokuOfTheDay";
  using Levels = std::map<base::LevelDifficulty, std::vector<SudokuOfTheDayLevelData>>;

  // `directory` is the folder to which Init() copies the shipped tables.
  SudokuOfTheDayData(engine::Engine& engine, base::Path directory);
  void Init() { _fileMover.CopyAllFiles(/*deleteOld*/ false); }

  const Levels& LevelPacks();
  std::optional<SudokuOfTheDayLevelData> GetLevelData(int levelId, base::LevelDifficulty difficulty);
  const HourShares& PlayersPercentByPlaytime();
  const std::map<std::string, float>& ShareOfTotalUsersByCountryCode() { return CountryTable().shares; }
  const std::vector<std::string>& Countries() { return CountryTable().codes; }
  const LeaderboardSettings& Settings();

  std::vector<std::string> GetAllFileNames() const override;
  std::string FolderName() const override { return {}; }
  base::Path GetFilePath(std::string_view name) const;
  static std::string GetAssetPath(std::string_view name);

 private:
  struct CountryShares {
    std::map<std::string, float> shares;
    std::vector<std::string> codes;  // in the order of the file
  };
  const CountryShares& CountryTable();
  base::Path ShippedPath(std::string_view name) const;
  template <class Row>
  std::vector<Row> ReadRows(std::string_view name) const;

  engine::Engine& _engine;
  const base::Path _directoryFullPath;
  std::optional<Levels> _levelPacks;
  std::optional<HourShares> _playersPercentByPlaytime;
  std::optional<CountryShares> _countries;
  std::optional<LeaderboardSettings> _settings;
  content::StreamingAssetsMover _fileMover;
};

}  // namespace puzzle_of_the_day
