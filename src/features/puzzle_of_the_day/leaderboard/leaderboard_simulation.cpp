// Each leaderboard starts with 28 entries whose times increase in random steps. The first entry's time
// improves every hour, so the leaderboard becomes faster during the day. If the player isn't among the first
// three, the player becomes the fourth entry, and the 24 entries below get new, slightly slower times.
// Finally, the country's entries are added to the global leaderboard.
#include "features/puzzle_of_the_day/leaderboard/leaderboard_simulation.h"

#include <cmath>
#include <functional>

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

using Players = std::vector<LeaderboardPlayerData>;

int GetMaxTimeStep(const SimulatedDay& day, LeaderboardType type) {
  return type == LeaderboardType::Global ? WorldDifferenceMax : GetPlaceDifferenceMax(day.CountryShare);
}

int MakeTimeStep(base::SeededRandom& random, int maxTimeStep) {
  return random.Next(1, maxTimeStep) * MillisecondsInHundredth;
}

std::vector<int> CreateTimes(const SimulatedDay& day, LeaderboardType type) {
  base::SeededRandom random(day.DaySeed);
  const int maxTimeStep = GetMaxTimeStep(day, type);
  const int bestTimeInSeconds = type == LeaderboardType::Global
                                    ? static_cast<int>(day.SegmentBoundaries.front())
                                    : day.BestTimeInCountry;
  int time = bestTimeInSeconds * MillisecondsInSecond;
  for (int hour = day.Hour; hour < HoursInDay; ++hour) time += MakeTimeStep(random, maxTimeStep);
  std::vector<int> times;
  while (std::ssize(times) < EntryCount) {
    times.push_back(time);
    time += MakeTimeStep(random, maxTimeStep);
  }
  return times;
}

// Calculates new times for the entries below the player. Times of one hour or more are shown without
// hundredths of a second. Use larger steps between them, so that they don't look the same.
void UpdateNeighbourTimes(const SimulatedDay& day, int maxTimeStep, std::span<int> neighbourTimes) {
  base::SeededRandom random(day.DaySeed);
  int time = day.PlayerTime;
  for (int& neighbourTime : neighbourTimes) {
    constexpr int LargeStepFactor = 60;
    const int stepFactor = time >= MillisecondsInHour ? LargeStepFactor : 1;
    time += MakeTimeStep(random, maxTimeStep) * stepFactor;
    neighbourTime = time;
  }
}

// Replaces one of the simulated players by the real one: the first one among the top three who isn't faster,
// otherwise the fourth. `usedNames` contains a name for each time, so that a simulated player with the same
// time on both leaderboards also has the same name.
Players CreatePlayers(const SimulatedDay& day, const LeaderboardData& leaderboard, std::vector<int> times,
                      NameGenerator::Names& usedNames) {
  const auto isFasterThanPlayer = [&day](int time) { return time < day.PlayerTime; };
  const auto top = std::span(times).first<TopSpots>();
  const auto playerIndex =
      static_cast<std::size_t>(std::ranges::find_if_not(top, isFasterThanPlayer) - top.begin());
  int place = static_cast<int>(playerIndex) + 1;
  if (playerIndex == TopSpots) {
    place = GeneratePlayerPosition(day.SegmentBoundaries, leaderboard.TotalUsers, day.PlayerTime, top.back());
    UpdateNeighbourTimes(day, GetMaxTimeStep(day, leaderboard.Type), std::span(times).subspan(TopSpots + 1));
  }
  Players players;
  for (const int time : times) {
    constexpr std::int64_t SeedsPerMillisecond = 1000;
    LeaderboardPlayerData& player = players.emplace_back();
    player.Enable(leaderboard.Type);
    player.IsPlayer = players.size() == playerIndex + 1;
    player.Time = player.IsPlayer ? day.PlayerTime : time;
    if (player.IsPlayer) player.GetPlace(leaderboard.Type).Place = place;
    base::SeededRandom random(ToSeed(day.DaySeed + player.Time * SeedsPerMillisecond));
    player.Name = player.IsPlayer ? "Me" : NameGenerator::Generate(random, player.Time, &usedNames);
  }
  return players;
}

// Sorts the players by their time. Simulated players with the same time also have the same name, so only one
// of them is kept.
void SortAndRemoveDuplicates(Players& players) {
  const auto getTimeWithPlayerFirst = [](const LeaderboardPlayerData& player) {
    return std::pair(player.Time, !player.IsPlayer);
  };
  std::ranges::stable_sort(players, {}, getTimeWithPlayerFirst);
  const auto duplicates = std::ranges::unique(players, {}, getTimeWithPlayerFirst);
  players.erase(duplicates.begin(), duplicates.end());
}

// Adds the country's simulated players to the global leaderboard. First removes global entries with the same
// times, because simulated players with the same time are the same person. `originalLocalTimes` are the
// country's times before UpdateNeighbourTimes() changed some of them.
void AddLocalPlayers(const Players& local, const std::vector<int>& originalLocalTimes, Players& global) {
  std::erase_if(global, [&](const LeaderboardPlayerData& player) {
    return !player.IsPlayer && std::ranges::count(originalLocalTimes, player.Time) > 0;
  });
  std::ranges::copy_if(local, std::back_inserter(global), std::logical_not(),
                       &LeaderboardPlayerData::IsPlayer);
}

// Moves the player's entry directly below the first three. Entries that would then be below the player
// without being slower are removed.
void MovePlayerBelowTop(Players& players) {
  const auto playerEntry = std::ranges::find_if(players, &LeaderboardPlayerData::IsPlayer);
  const LeaderboardPlayerData player = *playerEntry;
  players.erase(playerEntry);
  const auto isNotSlower = [&player](const auto& entry) { return entry.Time <= player.Time; };
  players.erase(std::remove_if(players.begin() + TopSpots, players.end(), isNotSlower), players.end());
  players.insert(players.begin() + TopSpots, player);
}

// Numbers the entries from the top. Below the player, continues from the player's place.
void UpdatePlaces(LeaderboardData& leaderboard) {
  Players& players = leaderboard.Players;
  const auto playerEntry = std::ranges::find_if(players, &LeaderboardPlayerData::IsPlayer);
  int playerPlace = playerEntry->GetPlace(leaderboard.Type).Place;
  // The country's entries may have moved the player down.
  if (playerPlace <= TopSpots) playerPlace = static_cast<int>(playerEntry - players.begin()) + 1;
  if (playerPlace > TopSpots) MovePlayerBelowTop(players);
  int place = 0;
  for (LeaderboardPlayerData& entry : players) {
    place = entry.IsPlayer ? playerPlace : place + 1;
    entry.GetPlace(leaderboard.Type).Place = place;
  }
}

}  // namespace

int GetPlaceDifferenceMax(float countryShare) {
  if (countryShare <= 0) return static_cast<int>(CountryDifferenceMax);
  return static_cast<int>(
      std::clamp(std::floor(WorldDifferenceMax / countryShare), 1.f, CountryDifferenceMax));
}

void SimulateLeaderboards(const SimulatedDay& day, LeaderboardData& global, LeaderboardData& local) {
  NameGenerator::Names usedNames;
  const std::vector<int> localTimes = CreateTimes(day, LeaderboardType::Local);
  global.Players = CreatePlayers(day, global, CreateTimes(day, LeaderboardType::Global), usedNames);
  local.Players = CreatePlayers(day, local, localTimes, usedNames);
  AddLocalPlayers(local.Players, localTimes, global.Players);
  for (LeaderboardData* leaderboard : {&global, &local}) {
    SortAndRemoveDuplicates(leaderboard->Players);
    UpdatePlaces(*leaderboard);
  }
}

}  // namespace puzzle_of_the_day
