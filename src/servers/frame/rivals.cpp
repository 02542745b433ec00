#include "servers/frame/rivals.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <set>

#include "base/gzip.h"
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
constexpr int SittingsADay = 3;
constexpr double DaysOff = 0.15;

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

std::string FirstNameOf(const std::string& name) {
  return name.substr(0, name.find_first_of(" 0123456789"));
}

// Adds the games that a rival (a simulated player) wins on one day in the rival's time zone. Rivals can play
// in the morning, in the afternoon and in the evening, but may leave out any of these sittings.
void AddGamesOfDay(const Rival& rival, std::int64_t day, std::vector<RivalGame>& games) {
  base::Random random(rival.seed + static_cast<std::uint64_t>(day) * 0x9E3779B97F4A7C15);
  if (random.Value() < DaysOff) return;
  const double gamesASitting = rival.gamesADay / SittingsADay / (1 - DaysOff);
  for (int sitting = 0; sitting < SittingsADay; ++sitting) {
    std::int64_t time = day * Day - rival.zone + (7 + 5 * sitting) * Hour + random.Range(0, 4 * 3600);
    const double wanted = 2 * gamesASitting * random.Value();
    for (auto count = static_cast<int>(wanted + random.Value()); count > 0; --count) {
      time += random.Range(4 * 60, 12 * 60);
      games.push_back({time, static_cast<int>(rival.gameScore * (0.6 + 0.8 * random.Value()))});
    }
  }
}
}  // namespace

std::vector<RivalGame> Rival::GamesBetween(std::int64_t from, std::int64_t to) const {
  std::vector<RivalGame> games;
  // Begin one day earlier, because an evening sitting may last until after midnight.
  for (std::int64_t day = (from + zone) / Day - 1; day * Day < to + zone; ++day)
    AddGamesOfDay(*this, day, games);
  std::erase_if(games, [&](const RivalGame& game) { return game.time < from || game.time >= to; });
  std::ranges::stable_sort(games, {}, &RivalGame::time);
  return games;
}

std::int64_t Rival::ScoreBetween(std::int64_t from, std::int64_t to) const {
  std::int64_t score = 0;
  for (const RivalGame& game : GamesBetween(from, to)) score += game.score;
  return score;
}

std::uint64_t SeedOf(std::string_view text, std::int64_t number) {
  return (std::uint64_t{base::Crc32(base::AsBytes(text))} << 32) + static_cast<std::uint64_t>(number);
}

std::vector<Rival> MakeRivals(std::uint64_t seed, int count) {
  base::Random random(seed);
  std::vector<Rival> rivals;
  std::set<std::string> names;
  while (std::ssize(rivals) < count) {
    std::string name = MakeRivalName(random);
    if (names.contains(name)) name = FirstNameOf(name) + std::to_string(100 + rivals.size());
    names.insert(name);
    // Most rivals win one or two games per day, and a few win a dozen.
    rivals.push_back({.seed = random.Next(),
                      .name = std::move(name),
                      .gamesADay = 0.5 + 11.5 * std::pow(random.Value(), 3),
                      .gameScore = 2000 + 6000 * std::pow(random.Value(), 2),
                      .zone = random.Range(-8, 10) * Hour});
  }
  return rivals;
}

double TypicalScore(std::span<const double> rounds) {
  constexpr double MostScore = 1e9;  // protects against invalid values from clients
  double sum = 0, weighted = 0, latest = 0, betterOfTwo = 0;
  for (const double round : rounds) {
    const double score = std::clamp(round, 0.0, MostScore);
    if (score == 0) continue;
    sum += score;
    weighted += score * score;
    betterOfTwo = std::max(latest, score);
    latest = score;
  }
  return sum > 0 ? std::min(weighted / sum, betterOfTwo) : 0;
}

}  // namespace servers
