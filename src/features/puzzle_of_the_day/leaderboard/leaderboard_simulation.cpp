// Both leaderboards are simulated in the same way. Each starts with 28 entries whose times increase in random
// steps. The first entry's time gets closer to the best time every hour, so the leaderboard becomes faster
// during the day. If the player isn't among the first three, the player becomes the fourth entry, and the 24
// entries below get new times that are slightly slower than the player's. Finally, the country's entries are
// added to the global leaderboard.
#include "features/puzzle_of_the_day/leaderboard/leaderboard_simulation.h"

#include <cmath>
#include <deque>

#include "base/seeded_random.h"
#include "features/puzzle_of_the_day/clock/day_stamp.h"
#include "features/puzzle_of_the_day/leaderboard/name_generator.h"
#include "features/puzzle_of_the_day/leaderboard/score_segments.h"

namespace puzzle_of_the_day {
namespace {

constexpr int EntriesOfBoard = 28;
constexpr int HoursInDay = 24;
constexpr int WorldDifferenceMax = 100;
constexpr float CountryDifferenceMax = 150;
constexpr int MillisecondsInHour = 3'600'000;

class Simulation {
 public:
  explicit Simulation(const SimulatedDay& day) : _day(day) {}

  void UpdateLeaderboard(const LeaderboardData& board) {
    const int differenceMax =
        board.IsGlobal() ? WorldDifferenceMax : GetPlaceDifferenceMax(_day.CountryShare);
    Entries entries = MakeTopEntries(board, differenceMax);
    if (!TrySetPlayerInTop(entries, board.Type)) {
      SetPlayer(entries[TopSpots], board.Type,
                GeneratePlayerPosition(_day.Segments, board.TotalUsers, _day.PlayerTime,
                                       entries[TopSpots - 1]->Time));
      UpdateNeighbourTimes(entries, differenceMax);
    }
    for (LeaderboardPlayerData* entry : entries) Name(*entry);
  }

  // A country entry can have the same time as a global entry. Names are derived from the time, so both
  // entries also have the same name, and only one of them is shown.
  std::vector<LeaderboardPlayerData> GetEntries(LeaderboardType type) const {
    std::vector<LeaderboardPlayerData> players;
    for (const LeaderboardPlayerData* entry : _inUse)
      if (entry->GetPlace(type).Enabled) players.push_back(*entry);
    std::ranges::stable_sort(players, {},
                             [](const auto& entry) { return std::pair(entry.Time, !entry.IsPlayer); });
    const auto isSame = [](const auto& a, const auto& b) {
      return a.Time == b.Time && a.IsPlayer == b.IsPlayer;
    };
    players.erase(std::unique(players.begin(), players.end(), isSame), players.end());
    return players;
  }

 private:
  using Entries = std::vector<LeaderboardPlayerData*>;

  static int GetAdditionalTime(base::SeededRandom& random, int differenceMax) {
    return random.Next(1, differenceMax) * 10;
  }

  Entries MakeTopEntries(const LeaderboardData& board, int differenceMax) {
    base::SeededRandom random(_day.DaySeed);
    int time = (board.IsGlobal() ? static_cast<int>(_day.Segments.front()) : _day.CountryFirstTime) * 1000;
    for (int hour = _day.Hour; hour < HoursInDay; ++hour) time += GetAdditionalTime(random, differenceMax);
    Entries entries;
    while (std::ssize(entries) < EntriesOfBoard) {
      entries.push_back(&GetExistingOrAdd(time));
      entries.back()->Enable(board.Type);
      time += GetAdditionalTime(random, differenceMax);
    }
    return entries;
  }

  LeaderboardPlayerData& GetExistingOrAdd(int time) {
    for (LeaderboardPlayerData* entry : _inUse)
      if (entry->Time == time && !entry->IsPlayer) return *entry;
    _inUse.push_back(&_all.emplace_back(LeaderboardPlayerData{.Time = time}));
    return *_inUse.back();
  }

  bool TrySetPlayerInTop(Entries& entries, LeaderboardType type) {
    for (std::size_t i = 0; i < TopSpots; ++i) {
      if (entries[i]->Time < _day.PlayerTime) continue;
      SetPlayer(entries[i], type, static_cast<int>(i) + 1);
      return true;
    }
    return false;
  }

  // Puts the player into `slot`. Both leaderboards share one entry for the player. It is created for the
  // first leaderboard, and replaces the entry in `slot` for the second.
  void SetPlayer(LeaderboardPlayerData*& slot, LeaderboardType type, int place) {
    if (_player)
      std::erase(_inUse, std::exchange(slot, _player));
    else
      _player = slot;
    _player->IsPlayer = true;
    _player->Time = _day.PlayerTime;
    _player->GetPlace(type).Place = place;
    _player->Enable(type);
  }

  // Times of one hour or more are shown without hundredths of a second. Use larger steps for them, so that
  // the times on the screen differ.
  void UpdateNeighbourTimes(const Entries& entries, int differenceMax) const {
    base::SeededRandom random(_day.DaySeed);
    int time = _day.PlayerTime;
    for (LeaderboardPlayerData* entry : std::span(entries).subspan(TopSpots + 1)) {
      time += GetAdditionalTime(random, differenceMax) * (time >= MillisecondsInHour ? 60 : 1);
      entry->Time = time;
    }
  }

  void Name(LeaderboardPlayerData& entry) {
    base::SeededRandom random(SeedOf(_day.DaySeed + std::int64_t{entry.Time} * 1000));
    entry.Name = entry.IsPlayer ? "Me" : NameGenerator::Generate(random, entry.Time, &_names);
  }

  const SimulatedDay& _day;
  std::deque<LeaderboardPlayerData> _all;
  Entries _inUse;
  LeaderboardPlayerData* _player = nullptr;
  NameGenerator::Names _names;
};

// Assigns the places. The country entries that were added to the global leaderboard can push the player out
// of the first three places. The player is then shown directly below these three, followed only by slower
// players.
void UpdatePlaces(LeaderboardData& board) {
  auto& players = board.Players;
  const auto found = std::ranges::find_if(players, &LeaderboardPlayerData::IsPlayer);
  if (board.IsPlayerInTop())
    found->GetPlace(board.Type).Place = static_cast<int>(found - players.begin()) + 1;
  int place = std::max(board.PlayerPlace().Place, TopSpots);
  if (!board.IsPlayerInTop()) {
    const LeaderboardPlayerData player = *found;
    players.erase(found);
    const auto behind = players.insert(players.begin() + TopSpots, player) + 1;
    const auto isNotSlower = [&](const LeaderboardPlayerData& entry) { return entry.Time <= player.Time; };
    if (board.IsGlobal()) players.erase(std::remove_if(behind, players.end(), isNotSlower), players.end());
  }
  for (std::size_t i = 0; i < players.size(); ++i)
    if (!players[i].IsPlayer)
      players[i].GetPlace(board.Type).Place = i < TopSpots ? static_cast<int>(i) + 1 : ++place;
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
  for (LeaderboardData* board : {&global, &local}) {
    board->Players = simulation.GetEntries(board->Type);
    UpdatePlaces(*board);
  }
}

}  // namespace puzzle_of_the_day
