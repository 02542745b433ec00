// Tests the award lists of players whose device clocks were wrong.
#include <gmock/gmock.h>

#include "base/text.h"
#include "servers/awards/award_ids.h"
#include "tests/core/temporary_folder.h"

namespace servers {
namespace {

struct AwardLists : testing::Test {
  Call StartIn(int year) const {
    return {.headers = {{"x-vard-eaid", "app"}, {"x-vard-euid", "user"}},
            .now = base::DateTime(year, 5, 20, 0, 0, 0, base::DateKind::Utc),
            .serviceSettings = serviceSettings,
            .files = files,
            .stateFolder = folder.path / "awards"};
  }
  // Returns how often each award is listed when the game starts in `year`. The key is the id of the award.
  std::map<std::uint32_t, int> ListedIn(int year) const {
    std::map<std::uint32_t, int> ids;
    for (const auto& awards : {ListCups(StartIn(year)), ListMedals(StartIn(year))})
      for (const Medal& award : awards) ++ids[award.id];
    return ids;
  }
  // Returns the id of the tournament trophy for the week in which the game starts in `year`.
  std::uint32_t TrophyOf(int year) const {
    return MedalId(MedalKind::Tournament, Rounds{7 * Day}.FindRound(StartIn(year).Seconds()).number);
  }

  const core::TemporaryFolder folder;
  const core::Json serviceSettings;
  const ServedFiles files{folder.path / "served"};
};

TEST_F(AwardLists, HaveWhatBeganUnderAWrongClock) {
  for (const int year : {1990, 2019, 2040, 2026}) EXPECT_EQ(ListedIn(year)[TrophyOf(year)], 1);
  for (const int year : {1990, 2019, 2040}) EXPECT_EQ(ListedIn(2026)[TrophyOf(year)], 1) << year;
}

// A catalogue can contain at most 65,535 awards.
TEST_F(AwardLists, StayShortAndNeedNoRoom) {
  for (int year = 1971; year < 2200; year += 10) ListedIn(year);
  EXPECT_LT(ListedIn(2200).size(), 50'000U);
  std::filesystem::remove_all(folder.path / "awards");
  base::WriteFileSafely(folder.path / "awards", "in the way");
  EXPECT_EQ(ListedIn(2019)[TrophyOf(2019)], 1);
}

TEST_F(AwardLists, KeepWhatThePlayerHas) {
  const std::uint32_t won[]{202102,
                            203505,
                            TrophyOf(2026),
                            TrophyOf(2035),
                            MedalId(MedalKind::TeamRace, 2565, 4),
                            MedalId(MedalKind::Croco, 3400),
                            MedalId(MedalKind::Book, 1465, 1),
                            MedalId(MedalKind::Book, 200, 3),
                            MedalId(MedalKind::Holiday, 1800),
                            MedalId(MedalKind::Season, 500, 63),
                            2301};
  const std::uint32_t unheardOf[]{7, 202099, MedalId(MedalKind::Croco, 3400, 99), 4'000'000'000};
  std::string kept;
  for (const auto& ids : {std::span<const std::uint32_t>(won), {unheardOf}})
    for (const std::uint32_t id : ids)
      kept +=
          base::Format(R"({0}{{"id":{1},"obtained_at":1,"recorded_at":1}})", kept.empty() ? "[" : ",", id);
  base::WriteFileSafely(folder.path / "profile/awards/user.json", kept + "]");
  auto listed = ListedIn(2026);
  for (const std::uint32_t id : won) EXPECT_EQ(listed[id], 1) << id;
  for (const std::uint32_t id : unheardOf) EXPECT_EQ(listed[id], 0) << id;
}

TEST_F(AwardLists, ShowThePlacesOfAllRoundsAlike) {
  std::map<std::uint32_t, std::string> pictures;
  for (const Medal& medal : ListMedals(StartIn(2030))) {
    if (medal.id < IdsPerMedalKind) continue;
    const std::uint32_t round = medal.id % IdsPerMedalKind / 100;
    EXPECT_EQ(pictures.try_emplace(medal.id - round * 100, medal.picture).first->second, medal.picture);
  }
}

}  // namespace
}  // namespace servers
