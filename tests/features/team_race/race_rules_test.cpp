#include <gmock/gmock.h>

#include "features/team_race/race_analytics.h"
#include "features/team_race/rules/exchange.h"
#include "features/team_race/rules/standings.h"
#include "serialization/serializer.h"

namespace team_race {
namespace {

using testing::ElementsAre;

base::Bytes CopyBytes(const base::Bytes& bytes, std::ptrdiff_t first, std::ptrdiff_t count) {
  return {bytes.begin() + first, bytes.begin() + first + count};
}

constexpr auto TeamAward = static_cast<std::uint32_t>(TeamRaceRewardType::Team);
constexpr auto PersonalAward = static_cast<std::uint32_t>(TeamRaceRewardType::Personal);

// The player is in team 5, which is in fourth place.
TeamRaceResponseDataModel MakeResponseWithFiveTeams() {
  return {.EventId = 7,
          .Awards = {{.AwardId = 11, .Type = TeamAward, .MaxPlace = 1},
                     {.AwardId = 14, .Type = PersonalAward, .MaxPlace = 1},
                     {.AwardId = 15, .Type = PersonalAward, .MaxPlace = 3},
                     {.AwardId = 99, .Type = PersonalAward, .MaxPlace = 4}},
          .Teams = {{.TeamNumber = 1, .Score = 9, .ScoreTime = 1},
                    {.TeamNumber = 2, .Score = 10, .ScoreTime = 8},
                    {.TeamNumber = 3, .Score = 10, .ScoreTime = 5},
                    {.TeamNumber = 4, .Score = 0, .ScoreTime = 0},
                    {.TeamNumber = 5, .My = true, .Score = 3, .ScoreTime = 0}},
          .Users = {{.Name = "Ada", .Score = 2, .ScoreTime = 9},
                    {.Name = "Player", .Me = true, .Score = 2, .ScoreTime = 10},
                    {.Name = "Kai", .Score = 5, .ScoreTime = 11}}};
}

TEST(RaceRecords, RequestsHaveStableFormatAndListLevelsByKey) {
  constexpr int TimeZone = -3;
  CompletedLevels levels{{0, {.Score = 1, .Timestamp = 2}}, {2, {.Score = 0x0304, .Timestamp = 5}}};
  AddLevel(levels, {.Score = 6, .Timestamp = 7});
  EXPECT_EQ(serialization::Serialize(CreateRequest(levels, TimeZone)),
            (base::Bytes{1,  1,   0,   1,   0,   19,  0,  0,  0, 13, 0,   32, 0,   0, 0, 42, 0, 0, 0,  //
                         11, 2,   1,   204, 2,   209, 10, 10, 2, 1,  205, 2,  207,                     //
                         11, 253, 255, 255, 255, 3,   0,                                               //
                         1,  0,   0,   0,   2,   0,   0,  0,  0, 0,  0,   0,                           //
                         6,  0,   0,   0,   7,   0,   0,  0,  0, 0,  0,   0,                           //
                         4,  3,   0,   0,   5,   0,   0,  0,  0, 0,  0,   0}));
}

TEST(RaceRecords, ResponsesHaveStableFormat) {
  EXPECT_EQ(serialization::Serialize(TeamRaceResponseDataModel{.EventId = 7}),
            (base::Bytes{1, 12, 0, 1,   0, 19,  0, 0,   0, 46,  0,   65, 0, 0,   0, 13, 0,   0, 0,  //
                         6, 6,  1, 205, 2, 200, 3, 209, 7, 4,   209, 8,  5, 209, 9, 6,  209, 7,     //
                         7, 3,  1, 205, 2, 205, 3, 205,                                             //
                         8, 4,  1, 205, 2, 200, 3, 205, 4, 207,                                     //
                         9, 4,  1, 208, 2, 200, 3, 205, 4, 207,                                     //
                         6, 7,  0, 0,   0, 1,   0, 0,   0, 0,   0,   0,  0, 0}));
}

TEST(RaceRecords, SavedRecordsHaveStableFormat) {
  const auto commonData = *serialization::Serialize(events::ContestCommonData<TeamRaceEventMetaData>{});
  EXPECT_THAT(CopyBytes(commonData, 0, 12), ElementsAre(1, 23, 0, 1, 0, 19, 0, 0, 0, 153, 0, 172));
  EXPECT_EQ(CopyBytes(commonData, 19, 46),
            (base::Bytes{24, 4,   1, 208, 2, 210, 20,  3,   210, 20,  4,  207,          //
                         20, 12,  1, 205, 2, 205, 3,   205, 4,   201, 5,  207, 6, 201,  //
                         7,  205, 8, 208, 9, 201, 10,  21,  11,  22,  12, 2,            //
                         21, 2,   1, 209, 4, 2,   210, 4}));
  const auto finishData = *serialization::Serialize(events::ContestFinishData<TeamRaceEventMetaData>{});
  EXPECT_THAT(CopyBytes(finishData, 0, 12), ElementsAre(1, 25, 0, 1, 0, 19, 0, 0, 0, 146, 0, 165));
  EXPECT_EQ(serialization::Serialize(TeamRaceEventData{}),
            (base::Bytes{1,  27, 0, 1,   0,   19,  0, 0,   0,   24,  0,   43,  0,   0,   0,   15, 0, 0, 0,  //
                         28, 2,  1, 205, 2,   29,                                                           //
                         29, 4,  1, 211, 204, 30,  2, 204, 3,   204, 4,   200,                              //
                         30, 2,  1, 204, 2,   207,                                                          //
                         28, 0,  0, 0,   0,   0,   0, 255, 255, 255, 255, 255, 255, 255, 255, 0}));
}

TEST(RaceExchange, TimeZonesAreWholeHoursUpToTwelve) {
  struct Case {
    int offsetMinutes;
    int expectedTimeZone;
  };
  for (const auto& [offsetMinutes, expectedTimeZone] :
       {Case{14 * 60, 12}, Case{-12 * 60, -12}, Case{5 * 60 + 45, 5}, Case{-3 * 60 - 30, -3}})
    EXPECT_EQ(ToTimeZone(base::TimeSpan::FromMinutes(offsetMinutes)), expectedTimeZone);
}

TEST(RaceExchange, OnlyFirstTwoRetriesOfUnreachableServerHaveShortDelays) {
  constexpr int ServerError = 500, GatewayTimeout = 504, NoConnection = -1, NoResponse = 0;
  RetryDelays delays;
  EXPECT_EQ(delays.GetNextDelay(ServerError), LongDelay);
  EXPECT_EQ(delays.GetNextDelay(NoConnection), (DelayRange{.MinSeconds = 180, .MaxSeconds = 360}));
  EXPECT_EQ(delays.GetNextDelay(GatewayTimeout), (DelayRange{.MinSeconds = 600, .MaxSeconds = 960}));
  EXPECT_EQ(delays.GetNextDelay(NoResponse), LongDelay);
}

TEST(RaceExchange, ResponsesWithoutPlayerOrTeamsAreInvalid) {
  TeamRaceResponseDataModel response = MakeResponseWithFiveTeams();
  EXPECT_EQ(FindResponseError(response), "");
  response.Users[1].Me = false;
  EXPECT_EQ(FindResponseError(response), "no player entry in users");
  response.Teams.pop_back();
  EXPECT_EQ(FindResponseError(response), "no player team");
  response.Teams.clear();
  EXPECT_EQ(FindResponseError(response), "teams is null");
}

TEST(RaceExchange, NewResponseWithoutAwardsKeepsStoredAwards) {
  TeamRaceResponseDataModel storedResponse = MakeResponseWithFiveTeams();
  UpdateStoredResponse(storedResponse, {.EventId = 7});
  EXPECT_TRUE(storedResponse.Teams.empty());
  EXPECT_EQ(storedResponse.Awards.size(), 4u);
}

TEST(RaceStandings, PlayersTeamHasMiddleLane) {
  using TeamAndPlace = std::pair<int, int>;
  const auto listLanes = [](const TeamRaceResponseDataModel& response) {
    std::vector<TeamAndPlace> lanes;
    for (const RankedTeam& team : AssignTeamsToLanes(response)) lanes.emplace_back(team.TeamId, team.Place);
    return lanes;
  };
  TeamRaceResponseDataModel response = MakeResponseWithFiveTeams();
  EXPECT_THAT(listLanes(response), ElementsAre(TeamAndPlace{3, 1}, TeamAndPlace{4, 5}, TeamAndPlace{5, 4},
                                               TeamAndPlace{2, 2}, TeamAndPlace{1, 3}));
  response.Teams.erase(response.Teams.begin(), response.Teams.begin() + 3);
  EXPECT_THAT(listLanes(response), ElementsAre(TeamAndPlace{5, 1}, TeamAndPlace{4, 2}));
}

TEST(RaceStandings, MaxFieldSizeGrowsDuringRace) {
  constexpr std::uint32_t Duration = 100;
  constexpr float SizeAtStart = 0.3f, SizeAtEnd = 1;
  EXPECT_FLOAT_EQ(CalculateMaxFieldSize(-5, Duration), SizeAtStart);
  EXPECT_FLOAT_EQ(CalculateMaxFieldSize(Duration / 2, Duration), (SizeAtStart + SizeAtEnd) / 2);
  EXPECT_FLOAT_EQ(CalculateMaxFieldSize(2 * Duration, Duration), SizeAtEnd);
}

TEST(RaceStandings, FirstMatchingPersonalAwardDefinesMedal) {
  constexpr int Gold = 0, Silver = 1, NoMedal = -1;
  // The award for fourth place isn't configured.
  const std::vector<events::MasterConfigEventAward> configuredAwards{
      {.AwardId = 11, .Value = 2}, {.AwardId = 14, .Value = 3}, {.AwardId = 15, .Value = 4}};
  const std::vector<int> expectedMedals{Gold, Silver, Silver, NoMedal, NoMedal};
  for (int rank = 0; rank < std::ssize(expectedMedals); ++rank)
    EXPECT_EQ(GetMedalIndexForPersonalLeaderboard(MakeResponseWithFiveTeams(), configuredAwards, rank),
              expectedMedals[static_cast<std::size_t>(rank)])
        << rank;
}

TEST(RaceStandings, FinishReportContainsAllPlaces) {
  constexpr std::uint32_t UnknownAward = 3;
  TeamRaceResponseDataModel response = MakeResponseWithFiveTeams();
  response.ResultAwards = {{.AwardId = 1, .Type = TeamAward, .MaxPlace = 3},
                           {.AwardId = 2, .Type = PersonalAward, .MaxPlace = 10},
                           {.AwardId = 3, .Type = UnknownAward, .MaxPlace = 1}};
  EXPECT_EQ(core::Json(analytics::GetFinishAdditions(response)),
            core::Json(events::Additions{
                {"award_sum", "3"}, {"place_sum", "10"}, {"place_best", 3}, {"team_id", 5}}));
}

}  // namespace
}  // namespace team_race
