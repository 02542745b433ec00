#include "features/puzzle_of_the_day/rules/data.h"

#include "content/shipped/vdr_resource_manager.h"
#include "core/reports/config_errors.h"
#include "engine/engine.h"

namespace puzzle_of_the_day {
namespace {

constexpr std::string_view LevelsDataFileName = "sotd_levels_data";
constexpr std::string_view CountriesFileName = "sotd_countries";
constexpr std::string_view HourSharesFileName = "sotd_timeshare";
constexpr std::string_view SettingsFileName = "levels/puzzle_of_the_day.json";

template <class T>
T ParseOrReport(const std::string& json, std::string_view name) {
  if (auto value = core::FromJson<T>(json)) return *std::move(value);
  core::ReportConfigError(name, core::HandleError::ReasonType::parse_error);
  return {};
}

}  // namespace

SudokuOfTheDayData::SudokuOfTheDayData(engine::Engine& engine, base::Path directory)
    : _engine(engine),
      _directoryFullPath(std::move(directory)),
      _fileMover(engine, *this,
                 {.Directory = _directoryFullPath,
                  .GetCopyPath = [this](const std::string& name) { return GetFilePath(name); },
                  .GetShippedPath = GetAssetPath}) {}

// --- files

std::vector<std::string> SudokuOfTheDayData::GetAllFileNames() const {
  return {std::string(LevelsDataFileName), std::string(CountriesFileName), std::string(HourSharesFileName)};
}

base::Path SudokuOfTheDayData::GetFilePath(std::string_view name) const {
  return _directoryFullPath / (std::string(name) + ".vdr");
}

std::string SudokuOfTheDayData::GetAssetPath(std::string_view name) {
  return std::string(Folder) + "/" + std::string(name) + ".vdr";
}

base::Path SudokuOfTheDayData::ShippedPath(std::string_view name) const {
  return _engine.Settings().assetsFolder / GetAssetPath(name);
}

// Prefer the shipped file. The copy in the resources folder may be from an older version of the game, with
// different puzzles.
template <class Row>
std::vector<Row> SudokuOfTheDayData::ReadRows(std::string_view name) const {
  const base::Path file = base::FileExists(ShippedPath(name)) ? ShippedPath(name) : GetFilePath(name);
  return ParseOrReport<std::vector<Row>>(content::VdrResourceManager::GetResourceString(file, name), name);
}

// --- tables

const SudokuOfTheDayData::Levels& SudokuOfTheDayData::LevelPacks() {
  if (_levelPacks) return *_levelPacks;
  Levels& levels = _levelPacks.emplace();
  for (const auto& row : ReadRows<SudokuOfTheDayLevelData>(LevelsDataFileName))
    levels[row.Difficulty].push_back(row);
  return levels;
}

std::optional<SudokuOfTheDayLevelData> SudokuOfTheDayData::GetLevelData(int levelId,
                                                                        base::LevelDifficulty difficulty) {
  const auto levelsOfDifficulty = LevelPacks().find(difficulty);
  if (levelsOfDifficulty == LevelPacks().end()) return {};
  const auto levelData = std::ranges::find(levelsOfDifficulty->second, levelId, &SudokuOfTheDayLevelData::Id);
  return levelData == levelsOfDifficulty->second.end() ? std::nullopt : std::optional(*levelData);
}

const HourShares& SudokuOfTheDayData::PlayersPercentByPlaytime() {
  if (_playersPercentByPlaytime) return *_playersPercentByPlaytime;
  HourShares& shares = _playersPercentByPlaytime.emplace();
  int hour = 0;
  for (const auto& row : ReadRows<SudokuOfTheDayShareData>(HourSharesFileName)) shares[++hour] = row.Share;
  return shares;
}

const SudokuOfTheDayData::CountryShares& SudokuOfTheDayData::CountryTable() {
  if (_countries) return *_countries;
  CountryShares& countries = _countries.emplace();
  for (const auto& row : ReadRows<SudokuOfTheDayCountryData>(CountriesFileName)) {
    countries.shares[row.Code] = row.Share;
    countries.codes.push_back(row.Code);
  }
  return countries;
}

const LeaderboardSettings& SudokuOfTheDayData::Settings() {
  if (!_settings)
    _settings = ParseOrReport<LeaderboardSettings>(
        base::ReadText(_engine.Settings().assetsFolder / SettingsFileName).value_or(""), SettingsFileName);
  return *_settings;
}

}  // namespace puzzle_of_the_day
