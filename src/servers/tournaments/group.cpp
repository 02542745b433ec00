#include "servers/tournaments/group.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "base/random.h"

namespace servers {

namespace {

constexpr int Opponents = 49;

// Every fourth rival has one of these: people write their names in all scripts and at all lengths.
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

// No board brings more than 55,500. What lies above a common good game is squeezed into the room that is
// left, and who is better than the player stays so.
int PossibleScore(double score, double ofPlayer) {
  constexpr double OutOfReach = 55'000;
  const double common = std::clamp(ofPlayer, 45'000.0, 54'000.0), room = OutOfReach - common;
  return static_cast<int>(score < common ? score : OutOfReach - room * room / (room + score - common));
}

// --- for a newcomer, of whom nothing is known

// Of the usual rivals' games and scores: a few good games a day are to win a trophy.
constexpr double NewcomersKeenness = 0.5;
constexpr double NewcomersSkill = 1.2;
// The usual rivals are for games of up to so many points, the most that an easy one brings. No game brings
// six times that.
constexpr double EasyScore = 9500, StrongestScore = 6 * EasyScore;

// At any time the rivals play as well as the player did in the latest game that had come by then. So they
// match one who begins the week with an easy game too, and no score that was shown ever changes.
double ScoreToMatch(const Participant& player, std::int64_t time) {
  if (player.games.empty()) return EasyScore;
  const auto latest = std::find_if(player.games.rbegin(), player.games.rend(),
                                   [time](const auto& game) { return game.cameAt <= time; });
  const Participant::Game& game = latest == player.games.rend() ? player.games.front() : *latest;
  return game.cameAt == 0 ? EasyScore : std::clamp<double>(game.score, EasyScore, StrongestScore);
}

std::vector<RivalGame> GamesForNewcomer(Rival rival, const Participant& player, std::int64_t from,
                                        std::int64_t end) {
  rival.gamesADay *= NewcomersKeenness;
  rival.gameScore *= NewcomersSkill;
  std::vector<RivalGame> games = rival.GamesBetween(from, end);
  for (RivalGame& game : games) {
    const double toMatch = ScoreToMatch(player, game.time);
    const double score = game.score * (toMatch / EasyScore);
    game.score = player.usual ? PossibleScore(score, toMatch) : static_cast<int>(score);
  }
  return games;
}

// --- for a player who has brought something of late

// The best rivals bring so many times what the player is used to, in all and in one game; most bring less. A
// group as a whole is up to so much stronger or weaker. So who plays as usual wins gold in about every fourth
// week and a trophy in about every second. The more the rivals crowd at the top and the less luck a group
// has, the more often the last day decides.
constexpr double MostInTotal = 1.18, MostInBest = 1.27, LeastInBest = 0.3;
constexpr double Crowding = 1.5;  // 1: as many at the top as at the bottom
constexpr double GroupLuck = 0.22;
// In a whole week rivals bring at least so many of the player's best games, so that one alone wins nothing on
// the board of totals. At the week's end it may: who joins then has rivals of a day or two.
constexpr std::int64_t FewestGames = 2;
// Whatever a client has sent.
constexpr Points MostPoints{10'000'000, 55'000};
constexpr double MostGamesADay = 60;

// What the player would bring from then on.
Points ExpectedOf(const Points& usual, const Round& round, std::int64_t from) {
  const std::int64_t best = std::clamp<std::int64_t>(usual.best, 0, MostPoints.best);
  const std::int64_t total = std::clamp(usual.total, FewestGames * best, MostPoints.total);
  return {total * (round.end - from) / (round.end - round.start), best};
}

// What a rival has in the end.
Points GoalOf(const Rival& rival, const Points& ofPlayer, double groupLuck) {
  base::Random random(rival.seed);
  const double keenness = std::pow(random.Value(), Crowding);
  // Who brings much plays well too, instead of winning dozens of games a day.
  const double skill = std::max(std::pow(random.Value(), Crowding), keenness / 2);
  const double total = static_cast<double>(ofPlayer.total) * groupLuck * MostInTotal * keenness;
  const auto playersBest = static_cast<double>(ofPlayer.best);
  const std::int64_t best = PossibleScore(
      playersBest * groupLuck * MostInBest * (LeastInBest + (1 - LeastInBest) * skill), playersBest);
  return {std::max(static_cast<std::int64_t>(total), best), best};
}

// One game is the best, and the others, some two thirds as good on average, share what remains. Everybody
// wins one.
std::vector<RivalGame> GamesTowards(const Points& goal, Rival rival, std::int64_t from, std::int64_t end) {
  if (goal.best == 0) return {};
  const auto best = static_cast<double>(goal.best), others = static_cast<double>(goal.total - goal.best);
  const double days = static_cast<double>(end - from) / Day;
  rival.gamesADay = std::min(1.5 * (others + best) / best / days, MostGamesADay);
  std::vector<RivalGame> games = rival.GamesBetween(from, end);
  if (games.empty())
    games.push_back(
        {from + static_cast<std::int64_t>(rival.seed % static_cast<std::uint64_t>(end - from)), 0});

  std::int64_t unscaled = 0;
  for (const RivalGame& game : games) unscaled += game.score;
  const auto strongest = std::ranges::max_element(games, {}, &RivalGame::score);
  const double scale = others / static_cast<double>(std::max<std::int64_t>(unscaled - strongest->score, 1));
  for (RivalGame& game : games) game.score = static_cast<int>(std::min(game.score * scale, best));
  strongest->score = static_cast<int>(goal.best);
  return games;
}

}  // namespace

std::int64_t GroupStart(const Round& round, std::int64_t firstGame) {
  return std::clamp(firstGame, round.start + Day, round.end) - Day;
}

std::vector<Opponent> GroupOf(const Round& round, const Participant& player, std::int64_t now) {
  const std::int64_t from = player.games.empty() ? round.start : GroupStart(round, player.games.front().time);
  const std::uint64_t seed = SeedOf(player.id, round.number);
  base::Random random(seed);
  std::vector<const char*> names(FancyNames.begin(), FancyNames.end());
  random.Shuffle(names);

  const double luck = 1 + GroupLuck * (2 * random.Value() - 1);
  const bool isNewcomer = !player.usual || player.usual->total <= 0;
  const Points expected = isNewcomer ? Points{} : ExpectedOf(*player.usual, round, from);

  std::vector<Opponent> group;
  for (Rival& rival : MakeRivals(seed, Opponents)) {
    if (group.size() % 4 == 0) rival.name = names.at(group.size() / 4);
    std::vector<RivalGame> games = isNewcomer
                                       ? GamesForNewcomer(rival, player, from, round.end)
                                       : GamesTowards(GoalOf(rival, expected, luck), rival, from, round.end);
    std::erase_if(games, [now](const RivalGame& game) { return game.time >= now; });
    group.push_back({std::move(rival.name), std::move(games)});
  }
  return group;
}

}  // namespace servers
