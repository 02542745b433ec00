// Tests the award lists of players whose device clocks were wrong.
#include <gmock/gmock.h>

#include "base/text.h"
#include "servers/awards/medal_lists.h"
#include "tests/core/temporary_folder.h"

namespace servers {
namespace {

struct AwardLists : testing::Test {
  Call StartGameIn(int year) const {
    return {.headers = {{"x-vard-eaid", "app"}, {"x-vard-euid", "user"}},
            .now = base::DateTime(year, 5, 20, 0, 0, 0, base::DateKind::Utc),
            .serviceSettings = serviceSettings,
            .files = files,
            .stateFolder = folder.path / "awards"};
  }
  // Returns how often each award is listed when the game starts in `year`. The key is the id of the award.
  std::map<std::uint32_t, int> CountAwardsIn(int year) const {
    std::map<std::uint32_t, int> ids;
    for (const auto& awards : {ListCups(StartGameIn(year)), ListMedals(StartGameIn(year))})
      for (const Award& award : awards) ++ids[award.id];
    return ids;
  }
  // Returns the id of a trophy for the tournament that is running when the game starts in `year`.
  std::uint32_t TrophyOfTournamentIn(int year) const {
    return MedalId(MedalKind::Tournament, Rounds{7 * Day}.FindRound(StartGameIn(year).Seconds()).number);
  }

  const core::TemporaryFolder folder;
  const core::Json serviceSettings;
  const ServedFiles files{folder.path / "served"};
};

TEST_F(AwardLists, IncludeTheTrophiesOfYearsWithAWrongClock) {
  for (const int year : {1990, 2019, 2040, 2026})
    EXPECT_EQ(CountAwardsIn(year)[TrophyOfTournamentIn(year)], 1);
  for (const int year : {1990, 2019, 2040})
    EXPECT_EQ(CountAwardsIn(2026)[TrophyOfTournamentIn(year)], 1) << year;
}

// A catalogue can contain at most 65,535 awards. The test checks that there is a safety margin.
TEST_F(AwardLists, StayWithinTheLimitOfACatalogueAfterManyWrongYears) {
  for (int year = 1971; year < 2200; year += 10) CountAwardsIn(year);
  EXPECT_LT(CountAwardsIn(2200).size(), 50'000U);
}

TEST_F(AwardLists, AreCompleteEvenIfNothingCanBeSaved) {
  base::WriteFileSafely(folder.path / "awards", "a file instead of the folder");
  EXPECT_EQ(CountAwardsIn(2019)[TrophyOfTournamentIn(2019)], 1);
}

TEST_F(AwardLists, IncludeAllKnownAwardsThatThePlayerHas) {
  const std::uint32_t medalFromOldVersion = 2301, unknownOldMedal = 7, medalOfUnknownKind = 4'000'000'000;
  const std::vector<std::uint32_t> knownAwards{CupId(2021, 2),
                                               CupId(2035, 5),
                                               TrophyOfTournamentIn(2026),
                                               TrophyOfTournamentIn(2035),
                                               MedalId(MedalKind::TeamRace, 2565, 4),
                                               MedalId(MedalKind::Croco, 3400),
                                               MedalId(MedalKind::Book, 1465, 1),
                                               MedalId(MedalKind::Book, 200, 3),
                                               MedalId(MedalKind::Holiday, 1800),
                                               MedalId(MedalKind::Season, 500, 63),
                                               medalFromOldVersion};
  const int unknownMonth = 99, unknownPlace = 99;
  const std::vector<std::uint32_t> unknownAwards{unknownOldMedal, CupId(2020, unknownMonth),
                                                 MedalId(MedalKind::Croco, 3400, unknownPlace),
                                                 medalOfUnknownKind};
  std::string savedAwards;
  for (const auto& ids : {knownAwards, unknownAwards})
    for (const std::uint32_t id : ids)
      savedAwards += base::Format(R"({0}{{"id":{1},"obtained_at":1,"recorded_at":1}})",
                                  savedAwards.empty() ? "" : ",", id);
  base::WriteFileSafely(folder.path / "profile/awards/user.json", "[" + savedAwards + "]");
  auto awardCounts = CountAwardsIn(2026);
  for (const std::uint32_t id : knownAwards) EXPECT_EQ(awardCounts[id], 1) << id;
  for (const std::uint32_t id : unknownAwards) EXPECT_EQ(awardCounts[id], 0) << id;
}

TEST_F(AwardLists, ShowTheSamePictureForTheSamePlaceInEveryRound) {
  std::map<std::uint32_t, std::string> pictures;
  for (const Award& medal : ListMedals(StartGameIn(2030))) {
    const bool isFromOldVersionWithoutRounds = medal.id < IdsPerMedalKind;
    if (isFromOldVersionWithoutRounds) continue;
    constexpr std::uint32_t IdsPerRound = 100;
    const std::uint32_t round = medal.id % IdsPerMedalKind / IdsPerRound;
    const std::uint32_t idWithoutRound = medal.id - round * IdsPerRound;
    pictures.try_emplace(idWithoutRound, medal.picture);
    EXPECT_EQ(pictures[idWithoutRound], medal.picture);
  }
}

}  // namespace
}  // namespace servers
