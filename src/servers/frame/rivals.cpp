#include "servers/frame/rivals.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <set>

#include "base/checksum.h"
#include "base/random.h"
#include "servers/frame/rounds.h"

namespace servers {

namespace {
constexpr std::array RivalNames{"Ada",   "Aiko",  "Amir",  "Anika", "Bea",   "Bruno", "Carla", "Chen",
                                "Dara",  "Diego", "Elif",  "Emil",  "Farah", "Finn",  "Greta", "Hana",
                                "Hugo",  "Ines",  "Ivan",  "Jonas", "Julia", "Kai",   "Kenji", "Lars",
                                "Leila", "Lucia", "Malik", "Marta", "Mei",   "Milo",  "Nadia", "Nico",
                                "Noor",  "Olga",  "Omar",  "Paolo", "Priya", "Ravi",  "Rosa",  "Sami",
                                "Sofia", "Tariq", "Tess",  "Tomas", "Vera",  "Yara",  "Yusuf", "Zoe"};
constexpr int SessionsPerDay = 3;
constexpr double DayOffChance = 0.15;

std::string MakeRivalName(base::Random& random) {
  const std::string name = random.Choose(RivalNames);
  switch (random.Range(0, 3)) {
    case 0:
      return name;
    case 1:
      return name + " " + static_cast<char>('A' + random.Range(0, 26)) + ".";
    default:
      return name + std::to_string(random.Range(2, 100));
  }
}

std::string GetFirstName(const std::string& name) {
  return name.substr(0, name.find_first_of(" 0123456789"));
}

// Adds the games that a simulated player wins one after another, beginning at `startTime`.
void SimulateSession(const Rival& rival, std::int64_t startTime, base::Random& random,
                     std::vector<RivalGame>& games) {
  constexpr int ShortestGame = 4 * Minute, LongestGame = 12 * Minute;
  constexpr double MinLuck = 0.6, LuckRange = 0.8;
  const double averageGames = rival.gamesPerDay / SessionsPerDay / (1 - DayOffChance);
  const double expectedGames = 2 * averageGames * random.Value();
  const auto gameCount = static_cast<int>(expectedGames + random.Value());  // randomly rounded up or down
  std::int64_t time = startTime;
  for (int game = 0; game < gameCount; ++game) {
    time += random.Range(ShortestGame, LongestGame);
    const double luck = MinLuck + LuckRange * random.Value();
    games.push_back({time, static_cast<int>(rival.gameScore * luck)});
  }
}

// Adds the games that a simulated player wins on one day, in up to three sessions: in the morning, in the
// afternoon and in the evening.
void SimulateDay(const Rival& rival, std::int64_t day, std::vector<RivalGame>& games) {
  constexpr int FirstSessionHour = 7, HoursBetweenSessions = 5, MaxDelay = 4 * Hour;
  // Multiplying by a large odd number gives each day a very different seed.
  constexpr std::uint64_t DaySeedFactor = 0x9E3779B97F4A7C15;
  base::Random random(rival.seed + static_cast<std::uint64_t>(day) * DaySeedFactor);
  const bool isDayOff = random.Value() < DayOffChance;
  if (isDayOff) return;
  const std::int64_t localMidnight = day * Day - rival.utcOffset;
  for (int session = 0; session < SessionsPerDay; ++session) {
    const std::int64_t hour = FirstSessionHour + HoursBetweenSessions * session;
    const std::int64_t startTime = localMidnight + hour * Hour + random.Range(0, MaxDelay);
    SimulateSession(rival, startTime, random, games);
  }
}
}  // namespace

std::vector<RivalGame> Rival::SimulateGames(std::int64_t from, std::int64_t to) const {
  std::vector<RivalGame> games;
  // Start one day early, because an evening session can run past midnight.
  for (std::int64_t day = (from + utcOffset) / Day - 1; day * Day < to + utcOffset; ++day)
    SimulateDay(*this, day, games);
  std::erase_if(games, [&](const RivalGame& game) { return game.time < from || game.time >= to; });
  std::ranges::stable_sort(games, {}, &RivalGame::time);
  return games;
}

std::int64_t Rival::SimulateScore(std::int64_t from, std::int64_t to) const {
  std::int64_t score = 0;
  for (const RivalGame& game : SimulateGames(from, to)) score += game.score;
  return score;
}

std::uint64_t CalculateSeed(std::string_view text, std::int64_t number) {
  return (std::uint64_t{base::Crc32(base::AsBytes(text))} << 32) + static_cast<std::uint64_t>(number);
}

std::vector<Rival> MakeRivals(std::uint64_t seed, int count) {
  base::Random random(seed);
  std::vector<Rival> rivals;
  std::set<std::string> names;
  while (std::ssize(rivals) < count) {
    std::string name = MakeRivalName(random);
    const bool isNameTaken = names.contains(name);
    if (isNameTaken) name = GetFirstName(name) + std::to_string(100 + rivals.size());
    names.insert(name);
    // Most rivals win one or two games per day, and a few win a dozen.
    rivals.push_back({.seed = random.Next(),
                      .name = std::move(name),
                      .gamesPerDay = 0.5 + 11.5 * std::pow(random.Value(), 3),
                      .gameScore = 2000 + 6000 * std::pow(random.Value(), 2),
                      .utcOffset = random.Range(-8, 10) * Hour});
  }
  return rivals;
}

}  // namespace servers
