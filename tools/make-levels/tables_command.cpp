#include <algorithm>
#include <array>
#include <ranges>
#include <stdexcept>

#include "base/text.h"
#include "base/vdr/vdr_packer.h"
#include "tools/make-levels/commands.h"
#include "tools/make-levels/player_model.h"

namespace make_levels {
namespace {

using SolvingTimes = std::vector<double>;  // typical seconds for each level, indexed by id − 1

// The typical times of all levels of one difficulty.
struct TimedCollection {
  base::LevelDifficulty difficulty;
  std::string_view difficultyName;  // for example "easy"
  std::string name;                 // for example "classic_easy"
  SolvingTimes solvingTimes;
  SolvingTimes dailySolvingTimes;
};

SolvingTimes CalculateSolvingTimes(const base::Path& folder, std::string_view kindName,
                                   const NamedDifficulty& difficulty) {
  const LevelKind& kind = *std::ranges::find(LevelKinds, kindName, &LevelKind::folder);
  const Collection collection = ReadCollection(folder, kind, difficulty);
  SolvingTimes times;
  for (const Level& level : collection.levels) times.push_back(TypicalSeconds(collection.stepNames, level));
  return times;
}

std::vector<TimedCollection> ReadTimedCollections(const base::Path& folder, std::string_view kindName) {
  const bool hasDailyLevels = kindName == "classic";
  std::vector<TimedCollection> collections;
  for (const NamedDifficulty& difficulty : Difficulties) {
    SolvingTimes solvingTimes = CalculateSolvingTimes(folder, kindName, difficulty);
    if (solvingTimes.empty()) continue;
    collections.push_back({.difficulty = difficulty.value,
                           .difficultyName = difficulty.name,
                           .name = base::Format("{0}_{1}", kindName, difficulty.name),
                           .solvingTimes = std::move(solvingTimes),
                           .dailySolvingTimes = hasDailyLevels
                                                    ? CalculateSolvingTimes(folder, "daily", difficulty)
                                                    : SolvingTimes()});
  }
  return collections;
}

// Calls `toText` with each item, and joins the results with commas.
template <class Items, class ToText>
std::string JoinWithCommas(const Items& items, ToText toText) {
  std::string joined;
  const char* separator = "";
  for (const auto& item : items) {
    joined.append(separator).append(toText(item));
    separator = ",";
  }
  return joined;
}

auto IndicesUpTo(std::size_t end) {
  return std::views::iota(std::size_t(0), end);
}

void WriteTable(const base::Path& file, const std::string& json) {
  if (!base::MakeFolder(file.parent_path()) || !base::WriteFileSafely(file, json))
    throw std::runtime_error(file.string() + ": cannot be written");
}

void PackTable(const base::Path& file, const std::string& resource, const std::string& json) {
  base::MakeFolder(file.parent_path());
  const bool mustCompress = true;
  std::string error;
  if (!base::PackResources({{resource, base::Bytes(json.begin(), json.end())}}, file, mustCompress, error))
    throw std::runtime_error(error);
}

std::string TimeLimitsJson(const SolvingTimes& solvingTimes) {
  const auto formatTimeLimit = [](double seconds) { return std::to_string(TimeLimitMinutes(seconds)); };
  return "[" + JoinWithCommas(solvingTimes, formatTimeLimit) + "]";
}

// Extreme and Legend levels don't have their own time limits. The game uses the same default for all of them.
bool HasTimeLimits(base::LevelDifficulty difficulty) {
  return difficulty != base::LevelDifficulty::Extreme && difficulty != base::LevelDifficulty::Legend;
}

// For each id, returns the win rates of the normal level (`WinRate`), the daily challenge (`WinRateDc`) and
// the event level (`WinRateLo`) with this id. `WinRateDc` is 0 if there is no such daily challenge.
std::string WinRatesJson(const TimedCollection& collection) {
  const auto formatWinRates = [&](std::size_t i) {
    const std::size_t levelId = i + 1;
    const double winRate = WinRate(collection.solvingTimes[i]);
    const bool hasDailyLevel = i < collection.dailySolvingTimes.size();
    const double dailyWinRate = hasDailyLevel ? WinRate(collection.dailySolvingTimes[i]) : 0;
    const double eventWinRate = winRate;
    return base::Format(R"({{"Id":{0},"WinRate":{1:0.#},"WinRateDc":{2:0.#},"WinRateLo":{3:0.#}}})", levelId,
                        winRate, dailyWinRate, eventWinRate);
  };
  return R"({"WinRateSequence":[)" +
         JoinWithCommas(IndicesUpTo(collection.solvingTimes.size()), formatWinRates) + "]}";
}

double EstimateMeanWinRate(const SolvingTimes& solvingTimes) {
  if (solvingTimes.empty()) return 0;
  double sum = 0;
  for (const double seconds : solvingTimes) sum += WinRate(seconds);
  return sum / static_cast<double>(solvingTimes.size());
}

std::string MeanWinRatesJson(const std::vector<TimedCollection>& collections) {
  const auto formatMeans = [](const TimedCollection& collection) {
    const double winRate = EstimateMeanWinRate(collection.solvingTimes);
    const double dailyWinRate = EstimateMeanWinRate(collection.dailySolvingTimes);
    const double eventWinRate = winRate;
    return base::Format(
        R"("{0}":{{"MeanValueDefault":{1:0.#},"MeanValueDc":{2:0.#},"MeanValueLo":{3:0.#},"DataFilePath":"{4}"}})",
        base::NameOf(collection.difficulty), winRate, dailyWinRate, eventWinRate, collection.name);
  };
  return "{" + JoinWithCommas(collections, formatMeans) + "}";
}

// Returns the 1st to 99th percentiles of the time that players need for a typical level, in seconds.
std::string PercentilesOfDifficultyJson(const TimedCollection& collection) {
  SolvingTimes solvingTimes = collection.solvingTimes;
  std::ranges::sort(solvingTimes);
  const double medianTime = solvingTimes[solvingTimes.size() / 2];
  const auto formatPercentile = [medianTime](int percentile) {
    const double seconds = SecondsForFastest(percentile / 100.0, medianTime);
    return base::Format(R"({{"Percentile":{0},"Value":{1:0}}})", percentile, seconds);
  };
  return base::Format(R"({{"Difficulty":"{0}","Percentiles":[{1}]}})", base::NameOf(collection.difficulty),
                      JoinWithCommas(std::views::iota(1, 100), formatPercentile));
}

std::string PercentilesJson(const std::vector<TimedCollection>& collections) {
  return R"({"DifficultyPercentilesList":[)" + JoinWithCommas(collections, PercentilesOfDifficultyJson) +
         "]}";
}

// --- puzzle of the day

constexpr std::size_t MaxPuzzlesOfTheDay = 366;
constexpr std::size_t LeaderboardBoundaries = 25;

// The leaderboard divides players into groups by their times. Returns the fraction of players who are faster
// than this boundary between two groups.
double FractionFasterThanBoundary(std::size_t index) {
  return index == 0 ? 0.005 : static_cast<double>(index) / LeaderboardBoundaries;
}

double SecondsAtBoundary(std::size_t index, double typicalSeconds) {
  return SecondsForFastest(FractionFasterThanBoundary(index), typicalSeconds);
}

// Chooses the puzzles of the day for one difficulty, evenly spread over all its levels.
std::string PuzzlesOfDifficultyJson(const TimedCollection& collection) {
  const SolvingTimes& solvingTimes = collection.solvingTimes;
  const std::size_t puzzleCount = std::min(solvingTimes.size(), MaxPuzzlesOfTheDay);
  const auto formatPuzzle = [&](std::size_t puzzle) {
    const std::size_t levelIndex = puzzle * solvingTimes.size() / puzzleCount, levelId = levelIndex + 1;
    const double typicalSeconds = solvingTimes[levelIndex];
    const double secondsOfFastestPlayer = SecondsAtBoundary(0, typicalSeconds);
    const double secondsOfSlowestPlayers = SecondsAtBoundary(LeaderboardBoundaries - 1, typicalSeconds);
    return base::Format(R"({{"Id":{0},"Difficulty":{1},"First":{2:0},"Last":{3:0}}})", levelId,
                        static_cast<int>(collection.difficulty), secondsOfFastestPlayer,
                        secondsOfSlowestPlayers);
  };
  return JoinWithCommas(IndicesUpTo(puzzleCount), formatPuzzle);
}

std::string PuzzlesOfTheDayJson(const std::vector<TimedCollection>& collections) {
  return "[" + JoinWithCommas(collections, PuzzlesOfDifficultyJson) + "]";
}

// The leaderboard divides players into groups by their times. Returns by how many percent the time at each
// boundary between two groups exceeds the time at the previous boundary. From these values and a puzzle's
// fastest time, the game calculates the boundaries for this puzzle.
std::string LeaderboardTimeIncreasesJson() {
  constexpr double ArbitraryTypicalSeconds = 1;  // doesn't affect the ratio of two times
  const auto formatIncreaseToNextBoundary = [](std::size_t i) {
    const double ratio =
        SecondsAtBoundary(i + 1, ArbitraryTypicalSeconds) / SecondsAtBoundary(i, ArbitraryTypicalSeconds);
    const double increaseInPercent = (ratio - 1) * 100;
    return base::Format("{0:0.##}", increaseInPercent);
  };
  return "[" + JoinWithCommas(IndicesUpTo(LeaderboardBoundaries - 1), formatIncreaseToNextBoundary) + "]";
}

// The leaderboard also shows the best time in a country. The game picks it at random from the times at the
// boundaries between the groups of players. Returns the probability of each boundary in percent, beginning
// with the fastest time. With these values, the best player in a country is usually nearly as fast as the
// best in the world.
std::string CountryRecordProbabilitiesJson() {
  constexpr std::array<int, LeaderboardBoundaries> PercentOfCountryRecordsAtBoundary{94, 5, 1};
  const auto formatNumber = [](int number) { return std::to_string(number); };
  return "[" + JoinWithCommas(PercentOfCountryRecordsAtBoundary, formatNumber) + "]";
}

// Returns the settings for the simulated leaderboard, which divides players into groups by their times.
std::string LeaderboardJson(const std::vector<TimedCollection>& collections) {
  const std::string increasesForAnyDifficulty = LeaderboardTimeIncreasesJson();
  const auto formatIncreases = [&](const TimedCollection& collection) {
    return base::Format(R"("{0}":{{"Values":{1}}})", base::NameOf(collection.difficulty),
                        increasesForAnyDifficulty);
  };
  return R"({"DiffData":{"ResultIncreaseByDifficulty":{)" + JoinWithCommas(collections, formatIncreases) +
         R"(}},"TopProbabilityData":{"probability":)" + CountryRecordProbabilitiesJson() + "}}";
}

void WritePuzzleOfTheDayTables(const base::Path& folder, const base::Path& assetsFolder,
                               const std::vector<TimedCollection>& collections) {
  const auto packTable = [&](const std::string& name, const std::optional<std::string>& json) {
    if (!json) throw std::runtime_error("cannot read the JSON file for the table " + name);
    PackTable(assetsFolder / "SudokuOfTheDay" / (name + ".vdr"), name, *json);
  };
  packTable("sotd_levels_data", PuzzlesOfTheDayJson(collections));
  packTable("sotd_countries", base::ReadText(folder / "puzzle_of_the_day/countries.json"));
  packTable("sotd_timeshare", base::ReadText(folder / "puzzle_of_the_day/hours.json"));
  WriteTable(assetsFolder / "levels/puzzle_of_the_day.json", LeaderboardJson(collections));
}

void WriteTimeLimits(const base::Path& assetsFolder, const std::vector<TimedCollection>& collections) {
  for (const TimedCollection& collection : collections) {
    if (!HasTimeLimits(collection.difficulty)) continue;
    const std::string fileName = base::Format("{0}.vdr", collection.difficultyName);
    PackTable(assetsFolder / "Android/DiffProgress" / fileName, "data",
              TimeLimitsJson(collection.solvingTimes));
  }
}

void WriteWinRates(const base::Path& assetsFolder, const std::vector<TimedCollection>& collections) {
  for (const TimedCollection& collection : collections)
    PackTable(assetsFolder / "Android/WinRate/Levels" / (collection.name + ".vdr"), collection.name,
              WinRatesJson(collection));
}

}  // namespace

int WriteTables(const base::Path& levelsFolder, const base::Path& assetsFolder) {
  const auto classic = ReadTimedCollections(levelsFolder, "classic");
  const auto killer = ReadTimedCollections(levelsFolder, "killer");
  WriteTimeLimits(assetsFolder, classic);
  WriteWinRates(assetsFolder, classic);
  WriteWinRates(assetsFolder, killer);
  WriteTable(assetsFolder / "levels/win_rates.json",
             base::Format(R"({{"FolderName":"Levels","Classic":{0},"Killer":{1}}})",
                          MeanWinRatesJson(classic), MeanWinRatesJson(killer)));
  WritePuzzleOfTheDayTables(levelsFolder, assetsFolder, classic);
  // Write this file last, because the build considers all tables complete as soon as it exists.
  WriteTable(
      assetsFolder / "levels/percentiles.json",
      base::Format(R"({{"Classic":{0},"Killer":{1}}})", PercentilesJson(classic), PercentilesJson(killer)));
  return 0;
}

}  // namespace make_levels
