/*
 * Holds the average rates and searches packages for the rates of single levels. Parse fills one
 * table for each of Classic and Killer, in which an entry can also name the package with the rates
 * of its levels. The other methods only read these tables. FindLevelWinRate doesn't use them and
 * works on the text of a package that the caller has loaded.
 */
#include "features/win_rate/rules/win_rate_storage.h"

#include <algorithm>

#include "core/json/json.h"

namespace win_rate {
namespace {
// The rates start at 0, which the controller treats as unknown.
struct LevelWinRateReduced {
  int Id = 0;
  float WinRate = 0;
  float WinRateDc = 0;
  float WinRateLo = 0;
};
}  // namespace
}  // namespace win_rate

template <>
struct core::JsonRecord<win_rate::LevelWinRateReduced> {
  using Data = win_rate::LevelWinRateReduced;
  static constexpr std::tuple Fields{JsonField{"Id", &Data::Id}, JsonField{"WinRate", &Data::WinRate},
                                     JsonField{"WinRateDc", &Data::WinRateDc},
                                     JsonField{"WinRateLo", &Data::WinRateLo}};
};

template <>
struct core::JsonRecord<win_rate::WinRateReducedData> {
  using Data = win_rate::WinRateReducedData;
  static constexpr std::tuple Fields{
      JsonField{"MeanValueDefault", &Data::MeanValueDefault}, JsonField{"MeanValueDc", &Data::MeanValueDc},
      JsonField{"MeanValueLo", &Data::MeanValueLo}, JsonField{"DataFilePath", &Data::DataFilePath}};
};

template <>
struct core::JsonRecord<win_rate::WinRateStorageReduced> {
  using Data = win_rate::WinRateStorageReduced;
  static constexpr std::tuple Fields{JsonField{"FolderName", &Data::Folder},
                                     JsonField{"Classic", &Data::Classic},
                                     JsonField{"Killer", &Data::Killer}};
};

namespace win_rate {

using base::GameMode;
using base::GameType;
using base::LevelDifficulty;

namespace {
// LiveOps and EventsLimited share the event rate. Other types except the daily challenge get the
// ordinary one.
float SelectRate(GameType gameType, float ordinary, float daily, float event) {
  if (gameType == GameType::LiveOps || gameType == GameType::EventsLimited) return event;
  return gameType == GameType::DailyChallenge ? daily : ordinary;
}

// The result points into the table, so it must not be kept longer than the table. It is null if
// the difficulty has no entry.
const WinRateReducedData* FindEntry(const WinRateStorageReduced::Table& table, LevelDifficulty difficulty) {
  const auto entry = table.find(difficulty);
  return entry == table.end() ? nullptr : &entry->second;
}
}  // namespace

std::optional<WinRateStorageReduced> WinRateStorageReduced::Parse(std::string_view json) {
  return core::FromJson<WinRateStorageReduced>(json);
}

std::vector<std::string> WinRateStorageReduced::GetAllFileNames() const {
  std::vector<std::string> packagePaths;
  for (const Table* table : {&Classic, &Killer})
    for (const auto& [difficulty, rates] : *table) {
      if (rates.DataFilePath.empty()) continue;
      const std::string path = (base::Path(Folder) / rates.DataFilePath).string();
      // Several entries may name the same package, but its path is listed once.
      const bool isListed = std::ranges::count(packagePaths, path) > 0;
      if (!isListed) packagePaths.push_back(path);
    }
  return packagePaths;
}

// Modes other than Killer read Classic. The result is empty both for a missing entry and for an
// entry without a file, and GetWinRate uses the average in either case.
std::string WinRateStorageReduced::GetFileName(GameMode mode, LevelDifficulty difficulty) const {
  const auto* entry = FindEntry(mode == GameMode::Killer ? Killer : Classic, difficulty);
  return entry ? entry->DataFilePath : std::string();
}

float WinRateStorageReduced::GetMeanValue(GameMode mode, GameType gameType,
                                          LevelDifficulty difficulty) const {
  if (const auto* entry = FindEntry(mode == GameMode::Killer ? Killer : Classic, difficulty))
    return SelectRate(gameType, entry->MeanValueDefault, entry->MeanValueDc, entry->MeanValueLo);
  // Reached if the mode has no entry for this difficulty. A Killer level then gets the ordinary
  // Classic average, even in a daily challenge or an event. The Killer table is used here only if
  // Classic is empty.
  const auto* fallbackEntry = FindEntry(Classic.empty() ? Killer : Classic, difficulty);
  return fallbackEntry ? fallbackEntry->MeanValueDefault : UnknownWinRate;
}

float FindLevelWinRate(std::string_view json, int levelId, GameType gameType) {
  // Only parse the objects that contain the level's number. Parsing all 2,000 would delay the start of the
  // level.
  const std::string wantedId = std::to_string(levelId);
  for (auto start = json.find('{'); start != json.npos; start = json.find('{', start + 1)) {
    // The next closing brace ends the record, because a level holds only plain numbers and no
    // nested objects.
    const std::size_t end = json.find('}', start) + 1;
    const std::string_view levelJson = json.substr(start, end - start);
    // A match in the text is only a hint: a search for 12 also stops at level 112 or at a rate of
    // 0.12, so the parsed Id decides below.
    const bool mayBeWantedLevel = levelJson.find(wantedId) != levelJson.npos;
    if (!mayBeWantedLevel) continue;
    const auto level = core::FromJson<LevelWinRateReduced>(levelJson);
    if (level && level->Id == levelId)
      return SelectRate(gameType, level->WinRate, level->WinRateDc, level->WinRateLo);
  }
  return UnknownWinRate;
}

}  // namespace win_rate
