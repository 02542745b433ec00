#include <gmock/gmock.h>

#include "features/team_race/race_analytics.h"
#include "features/team_race/rules/exchange.h"
#include "features/team_race/rules/standings.h"
#include "serialization/serializer.h"

namespace team_race {
namespace {

using testing::ElementsAre;

base::Bytes Slice(const base::Bytes& bytes, std::ptrdiff_t from, std::ptrdiff_t count) {
  return {bytes.begin() + from, bytes.begin() + from + count};
}

TeamRaceResponseDataModel FiveTeams() {
  return {
      .EventId = 7,
      .Awards = {{11, 1, 1}, {14, 2, 1}, {15, 2, 3}, {99, 2, 4}},
      .Teams = {{1, false, 9, 1}, {2, false, 10, 8}, {3, false, 10, 5}, {4, false, 0, 0}, {5, true, 3, 0}},
      .Users = {{"Ada", false, 2, 9}, {"Player", true, 2, 10}, {"Kai", false, 5, 11}}};
}

TEST(RaceRecords, RequestsListGamesByKey) {
  CompletedLevels levels{{0, {1, 2}}, {2, {0x0304, 5}}};
  AddLevel(levels, {6, 7});
  EXPECT_EQ(serialization::Serialize(CreateRequest(levels, -3)),
            (base::Bytes{1,  1,   0,   1,   0,   19,  0,  0,  0, 13, 0,   32, 0,   0, 0, 42, 0, 0, 0,  //
                         11, 2,   1,   204, 2,   209, 10, 10, 2, 1,  205, 2,  207,                     //
                         11, 253, 255, 255, 255, 3,   0,                                               //
                         1,  0,   0,   0,   2,   0,   0,  0,  0, 0,  0,   0,                           //
                         6,  0,   0,   0,   7,   0,   0,  0,  0, 0,  0,   0,                           //
                         4,  3,   0,   0,   5,   0,   0,  0,  0, 0,  0,   0}));
}

TEST(RaceRecords, ResponsesAreSilentByDefault) {
  EXPECT_EQ(serialization::Serialize(TeamRaceResponseDataModel{.EventId = 7}),
            (base::Bytes{1, 12, 0, 1,   0, 19,  0, 0,   0, 46,  0,   65, 0, 0,   0, 13, 0,   0, 0,  //
                         6, 6,  1, 205, 2, 200, 3, 209, 7, 4,   209, 8,  5, 209, 9, 6,  209, 7,     //
                         7, 3,  1, 205, 2, 205, 3, 205,                                             //
                         8, 4,  1, 205, 2, 200, 3, 205, 4, 207,                                     //
                         9, 4,  1, 208, 2, 200, 3, 205, 4, 207,                                     //
                         6, 7,  0, 0,   0, 1,   0, 0,   0, 0,   0,   0,  0, 0}));
}

TEST(RaceRecords, SavedRecordsKeepTheirSchema) {
  const auto common = *serialization::Serialize(events::ContestCommonData<TeamRaceEventMetaData>{});
  EXPECT_THAT(Slice(common, 0, 12), ElementsAre(1, 23, 0, 1, 0, 19, 0, 0, 0, 153, 0, 172));
  EXPECT_EQ(Slice(common, 19, 46),
            (base::Bytes{24, 4,   1, 208, 2, 210, 20,  3,   210, 20,  4,  207,          //
                         20, 12,  1, 205, 2, 205, 3,   205, 4,   201, 5,  207, 6, 201,  //
                         7,  205, 8, 208, 9, 201, 10,  21,  11,  22,  12, 2,            //
                         21, 2,   1, 209, 4, 2,   210, 4}));
  const auto finish = *serialization::Serialize(events::ContestFinishData<TeamRaceEventMetaData>{});
  EXPECT_THAT(Slice(finish, 0, 12), ElementsAre(1, 25, 0, 1, 0, 19, 0, 0, 0, 146, 0, 165));
  EXPECT_EQ(serialization::Serialize(TeamRaceEventData{}),
            (base::Bytes{1,  27, 0, 1,   0,   19,  0, 0,   0,   24,  0,   43,  0,   0,   0,   15, 0, 0, 0,  //
                         28, 2,  1, 205, 2,   29,                                                           //
                         29, 4,  1, 211, 204, 30,  2, 204, 3,   204, 4,   200,                              //
                         30, 2,  1, 204, 2,   207,                                                          //
                         28, 0,  0, 0,   0,   0,   0, 255, 255, 255, 255, 255, 255, 255, 255, 0}));
}

TEST(RaceExchange, TimeZonesAreWholeHoursUpToTwelve) {
  for (auto [minutes, zone] : {std::pair{14 * 60, 12}, {-12 * 60, -12}, {345, 5}, {-210, -3}})
    EXPECT_EQ(ToTimeZone(base::TimeSpan::FromMinutes(minutes)), zone);
}

TEST(RaceExchange, OnlyTheFirstTwoRetriesHaveShortDelays) {
  RetryDelays retries;
  EXPECT_EQ(retries.GetNextDelay(500), LongDelay);
  EXPECT_EQ(retries.GetNextDelay(-1), (DelayRange{180, 360}));
  EXPECT_EQ(retries.GetNextDelay(504), (DelayRange{600, 960}));
  EXPECT_EQ(retries.GetNextDelay(0), LongDelay);
}

TEST(RaceExchange, ResponsesNeedThePlayerAndKeepEarlierAwards) {
  auto answer = FiveTeams();
  EXPECT_EQ(FindResponseError(answer), "");
  answer.Users[1].Me = false;
  EXPECT_EQ(FindResponseError(answer), "no player entry in users");
  answer.Teams.pop_back();
  EXPECT_EQ(FindResponseError(answer), "no player team");
  UpdateStoredResponse(answer, {.EventId = 7});
  EXPECT_EQ(FindResponseError(answer), "teams is null");
  EXPECT_EQ(answer.Awards.size(), 4u);
}

TEST(RaceStandings, ThePlayersTeamHasTheMiddleLane) {
  auto answer = FiveTeams();
  const auto lanes = [&] {
    std::vector<std::pair<int, int>> teamAndPlace;
    for (const RankedTeam& team : AssignTeamsToLanes(answer))
      teamAndPlace.emplace_back(team.TeamId, team.Place);
    return teamAndPlace;
  };
  using P = std::pair<int, int>;
  EXPECT_THAT(lanes(), ElementsAre(P{3, 1}, P{4, 5}, P{5, 4}, P{2, 2}, P{1, 3}));
  answer.Teams.erase(answer.Teams.begin(), answer.Teams.begin() + 3);
  EXPECT_THAT(lanes(), ElementsAre(P{5, 1}, P{4, 2}));
  for (auto [elapsed, size] : {std::pair{-5, 0.3f}, {50, 0.65f}, {200, 1.0f}})
    EXPECT_FLOAT_EQ(CalculateMaxFieldSize(elapsed, 100), size);
}

TEST(RaceStandings, TheFirstMatchingPersonalAwardDefinesTheMedal) {
  const std::vector<events::MasterConfigEventAward> configured{{11, 2}, {14, 3}, {15, 4}};
  for (auto [rank, medal] : {std::pair{0, 0}, {1, 1}, {2, 1}, {3, -1}, {4, -1}})
    EXPECT_EQ(GetMedalIndexForPersonalLeaderboard(FiveTeams(), configured, rank), medal) << rank;
}

TEST(RaceStandings, FinishReportContainsAllPlaces) {
  auto answer = FiveTeams();
  answer.ResultAwards = {{1, 1, 3}, {2, 2, 10}, {3, 3, 1}};
  EXPECT_EQ(core::Json(analytics::GetFinishAdditions(answer)),
            core::Json(events::Additions{
                {"award_sum", "3"}, {"place_sum", "10"}, {"place_best", 3}, {"team_id", 5}}));
}

}  // namespace
}  // namespace team_race
