#include "servers/tournaments/group.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "base/random.h"

namespace servers {

namespace {

constexpr int Opponents = 49;

constexpr std::size_t OpponentsPerFancyName = 4;
// Every fourth opponent gets one of these names. Like real players' names, they differ in length and script.
constexpr std::array FancyNames{"Pencil & Tea",
                                "quiet_heron",
                                "Old Oak",
                                "Sunday Solver",
                                "Nine Lives",
                                "Jo",
                                "Q",
                                "Maximiliane von Hohenbrunn-Lichtenau",
                                "the_one_who_never_takes_any_notes_1987",
                                "Zoë Müller",
                                "François",
                                "Nguyễn Thị Lan",
                                "Łukasz",
                                "Ελένη",
                                "Наталья",
                                "Дмитрий Константинович Преображенский",
                                "さくら",
                                "山田 太郎",
                                "まいにちこつこつパズルをとくねこのたま",
                                "ليلى",
                                "عبد الرحمن بن محمد الأندلسي القرطبي",
                                "कमल",
                                "राजू"};

// Keeps a simulated score below 55,000, because players can hardly get more points for a level. High scores
// are compressed instead of cut off, so that better opponents stay better.
int LimitScore(double score, double playerScore) {
  constexpr double ScoreLimit = 55'000;
  const double comparableScore = std::clamp(playerScore, 45'000.0, 54'000.0);
  if (score < comparableScore) return static_cast<int>(score);
  const double range = ScoreLimit - comparableScore;
  return static_cast<int>(ScoreLimit - range * range / (range + score - comparableScore));
}

// --- opponents of a player without earlier scores

// Factors for how many games the opponents win, and for how good their scores are. With a few good games per
// day, a new player should win a trophy.
constexpr double NewcomerActivity = 0.5;
constexpr double NewcomerSkill = 1.2;
// The opponents' scores grow with the player's scores, from EasyScore, the maximum for an easy level, up to
// StrongestScore, which no player can reach.
constexpr double EasyScore = 9500, StrongestScore = 6 * EasyScore;

// Returns the score that the opponents have to match at `time`. It depends on the last game that the server
// had received from the player by then. Later games don't change it, so the opponents' previous scores stay
// the same.
double GetScoreToMatch(const Participant& player, std::int64_t time) {
  if (player.games.empty()) return EasyScore;
  const auto latest = std::find_if(player.games.rbegin(), player.games.rend(),
                                   [time](const auto& game) { return game.receivedAt <= time; });
  const Participant::Game& game = latest == player.games.rend() ? player.games.front() : *latest;
  return game.receivedAt == 0 ? EasyScore : std::clamp<double>(game.score, EasyScore, StrongestScore);
}

std::vector<RivalGame> SimulateGamesAgainstNewcomer(Rival rival, const Participant& player, std::int64_t from,
                                                    std::int64_t end) {
  rival.gamesPerDay *= NewcomerActivity;
  rival.gameScore *= NewcomerSkill;
  std::vector<RivalGame> games = rival.SimulateGames(from, end);
  for (RivalGame& game : games) {
    const double scoreToMatch = GetScoreToMatch(player, game.time);
    const double playerStrength = scoreToMatch / EasyScore;
    const double unlimitedScore = game.score * playerStrength;
    game.score = player.UsesOldSimulation() ? static_cast<int>(unlimitedScore)
                                            : LimitScore(unlimitedScore, scoreToMatch);
  }
  return games;
}

// --- opponents of a player with earlier scores

// The best opponents get up to MaxTotalFactor times the player's usual total, and up to MaxBestFactor times
// the player's usual best score. GroupVariation makes all opponents of a tournament randomly stronger or
// weaker.
//
// With these values, a player who plays as usual wins gold about every fourth week, and a trophy about every
// second week.
constexpr double MaxTotalFactor = 1.18, MaxBestFactor = 1.27, MinBestFactor = 0.3;
// With 1, the opponents' scores are spread evenly. With higher values, fewer opponents are near the top.
constexpr double SpreadExponent = 1.5;
constexpr double GroupVariation = 0.22;
// The player's expected total for a whole week is at least this many times their usual best score. Otherwise,
// a single good game could win a trophy for the total score.
constexpr std::int64_t MinGames = 2;
// Limits that protect against invalid values from clients.
constexpr Points MaxPoints{10'000'000, 55'000};
constexpr double MaxGamesPerDay = 60;

// Returns the points that the player is expected to earn between `from` and the end of the round.
Points CalculateExpectedPoints(const Points& usualPoints, const Round& round, std::int64_t from) {
  const std::int64_t best = std::clamp<std::int64_t>(usualPoints.best, 0, MaxPoints.best);
  const std::int64_t total = std::clamp(usualPoints.total, MinGames * best, MaxPoints.total);
  return {total * (round.end - from) / (round.end - round.start), best};
}

// Returns a random value between 0 and 1. Low values are more likely than high ones.
double PickMostlyLowValue(base::Random& random) {
  return std::pow(random.Value(), SpreadExponent);
}

// `skill` is between 0 and 1.
std::int64_t CalculateBestScore(double playersExpectedBest, double groupStrength, double skill) {
  const double skillFactor = MinBestFactor + (1 - MinBestFactor) * skill;
  const double unlimitedBest = playersExpectedBest * groupStrength * MaxBestFactor * skillFactor;
  return LimitScore(unlimitedBest, playersExpectedBest);
}

// Returns an opponent's total score and best single score at the end of the round.
Points CalculateGoal(const Rival& rival, const Points& expectedPoints, double groupStrength) {
  base::Random random(rival.seed);
  const double totalFraction = PickMostlyLowValue(random);
  const double randomSkill = PickMostlyLowValue(random);
  // An opponent with a high total also needs good single scores, or else it would take dozens of games per
  // day.
  const double minSkillToAvoidTooManyGames = totalFraction / 2;
  const double skill = std::max(randomSkill, minSkillToAvoidTooManyGames);
  const double maxTotal = static_cast<double>(expectedPoints.total) * groupStrength * MaxTotalFactor;
  const double total = maxTotal * totalFraction;
  const std::int64_t best =
      CalculateBestScore(static_cast<double>(expectedPoints.best), groupStrength, skill);
  return {std::max(static_cast<std::int64_t>(total), best), best};
}

// The best game gets the score `goal.best`. The others share the remaining points.
void ScaleScoresToGoal(std::vector<RivalGame>& games, const Points& goal) {
  std::int64_t unscaledTotal = 0;
  for (const RivalGame& game : games) unscaledTotal += game.score;
  const auto bestGame = std::ranges::max_element(games, {}, &RivalGame::score);
  const std::int64_t unscaledOthers = std::max<std::int64_t>(unscaledTotal - bestGame->score, 1);
  const double scale = static_cast<double>(goal.total - goal.best) / static_cast<double>(unscaledOthers);
  const auto bestScore = static_cast<double>(goal.best);
  for (RivalGame& game : games) game.score = static_cast<int>(std::min(game.score * scale, bestScore));
  bestGame->score = static_cast<int>(goal.best);
}

// Simulates the games that an opponent wins to reach `goal`. Returns at least one game, unless the goal is 0.
std::vector<RivalGame> SimulateGamesForGoal(const Points& goal, Rival rival, std::int64_t from,
                                            std::int64_t end) {
  if (goal.best == 0) return {};
  const auto total = static_cast<double>(goal.total), best = static_cast<double>(goal.best);
  const double days = static_cast<double>(end - from) / Day;
  constexpr double BestScorePerAverageScore = 1.5;
  const double requiredGames = BestScorePerAverageScore * total / best;
  rival.gamesPerDay = std::min(requiredGames / days, MaxGamesPerDay);
  std::vector<RivalGame> games = rival.SimulateGames(from, end);
  if (games.empty()) {
    const std::uint64_t secondsAfterStart = rival.seed % static_cast<std::uint64_t>(end - from);
    games.push_back({.time = from + static_cast<std::int64_t>(secondsAfterStart)});
  }
  ScaleScoresToGoal(games, goal);
  return games;
}

}  // namespace

std::int64_t CalculateGroupStart(const Round& round, std::int64_t firstGame) {
  return std::clamp(firstGame, round.start + Day, round.end) - Day;
}

std::vector<Opponent> SimulateOpponents(const Round& round, const Participant& player, std::int64_t now) {
  const std::int64_t from =
      player.games.empty() ? round.start : CalculateGroupStart(round, player.games.front().time);
  const std::uint64_t seed = CalculateSeed(player.id, round.number);
  base::Random random(seed);
  std::vector<const char*> fancyNames(FancyNames.begin(), FancyNames.end());
  random.Shuffle(fancyNames);

  const double groupStrength = 1 + GroupVariation * (2 * random.Value() - 1);
  const bool isNewcomer = !player.usualPoints || player.usualPoints->total <= 0;
  const Points expectedPoints =
      isNewcomer ? Points{} : CalculateExpectedPoints(*player.usualPoints, round, from);

  std::vector<Opponent> group;
  for (Rival& rival : MakeRivals(seed, Opponents)) {
    const std::size_t index = group.size();
    const bool hasFancyName = index % OpponentsPerFancyName == 0;
    if (hasFancyName) rival.name = fancyNames.at(index / OpponentsPerFancyName);
    std::vector<RivalGame> games;
    if (isNewcomer) {
      games = SimulateGamesAgainstNewcomer(rival, player, from, round.end);
    } else {
      const Points goal = CalculateGoal(rival, expectedPoints, groupStrength);
      games = SimulateGamesForGoal(goal, rival, from, round.end);
    }
    std::erase_if(games, [now](const RivalGame& game) { return game.time >= now; });
    group.push_back({std::move(rival.name), std::move(games)});
  }
  return group;
}

}  // namespace servers
