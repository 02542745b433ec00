#include "servers/race/joined_races.h"

#include <algorithm>
#include <functional>
#include <set>

#include "base/number_text.h"
#include "base/text.h"
#include "servers/frame/past_rounds.h"

template <>
struct core::JsonRecord<servers::RaceGame> {
  using T = servers::RaceGame;
  static constexpr std::tuple Fields{JsonField{"state", &T::State}, JsonField{"score", &T::Score},
                                     JsonField{"time", &T::Time}};
};

template <>
struct core::JsonRecord<servers::JoinedRace> {
  using T = servers::JoinedRace;
  static constexpr std::tuple Fields{JsonField{"number", &T::Number}, JsonField{"games", &T::Games},
                                     JsonField{"closed", &T::IsClosed}, JsonField{"usual", &T::UsualScore}};
};

template <>
struct core::JsonRecord<servers::RacePlayer> {
  static constexpr std::tuple Fields{JsonField{"races", &servers::RacePlayer::Races}};
};

namespace servers {

void JoinedRace::AddNewGames(std::string_view stateToken,
                             std::span<const team_race::TeamRaceRequestGamesDataModel> sentGames) {
  // If the token is damaged, assume that the client is repeating its last request. This way, no game is
  // counted twice.
  const std::int64_t latestState = Games.empty() ? 0 : Games.back().State;
  const std::int64_t state = base::ParseExactNumber<std::int64_t>(stateToken).value_or(latestState);
  // If the client repeats a request, it sends the same token again.
  std::multiset<RaceGame> gamesOfRepeatedRequest;
  for (const RaceGame& storedGame : Games)
    if (storedGame.State == state) gamesOfRepeatedRequest.insert(storedGame);
  for (const auto& sent : sentGames) {
    const RaceGame game{state, sent.Score, static_cast<std::int64_t>(sent.Time)};
    if (const auto repeated = gamesOfRepeatedRequest.find(game); repeated != gamesOfRepeatedRequest.end())
      gamesOfRepeatedRequest.erase(repeated);
    else
      Games.push_back(game);
  }
}

JoinedRaces::JoinedRaces(const Call& call, std::string user)
    : _call(call),
      _user(std::move(user)),
      _fileName("players/" + _user),
      _player(call.Load<RacePlayer>(_fileName)),
      _storedPlayer(core::ToJson(_player)) {}

JoinedRace& JoinedRaces::Join(int number, bool clientKnowsRace) {
  const auto storedRace = std::ranges::find(_player.Races, number, &JoinedRace::Number);
  if (storedRace != _player.Races.end()) return *storedRace;
  JoinedRace race = LoadRaceOfOlderVersion(number);
  // The usual score determines how strong the opponents are. Older versions of the game didn't calculate it,
  // so a race that has already begun must continue without it.
  const bool wouldChangeOpponentsDuringRace = clientKnowsRace || !race.Games.empty();
  if (!wouldChangeOpponentsDuringRace) race.UsualScore = CalculateUsualScore(number);
  RemoveOldRaces();
  return _player.Races.emplace_back(std::move(race));
}

void JoinedRaces::SaveIfChanged() const {
  if (core::ToJson(_player) != _storedPlayer) _call.Save(_fileName, _player);
}

// Older versions of the game stored each race in a separate file. Returns a race without games if there is no
// such file.
JoinedRace JoinedRaces::LoadRaceOfOlderVersion(int number) const {
  auto race = _call.Load<JoinedRace>(base::Format("{0}/{1}", number, _user));
  race.Number = number;
  return race;
}

JoinedRace JoinedRaces::FindRace(int number) const {
  const auto known = std::ranges::find(_player.Races, number, &JoinedRace::Number);
  return known != _player.Races.end() ? *known : LoadRaceOfOlderVersion(number);
}

std::int64_t JoinedRaces::CalculateUsualScore(int number) const {
  // With a lower minimum, one or two games would often be enough for a medal.
  constexpr std::int64_t MinUsualScore = 25'000;
  std::vector<double> raceScores;
  for (int earlierRace = number - RecentRounds; earlierRace < number; ++earlierRace) {
    double raceScore = 0;
    for (const RaceGame& game : FindRace(earlierRace).Games)
      raceScore += static_cast<double>(std::max<std::int64_t>(game.Score, 0));
    raceScores.push_back(raceScore);
  }
  const auto usualScore = static_cast<std::int64_t>(EstimateUsualScore(raceScores));
  return usualScore == 0 ? 0 : std::max(usualScore, MinUsualScore);
}

// Limits the numbers of finished and of unfinished races separately, because the finished ones determine the
// player's usual score.
void JoinedRaces::RemoveOldRaces() {
  const auto isFinished = [](const JoinedRace& race) { return race.IsClosed && !race.Games.empty(); };
  RemoveOldest(_player.Races, RecentRounds, isFinished);
  RemoveOldest(_player.Races, MaxPendingRounds, std::not_fn(isFinished));
}

}  // namespace servers
