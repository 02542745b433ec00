// Each leaderboard starts with 28 entries whose times increase in random steps. The first entry's time
// improves every hour, so the leaderboard becomes faster during the day. If the player isn't among the first
// three, the player becomes the fourth entry, and the 24 entries below get new, slightly slower times.
// Finally, the country's entries are added to the global leaderboard.
#include "features/puzzle_of_the_day/leaderboard/leaderboard_simulation.h"

#include <cmath>
#include <deque>

#include "base/seeded_random.h"
#include "features/puzzle_of_the_day/clock/day_timestamp.h"
#include "features/puzzle_of_the_day/leaderboard/name_generator.h"
#include "features/puzzle_of_the_day/leaderboard/score_segments.h"

namespace puzzle_of_the_day {
namespace {

constexpr int EntryCount = 28;
constexpr int HoursInDay = 24;
constexpr int WorldDifferenceMax = 100;
constexpr float CountryDifferenceMax = 150;
constexpr int MillisecondsInHour = 3'600'000;
constexpr int MillisecondsInSecond = 1000;
constexpr int MillisecondsInHundredth = 10;

class Simulation {
 public:
  explicit Simulation(const SimulatedDay& day) : _day(day) {}

  void UpdateLeaderboard(const LeaderboardData& leaderboard) {
    const int maxTimeStep =
        leaderboard.IsGlobal() ? WorldDifferenceMax : GetPlaceDifferenceMax(_day.CountryShare);
    Entries entries = CreateEntries(leaderboard, maxTimeStep);
    const bool isPlayerInTop = TryPlaceInTop(entries, leaderboard.Type);
    if (!isPlayerInTop) {
      const int thirdTime = entries[TopSpots - 1]->Time;
      const int place =
          GeneratePlayerPosition(_day.SegmentBoundaries, leaderboard.TotalUsers, _day.PlayerTime, thirdTime);
      PlacePlayer(entries[TopSpots], leaderboard.Type, place);
      UpdateNeighbourTimes(entries, maxTimeStep);
    }
    for (LeaderboardPlayerData* entry : entries) AssignName(*entry);
  }

  // Simulated players with the same time also have the same name, so only return one of them.
  std::vector<LeaderboardPlayerData> GetEntries(LeaderboardType type) const {
    std::vector<LeaderboardPlayerData> players;
    for (const LeaderboardPlayerData* entry : _usedEntries)
      if (entry->GetPlace(type).Enabled) players.push_back(*entry);
    const auto getTimeWithPlayerFirst = [](const LeaderboardPlayerData& entry) {
      return std::pair(entry.Time, !entry.IsPlayer);
    };
    std::ranges::stable_sort(players, {}, getTimeWithPlayerFirst);
    const auto isSame = [](const auto& a, const auto& b) {
      return a.Time == b.Time && a.IsPlayer == b.IsPlayer;
    };
    players.erase(std::unique(players.begin(), players.end(), isSame), players.end());
    return players;
  }

 private:
  using Entries = std::vector<LeaderboardPlayerData*>;

  static int MakeTimeStep(base::SeededRandom& random, int maxTimeStep) {
    return random.Next(1, maxTimeStep) * MillisecondsInHundredth;
  }

  Entries CreateEntries(const LeaderboardData& leaderboard, int maxTimeStep) {
    base::SeededRandom random(_day.DaySeed);
    const int bestTimeInSeconds =
        leaderboard.IsGlobal() ? static_cast<int>(_day.SegmentBoundaries.front()) : _day.BestTimeInCountry;
    int time = bestTimeInSeconds * MillisecondsInSecond;
    for (int hour = _day.Hour; hour < HoursInDay; ++hour) time += MakeTimeStep(random, maxTimeStep);
    Entries entries;
    while (std::ssize(entries) < EntryCount) {
      entries.push_back(&GetExistingOrAdd(time));
      entries.back()->Enable(leaderboard.Type);
      time += MakeTimeStep(random, maxTimeStep);
    }
    return entries;
  }

  LeaderboardPlayerData& GetExistingOrAdd(int time) {
    for (LeaderboardPlayerData* entry : _usedEntries)
      if (entry->Time == time && !entry->IsPlayer) return *entry;
    _usedEntries.push_back(&_entryStorage.emplace_back(LeaderboardPlayerData{.Time = time}));
    return *_usedEntries.back();
  }

  bool TryPlaceInTop(Entries& entries, LeaderboardType type) {
    for (std::size_t i = 0; i < TopSpots; ++i) {
      const bool isFasterThanPlayer = entries[i]->Time < _day.PlayerTime;
      if (isFasterThanPlayer) continue;
      PlacePlayer(entries[i], type, static_cast<int>(i) + 1);
      return true;
    }
    return false;
  }

  // Puts the player into `slot`. Both leaderboards share the player's entry, which the first call creates.
  void PlacePlayer(LeaderboardPlayerData*& slot, LeaderboardType type, int place) {
    if (_player) {
      std::erase(_usedEntries, slot);
      slot = _player;
    } else {
      _player = slot;
    }
    _player->IsPlayer = true;
    _player->Time = _day.PlayerTime;
    _player->GetPlace(type).Place = place;
    _player->Enable(type);
  }

  // Times of one hour or more are shown without hundredths of a second. Use larger steps between them, so
  // that they don't look the same.
  void UpdateNeighbourTimes(const Entries& entries, int maxTimeStep) const {
    base::SeededRandom random(_day.DaySeed);
    int time = _day.PlayerTime;
    for (LeaderboardPlayerData* entry : std::span(entries).subspan(TopSpots + 1)) {
      constexpr int LargeStepFactor = 60;
      const int stepFactor = time >= MillisecondsInHour ? LargeStepFactor : 1;
      time += MakeTimeStep(random, maxTimeStep) * stepFactor;
      entry->Time = time;
    }
  }

  void AssignName(LeaderboardPlayerData& entry) {
    constexpr std::int64_t SeedsPerMillisecond = 1000;
    base::SeededRandom random(ToSeed(_day.DaySeed + entry.Time * SeedsPerMillisecond));
    entry.Name = entry.IsPlayer ? "Me" : NameGenerator::Generate(random, entry.Time, &_usedNames);
  }

  const SimulatedDay& _day;
  std::deque<LeaderboardPlayerData> _entryStorage;
  Entries _usedEntries;
  LeaderboardPlayerData* _player = nullptr;
  NameGenerator::Names _usedNames;
};

using Players = std::vector<LeaderboardPlayerData>;

void MovePlayerBelowTop(Players& players) {
  const auto playerEntry = std::ranges::find_if(players, &LeaderboardPlayerData::IsPlayer);
  const LeaderboardPlayerData player = *playerEntry;
  players.erase(playerEntry);
  players.insert(players.begin() + TopSpots, player);
}

void RemoveFasterEntriesBelowPlayer(Players& players) {
  const auto playerEntry = std::ranges::find_if(players, &LeaderboardPlayerData::IsPlayer);
  const auto isNotSlower = [playerTime = playerEntry->Time](const LeaderboardPlayerData& entry) {
    return entry.Time <= playerTime;
  };
  players.erase(std::remove_if(playerEntry + 1, players.end(), isNotSlower), players.end());
}

// Numbers the simulated players from the top. Below the player, continues from the player's place.
void UpdatePlacesOfSimulatedPlayers(LeaderboardData& leaderboard) {
  int previousPlace = 0;
  for (LeaderboardPlayerData& entry : leaderboard.Players) {
    int& place = entry.GetPlace(leaderboard.Type).Place;
    if (!entry.IsPlayer) place = previousPlace + 1;
    previousPlace = place;
  }
}

// Assigns the places. If the player isn't in the first three, moves the player's entry directly below them.
void UpdatePlaces(LeaderboardData& leaderboard) {
  Players& players = leaderboard.Players;
  const bool wasInTop = leaderboard.IsPlayerInTop();
  if (wasInTop) {
    const auto playerEntry = std::ranges::find_if(players, &LeaderboardPlayerData::IsPlayer);
    const int placeByTime = static_cast<int>(playerEntry - players.begin()) + 1;
    playerEntry->GetPlace(leaderboard.Type).Place = placeByTime;
  }
  const bool isStillInTop = leaderboard.IsPlayerInTop();
  if (!isStillInTop) {
    MovePlayerBelowTop(players);
    // The global leaderboard also contains the country's entries, which may be faster than the player.
    if (leaderboard.IsGlobal()) RemoveFasterEntriesBelowPlayer(players);
  }
  UpdatePlacesOfSimulatedPlayers(leaderboard);
}

}  // namespace

int GetPlaceDifferenceMax(float countryShare) {
  if (countryShare <= 0) return static_cast<int>(CountryDifferenceMax);
  return static_cast<int>(
      std::clamp(std::floor(WorldDifferenceMax / countryShare), 1.f, CountryDifferenceMax));
}

void SimulateLeaderboards(const SimulatedDay& day, LeaderboardData& global, LeaderboardData& local) {
  Simulation simulation(day);
  simulation.UpdateLeaderboard(global);
  simulation.UpdateLeaderboard(local);
  for (LeaderboardData* leaderboard : {&global, &local}) {
    leaderboard->Players = simulation.GetEntries(leaderboard->Type);
    UpdatePlaces(*leaderboard);
  }
}

}  // namespace puzzle_of_the_day
