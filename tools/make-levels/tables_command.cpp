#include <algorithm>
#include <array>
#include <stdexcept>

#include "base/text.h"
#include "base/vdr/vdr_packer.h"
#include "tools/make-levels/commands.h"
#include "tools/make-levels/player_model.h"

namespace make_levels {
namespace {

using Times = std::vector<double>;  // typical seconds for each level, indexed by id − 1

// The typical times of all levels of one difficulty.
struct TimedCollection {
  NamedDifficulty difficulty;
  std::string name;  // for example "classic_easy"
  Times levelTimes;
  Times dailyLevelTimes;
};

Times CalculateTimes(const base::Path& folder, std::string_view kindName, const NamedDifficulty& difficulty) {
  const LevelKind& kind = *std::ranges::find(LevelKinds, kindName, &LevelKind::folder);
  const Collection collection = ReadCollection(folder, kind, difficulty);
  Times times;
  for (const Level& level : collection.levels) times.push_back(TypicalSeconds(collection.stepNames, level));
  return times;
}

std::vector<TimedCollection> ReadTimedCollections(const base::Path& folder, std::string_view kindName) {
  const bool hasDailyLevels = kindName == "classic";
  std::vector<TimedCollection> collections;
  for (const NamedDifficulty& difficulty : Difficulties) {
    Times levelTimes = CalculateTimes(folder, kindName, difficulty);
    if (levelTimes.empty()) continue;
    collections.push_back(
        {.difficulty = difficulty,
         .name = base::Format("{0}_{1}", kindName, difficulty.name),
         .levelTimes = std::move(levelTimes),
         .dailyLevelTimes = hasDailyLevels ? CalculateTimes(folder, "daily", difficulty) : Times()});
  }
  return collections;
}

// Calls `toText` with each index from 0 to `count` − 1, and joins the results with commas.
template <class ToText>
std::string JoinWithCommas(std::size_t count, ToText toText) {
  std::string joined;
  for (std::size_t i = 0; i < count; ++i) joined.append(i > 0 ? "," : "").append(toText(i));
  return joined;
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

std::string TimeLimitsJson(const Times& levelTimes) {
  const auto formatTimeLimit = [&](std::size_t i) { return std::to_string(TimeLimitMinutes(levelTimes[i])); };
  return "[" + JoinWithCommas(levelTimes.size(), formatTimeLimit) + "]";
}

// Extreme and Legend levels don't have their own time limits. The game uses the same default for all of them.
bool HasTimeLimits(base::LevelDifficulty difficulty) {
  return difficulty != base::LevelDifficulty::Extreme && difficulty != base::LevelDifficulty::Legend;
}

// For each id, returns the win rates of the normal level (`WinRate`), the daily challenge (`WinRateDc`) and
// the event level (`WinRateLo`) with this id. `WinRateDc` is 0 if there is no such daily challenge.
std::string WinRatesJson(const TimedCollection& collection) {
  const auto formatWinRates = [&](std::size_t i) {
    const double winRate = WinRate(collection.levelTimes[i]);
    const bool hasDailyLevel = i < collection.dailyLevelTimes.size();
    const double dailyWinRate = hasDailyLevel ? WinRate(collection.dailyLevelTimes[i]) : 0;
    return base::Format(R"({{"Id":{0},"WinRate":{1:0.#},"WinRateDc":{2:0.#},"WinRateLo":{1:0.#}}})", i + 1,
                        winRate, dailyWinRate);
  };
  return R"({"WinRateSequence":[)" + JoinWithCommas(collection.levelTimes.size(), formatWinRates) + "]}";
}

double MeanWinRate(const Times& levelTimes) {
  if (levelTimes.empty()) return 0;
  double sum = 0;
  for (const double seconds : levelTimes) sum += WinRate(seconds);
  return sum / static_cast<double>(levelTimes.size());
}

std::string MeanWinRatesJson(const std::vector<TimedCollection>& collections) {
  const auto formatMeans = [&](std::size_t i) {
    const TimedCollection& collection = collections[i];
    return base::Format(
        R"("{0}":{{"MeanValueDefault":{1:0.#},"MeanValueDc":{2:0.#},"MeanValueLo":{1:0.#},"DataFilePath":"{3}"}})",
        base::NameOf(collection.difficulty.difficulty), MeanWinRate(collection.levelTimes),
        MeanWinRate(collection.dailyLevelTimes), collection.name);
  };
  return "{" + JoinWithCommas(collections.size(), formatMeans) + "}";
}

// For each difficulty, returns the 1st to 99th percentiles of the time that players need for a typical level,
// in seconds.
std::string PercentilesJson(const std::vector<TimedCollection>& collections) {
  constexpr std::size_t PercentileCount = 99;
  const auto formatPercentiles = [&](std::size_t i) {
    Times levelTimes = collections[i].levelTimes;
    std::ranges::sort(levelTimes);
    const double medianTime = levelTimes[levelTimes.size() / 2];
    const auto formatPercentile = [medianTime](std::size_t index) {
      const std::size_t percentile = index + 1;
      return base::Format(R"({{"Percentile":{0},"Value":{1:0}}})", percentile,
                          SecondsForFastest(static_cast<double>(percentile) / 100, medianTime));
    };
    return base::Format(R"({{"Difficulty":"{0}","Percentiles":[{1}]}})",
                        base::NameOf(collections[i].difficulty.difficulty),
                        JoinWithCommas(PercentileCount, formatPercentile));
  };
  return R"({"DifficultyPercentilesList":[)" + JoinWithCommas(collections.size(), formatPercentiles) + "]}";
}

// --- puzzle of the day

constexpr std::size_t MaxPuzzlesOfTheDay = 366;
constexpr std::size_t ScoreBoundaries = 25;

// The leaderboard divides players into groups by their times. Returns the fraction of players who are faster
// than this boundary between two groups.
double FractionFasterThanBoundary(std::size_t index) {
  return index == 0 ? 0.005 : static_cast<double>(index) / ScoreBoundaries;
}

double SecondsAtBoundary(std::size_t index, double typicalSeconds) {
  return SecondsForFastest(FractionFasterThanBoundary(index), typicalSeconds);
}

// Chooses the puzzles of the day for each difficulty, evenly spread over all its levels.
std::string PuzzlesOfTheDayJson(const std::vector<TimedCollection>& collections) {
  const auto formatPuzzles = [&](std::size_t i) {
    const Times& levelTimes = collections[i].levelTimes;
    const std::size_t puzzleCount = std::min(levelTimes.size(), MaxPuzzlesOfTheDay);
    return JoinWithCommas(puzzleCount, [&](std::size_t puzzle) {
      const std::size_t levelIndex = puzzle * levelTimes.size() / puzzleCount;
      const double typicalSeconds = levelTimes[levelIndex];
      return base::Format(R"({{"Id":{0},"Difficulty":{1},"First":{2:0},"Last":{3:0}}})", levelIndex + 1,
                          static_cast<int>(collections[i].difficulty.difficulty),
                          SecondsAtBoundary(0, typicalSeconds),
                          SecondsAtBoundary(ScoreBoundaries - 1, typicalSeconds));
    });
  };
  return "[" + JoinWithCommas(collections.size(), formatPuzzles) + "]";
}

// Returns the leaderboard settings, such as the percentage by which the time increases from each boundary to
// the next.
std::string LeaderboardJson(const std::vector<TimedCollection>& collections) {
  const auto formatIncreaseToNextBoundary = [](std::size_t i) {
    const double factor = SecondsAtBoundary(i + 1, 1) / SecondsAtBoundary(i, 1);
    return base::Format("{0:0.##}", (factor - 1) * 100);
  };
  const std::string increases = JoinWithCommas(ScoreBoundaries - 1, formatIncreaseToNextBoundary);
  const auto formatIncreases = [&](std::size_t i) {
    return base::Format(R"("{0}":{{"Values":[{1}]}})", base::NameOf(collections[i].difficulty.difficulty),
                        increases);
  };
  // With these weights, the best player in a country is usually nearly as fast as the best in the world.
  constexpr std::array<int, ScoreBoundaries> Weights{94, 5, 1};
  const auto formatWeight = [&](std::size_t i) { return std::to_string(Weights[i]); };
  return R"({"DiffData":{"ResultIncreaseByDifficulty":{)" +
         JoinWithCommas(collections.size(), formatIncreases) + R"(}},"TopProbabilityData":{"probability":[)" +
         JoinWithCommas(Weights.size(), formatWeight) + "]}}";
}

void WritePuzzleOfTheDayTables(const base::Path& folder, const base::Path& assetsFolder,
                               const std::vector<TimedCollection>& collections) {
  const auto packTable = [&](const std::string& name, const std::optional<std::string>& json) {
    if (!json) throw std::runtime_error(name + ": its source cannot be read");
    PackTable(assetsFolder / "SudokuOfTheDay" / (name + ".vdr"), name, *json);
  };
  packTable("sotd_levels_data", PuzzlesOfTheDayJson(collections));
  packTable("sotd_countries", base::ReadText(folder / "puzzle_of_the_day/countries.json"));
  packTable("sotd_timeshare", base::ReadText(folder / "puzzle_of_the_day/hours.json"));
  WriteTable(assetsFolder / "levels/puzzle_of_the_day.json", LeaderboardJson(collections));
}

void WriteTimeLimits(const base::Path& assetsFolder, const std::vector<TimedCollection>& collections) {
  for (const TimedCollection& collection : collections) {
    if (!HasTimeLimits(collection.difficulty.difficulty)) continue;
    const std::string fileName = base::Format("{0}.vdr", collection.difficulty.name);
    PackTable(assetsFolder / "Android/DiffProgress" / fileName, "data",
              TimeLimitsJson(collection.levelTimes));
  }
}

void WriteWinRates(const base::Path& assetsFolder, const std::vector<TimedCollection>& collections) {
  for (const TimedCollection& collection : collections)
    PackTable(assetsFolder / "Android/WinRate/Levels" / (collection.name + ".vdr"), collection.name,
              WinRatesJson(collection));
}

}  // namespace

int WriteTables(const base::Path& folder, const base::Path& assetsFolder) {
  const auto classic = ReadTimedCollections(folder, "classic");
  const auto killer = ReadTimedCollections(folder, "killer");
  WriteTimeLimits(assetsFolder, classic);
  WriteWinRates(assetsFolder, classic);
  WriteWinRates(assetsFolder, killer);
  WriteTable(assetsFolder / "levels/win_rates.json",
             base::Format(R"({{"FolderName":"Levels","Classic":{0},"Killer":{1}}})",
                          MeanWinRatesJson(classic), MeanWinRatesJson(killer)));
  WritePuzzleOfTheDayTables(folder, assetsFolder, classic);
  // Write this file last, because the build considers all tables complete as soon as it exists.
  WriteTable(
      assetsFolder / "levels/percentiles.json",
      base::Format(R"({{"Classic":{0},"Killer":{1}}})", PercentilesJson(classic), PercentilesJson(killer)));
  return 0;
}

}  // namespace make_levels
