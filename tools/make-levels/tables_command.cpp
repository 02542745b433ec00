#include <algorithm>
#include <array>
#include <numeric>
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
  Times levels;
  Times dailyLevels;
};

Times ReadTimes(const base::Path& folder, std::string_view shelf, const NamedDifficulty& difficulty) {
  const Collection collection =
      ReadCollection(folder, *std::ranges::find(LevelKinds, shelf, &LevelKind::folder), difficulty);
  Times times;
  for (const Level& level : collection.levels) times.push_back(TypicalSeconds(collection.stepNames, level));
  return times;
}

std::vector<TimedCollection> ReadMode(const base::Path& folder, std::string_view shelf) {
  std::vector<TimedCollection> mode;
  for (const NamedDifficulty& difficulty : Difficulties) {
    Times levels = ReadTimes(folder, shelf, difficulty);
    if (levels.empty()) continue;
    mode.push_back({difficulty, base::Format("{0}_{1}", shelf, difficulty.name), std::move(levels),
                    shelf == "classic" ? ReadTimes(folder, "daily", difficulty) : Times()});
  }
  return mode;
}

template <class Write>
std::string Joined(std::size_t count, Write write) {
  std::string text;
  for (std::size_t i = 0; i < count; ++i) text.append(i ? "," : "").append(write(i));
  return text;
}

void WriteTable(const base::Path& file, const std::string& json) {
  if (!base::MakeFolder(file.parent_path()) || !base::WriteFileSafely(file, json))
    throw std::runtime_error(file.string() + ": cannot be written");
}

void PackTable(const base::Path& file, const std::string& resource, const std::string& json) {
  base::MakeFolder(file.parent_path());
  std::string failure;
  if (!base::PackResources({{resource, base::Bytes(json.begin(), json.end())}}, file, true, failure))
    throw std::runtime_error(failure);
}

std::string TimeLimitsJson(const Times& levels) {
  return "[" +
         Joined(levels.size(), [&](std::size_t i) { return std::to_string(TimeLimitMinutes(levels[i])); }) +
         "]";
}

// Returns true if each level of this difficulty has its own time limit. For Extreme and Legend, the game uses
// the same limit for all levels.
bool HasTimeLimits(base::LevelDifficulty difficulty) {
  return difficulty != base::LevelDifficulty::Extreme && difficulty != base::LevelDifficulty::Legend;
}

// Returns the win rates of ordinary levels (`WinRate`), daily challenges (`WinRateDc`) and events
// (`WinRateLo`). Events use the ordinary levels, so their rates are the same. `WinRateDc` is 0 if there is no
// daily challenge with this id.
std::string WinRatesJson(const TimedCollection& collection) {
  const auto level = [&](std::size_t i) {
    return base::Format(R"({{"Id":{0},"WinRate":{1:0.#},"WinRateDc":{2:0.#},"WinRateLo":{1:0.#}}})", i + 1,
                        WinRate(collection.levels[i]),
                        i < collection.dailyLevels.size() ? WinRate(collection.dailyLevels[i]) : 0);
  };
  return R"({"WinRateSequence":[)" + Joined(collection.levels.size(), level) + "]}";
}

double MeanWinRate(const Times& levels) {
  const auto add = [](double sum, double seconds) { return sum + WinRate(seconds); };
  return levels.empty()
             ? 0
             : std::accumulate(levels.begin(), levels.end(), 0.0, add) / static_cast<double>(levels.size());
}

std::string MeansJson(const std::vector<TimedCollection>& mode) {
  const auto entry = [&](std::size_t i) {
    return base::Format(
        R"("{0}":{{"MeanValueDefault":{1:0.#},"MeanValueDc":{2:0.#},"MeanValueLo":{1:0.#},"DataFilePath":"{3}"}})",
        base::NameOf(mode[i].difficulty.difficulty), MeanWinRate(mode[i].levels),
        MeanWinRate(mode[i].dailyLevels), mode[i].name);
  };
  return "{" + Joined(mode.size(), entry) + "}";
}

// For each difficulty, returns the number of seconds in which the fastest 1 to 99 percent of the players
// finish a typical level. This is the level with the median time.
std::string PercentilesJson(const std::vector<TimedCollection>& mode) {
  const auto table = [&](std::size_t i) {
    Times levels = mode[i].levels;
    std::ranges::sort(levels);
    const auto entry = [median = levels[levels.size() / 2]](std::size_t at) {
      return base::Format(R"({{"Percentile":{0},"Value":{1:0}}})", at + 1,
                          SecondsOfFastest(static_cast<double>(at + 1) / 100, median));
    };
    return base::Format(R"({{"Difficulty":"{0}","Percentiles":[{1}]}})",
                        base::NameOf(mode[i].difficulty.difficulty), Joined(99, entry));
  };
  return R"({"DifficultyPercentilesList":[)" + Joined(mode.size(), table) + "]}";
}

// --- puzzle of the day

constexpr std::size_t MaxDayLevels = 366;
constexpr std::size_t ScoreBoundaries = 25;

// The leaderboard is divided into groups of players by their times. Returns the fraction of players who are
// faster than the boundary with this index. Players before the first boundary are on the podium.
double ShareOfBoundary(std::size_t index) {
  return index == 0 ? 0.005 : static_cast<double>(index) / ScoreBoundaries;
}

// Chooses up to 366 puzzles of the day for each difficulty, evenly spread over all its levels.
std::string DayLevelsJson(const std::vector<TimedCollection>& mode) {
  const auto rows = [&](std::size_t i) {
    const Times& levels = mode[i].levels;
    const std::size_t count = std::min(levels.size(), MaxDayLevels);
    return Joined(count, [&](std::size_t row) {
      const std::size_t at = row * levels.size() / count;
      return base::Format(R"({{"Id":{0},"Difficulty":{1},"First":{2:0},"Last":{3:0}}})", at + 1,
                          static_cast<int>(mode[i].difficulty.difficulty),
                          SecondsOfFastest(ShareOfBoundary(0), levels[at]),
                          SecondsOfFastest(ShareOfBoundary(ScoreBoundaries - 1), levels[at]));
    });
  };
  return "[" + Joined(mode.size(), rows) + "]";
}

// Returns the increase in times from each boundary of the leaderboard to the next, in percent. In the player
// model, it is the same for all levels. With these `Weights`, the best player of a country is usually nearly
// as fast as the best player in the world.
std::string LeaderboardJson(const std::vector<TimedCollection>& mode) {
  const std::string increases = Joined(ScoreBoundaries - 1, [](std::size_t i) {
    const double factor =
        SecondsOfFastest(ShareOfBoundary(i + 1), 1) / SecondsOfFastest(ShareOfBoundary(i), 1);
    return base::Format("{0:0.##}", (factor - 1) * 100);
  });
  const auto entry = [&](std::size_t i) {
    return base::Format(R"("{0}":{{"Values":[{1}]}})", base::NameOf(mode[i].difficulty.difficulty),
                        increases);
  };
  constexpr std::array<int, ScoreBoundaries> Weights{94, 5, 1};
  return R"({"DiffData":{"ResultIncreaseByDifficulty":{)" + Joined(mode.size(), entry) +
         R"(}},"TopProbabilityData":{"probability":[)" +
         Joined(Weights.size(), [&](std::size_t i) { return std::to_string(Weights[i]); }) + "]}}";
}

void WriteDayTables(const base::Path& folder, const base::Path& assets,
                    const std::vector<TimedCollection>& mode) {
  const auto pack = [&](const std::string& name, const std::optional<std::string>& json) {
    if (!json) throw std::runtime_error(name + ": its source cannot be read");
    PackTable(assets / "SudokuOfTheDay" / (name + ".vdr"), name, *json);
  };
  pack("sotd_levels_data", DayLevelsJson(mode));
  pack("sotd_countries", base::ReadText(folder / "puzzle_of_the_day/countries.json"));
  pack("sotd_timeshare", base::ReadText(folder / "puzzle_of_the_day/hours.json"));
  WriteTable(assets / "levels/puzzle_of_the_day.json", LeaderboardJson(mode));
}

}  // namespace

int WriteTables(const base::Path& folder, const base::Path& assets) {
  const auto classic = ReadMode(folder, "classic");
  const auto killer = ReadMode(folder, "killer");
  for (const TimedCollection& collection : classic)
    if (HasTimeLimits(collection.difficulty.difficulty))
      PackTable(assets / "Android/DiffProgress" / base::Format("{0}.vdr", collection.difficulty.name), "data",
                TimeLimitsJson(collection.levels));
  for (const auto* mode : {&classic, &killer})
    for (const TimedCollection& collection : *mode)
      PackTable(assets / "Android/WinRate/Levels" / (collection.name + ".vdr"), collection.name,
                WinRatesJson(collection));
  WriteTable(assets / "levels/win_rates.json",
             base::Format(R"({{"FolderName":"Levels","Classic":{0},"Killer":{1}}})", MeansJson(classic),
                          MeansJson(killer)));
  WriteDayTables(folder, assets, classic);
  // Write this file last, because the build considers all tables complete as soon as it exists.
  WriteTable(
      assets / "levels/percentiles.json",
      base::Format(R"({{"Classic":{0},"Killer":{1}}})", PercentilesJson(classic), PercentilesJson(killer)));
  return 0;
}

}  // namespace make_levels
