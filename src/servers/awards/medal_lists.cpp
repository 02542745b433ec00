#include "servers/awards/medal_lists.h"

#include <algorithm>

#include "base/text.h"
#include "servers/profile.h"

namespace servers {

namespace {
constexpr void (*MedalSources[])(MedalList&){
    ListImportedMedals,
    // Tournaments: cups for the total score, stars for the best single score.
    ListTournamentMedals,
    // Team Race: medals for the team's place, and for the player's place within the team.
    ListTeamRaceMedals,
    ListCrocoMedals,
    ListBookMedals,
    // Lantern Night, the holiday event.
    ListHolidayMedals,
    // Seasonal events: a bronze, a silver and a gold medal for each event.
    ListSeasonMedals,
};

constexpr std::int64_t FirstDayOfMedals = 1'767'225'600;  // 1 January 2026, Unix seconds
constexpr std::int64_t MaxRoundAge = 35 * Day;            // how long before a launch a round may have started
constexpr std::int64_t ListingLeadTime = 120 * Day;       // how long in advance an award is listed
// Limits the size of the catalogue if the device's date is set far in the future.
constexpr int MaxYears = 30;

// If the disk is full, the player must still get the catalogue.
void SaveIfPossible(const Call& call, const std::string& name, const std::vector<std::int64_t>& times) {
  try {
    call.Save(name, times);
  } catch (const RequestError&) {
  }
}

// Returns the times of the player's recent launches, including the current one, rounded down to multiples of
// 30 days.
std::vector<std::int64_t> UpdateLaunchTimes(const Call& call) {
  constexpr std::size_t MaxLaunchTimes = 20;
  constexpr std::int64_t Month = 30 * Day, YearTenThousand = 253'402'300'800;
  const std::int64_t currentMonth = call.Seconds() / Month * Month;
  const std::string user = call.Header("x-vard-euid");
  if (user.empty()) return {currentMonth};
  const std::string fileName = "starts/" + user;
  auto launchTimes = call.Load<std::vector<std::int64_t>>(fileName);
  std::erase_if(launchTimes, [](std::int64_t time) { return time < 0 || time >= YearTenThousand; });
  const bool isMonthKnown = std::ranges::count(launchTimes, currentMonth) > 0;
  if (isMonthKnown) return launchTimes;
  launchTimes.push_back(currentMonth);
  if (launchTimes.size() > MaxLaunchTimes) launchTimes.erase(launchTimes.begin());
  SaveIfPossible(call, fileName, launchTimes);
  return launchTimes;
}

// Adds awards that the player owns but that are missing from the list, because a clock was wrong when the
// player won them.
void AddMissingOwnedAwards(const Call& call, std::vector<Award>& awards) {
  std::set<std::uint32_t> listedIds;
  std::map<std::uint32_t, Award> awardsByPictureKey;
  for (const Award& award : awards) {
    listedIds.insert(award.id);
    awardsByPictureKey.try_emplace(GetPictureKey(award.id), award);
  }
  for (const std::uint32_t ownedId : GetOwnedAwards(call)) {
    if (listedIds.contains(ownedId)) continue;
    const auto awardWithSamePicture = awardsByPictureKey.find(GetPictureKey(ownedId));
    if (awardWithSamePicture == awardsByPictureKey.end()) continue;
    Award missingAward = awardWithSamePicture->second;
    missingAward.id = ownedId;
    awards.push_back(std::move(missingAward));
    listedIds.insert(ownedId);
  }
}
}  // namespace

std::set<int> MedalList::GetListedRounds(const Rounds& rounds) const {
  std::set<int> numbers;
  const auto addRounds = [&](std::int64_t from, std::int64_t until) {
    const int firstRound = std::max(rounds.FindRound(from).number, 0);
    const int lastRound = rounds.FindRound(until).number;
    for (int round = firstRound; round <= lastRound; ++round) numbers.insert(round);
  };
  const std::int64_t now = call.Seconds();
  const std::int64_t firstDay = std::clamp(FirstDayOfMedals, now - MaxYears * 365 * Day, now);
  addRounds(firstDay, now + ListingLeadTime);
  // At each launch, the player may have joined the rounds of that time. If the clock was wrong then, these
  // rounds aren't among those above.
  for (const std::int64_t launchTime : launchTimesByServerClock)
    addRounds(launchTime - MaxRoundAge, launchTime + ListingLeadTime);
  return numbers;
}

std::vector<Award> ListMedals(const Call& call) {
  MedalList list{call, UpdateLaunchTimes(call), {}};
  for (const auto addMedals : MedalSources) addMedals(list);
  AddMissingOwnedAwards(call, list.medals);
  return std::move(list.medals);
}

std::vector<Award> ListCups(const Call& call) {
  const base::DateTime lastDay = call.now.AddDays(ListingLeadTime / Day);
  std::vector<Award> cups;
  const int firstYear = std::max(FirstYearOfCups, lastDay.Year() - MaxYears);
  for (base::DateTime month(firstYear, 1, 1); month <= lastDay; month = month.AddMonths(1))
    cups.push_back({CupId(month.Year(), month.Month()), base::Format("cups/{0:00}", month.Month())});
  AddMissingOwnedAwards(call, cups);
  return cups;
}

}  // namespace servers
