#include "base/text.h"
#include "features/awards/wire/award_models.h"
#include "servers/awards/award_ids.h"

namespace servers {

namespace {
constexpr void (*MedalLists[])(MedalList&){
    ListImportedMedals,
    // Tournaments: cups for the total, stars for the best score.
    ListTournamentMedals,
    // The team race: for the team, and for the place in it.
    ListTeamRaceMedals,
    // The croco quest.
    ListCrocoMedals,
    // The book story.
    ListBookMedals,
    // The holiday.
    ListHolidayMedals,
    // Seasonal events: one for each stage.
    ListSeasonMedals,
};

constexpr std::int64_t FirstDayOfMedals = 1'767'225'600;  // 1 January 2026
constexpr std::int64_t Behind = 35 * Day;                 // for a server whose clock is before that day
constexpr std::int64_t Ahead = 120 * Day;
// Only a wrong clock gets that far.
constexpr int LongestLifeInYears = 30;
}  // namespace

std::vector<int> MedalList::RoundsOf(const Rounds& rounds) const {
  const std::int64_t now = call.Seconds();
  const int first =
      rounds.At(std::clamp(FirstDayOfMedals, now - LongestLifeInYears * 365 * Day, now - Behind)).number;
  std::vector<int> numbers;
  for (int round = std::max(first, 0); round <= rounds.At(now + Ahead).number; ++round)
    numbers.push_back(round);
  return numbers;
}

std::vector<Medal> AllMedals(const Call& call) {
  MedalList list{call, {}};
  for (const auto add : MedalLists)
    if (add) add(list);
  return std::move(list.medals);
}

std::vector<Medal> AllCups(const Call& call) {
  const base::DateTime last = call.now.AddDays(Ahead / Day);
  std::vector<Medal> cups;
  const int firstYear = std::max(FirstYearOfCups, last.Year() - LongestLifeInYears);
  for (base::DateTime month(firstYear, 1, 1); month <= last; month = month.AddMonths(1))
    cups.push_back({CupId(month.Year(), month.Month()), base::Format("cups/{0:00}", month.Month())});
  return cups;
}

std::string TypeOfAward(std::uint32_t id) {
  using enum awards::AwardBackendType;
  const bool isCup = id >= CupId(2000, 1) && id < IdsOfAKind;
  const bool isOfTournament = static_cast<MedalKind>(id / IdsOfAKind) == MedalKind::Tournament;
  return std::string(base::NameOf(isCup ? dc : isOfTournament ? tournaments : liveops));
}

}  // namespace servers
