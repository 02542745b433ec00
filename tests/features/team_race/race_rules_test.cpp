#include <gmock/gmock.h>

#include "features/team_race/race_analytics.h"
#include "features/team_race/rules/exchange.h"
#include "features/team_race/rules/standings.h"
#include "tests/serialization/stored_form.h"
#include "tests/serialization/stored_record.h"

namespace team_race {
namespace {

using serialization::ReadSchemaOf;
using serialization::StoreRecord;
using testing::ElementsAre;

constexpr auto TeamAward = static_cast<std::uint32_t>(TeamRaceRewardType::Team);
constexpr auto PersonalAward = static_cast<std::uint32_t>(TeamRaceRewardType::Personal);
constexpr std::uint32_t BestTeamAwardId = 11, FirstPlaceAwardId = 14, FirstThreePlacesAwardId = 15,
                        FirstFourPlacesAwardId = 99;

// The player is in team 5, which is in fourth place.
TeamRaceResponseDataModel MakeResponseWithFiveTeams() {
  return {.EventId = 7,
          .Awards = {{.AwardId = BestTeamAwardId, .Type = TeamAward, .MaxPlace = 1},
                     {.AwardId = FirstPlaceAwardId, .Type = PersonalAward, .MaxPlace = 1},
                     {.AwardId = FirstThreePlacesAwardId, .Type = PersonalAward, .MaxPlace = 3},
                     {.AwardId = FirstFourPlacesAwardId, .Type = PersonalAward, .MaxPlace = 4}},
          .Teams = {{.TeamNumber = 1, .Score = 9, .ScoreTime = 1},
                    {.TeamNumber = 2, .Score = 10, .ScoreTime = 8},
                    {.TeamNumber = 3, .Score = 10, .ScoreTime = 5},
                    {.TeamNumber = 4, .Score = 0, .ScoreTime = 0},
                    {.TeamNumber = 5, .My = true, .Score = 3, .ScoreTime = 0}},
          .Users = {{.Name = "Ada", .Score = 2, .ScoreTime = 9},
                    {.Name = "Player", .Me = true, .Score = 2, .ScoreTime = 10},
                    {.Name = "Kai", .Score = 5, .ScoreTime = 11}}};
}

// --- stored and transmitted records

template <class T>
int GetPayloadType(const T& record) {
  constexpr std::size_t PayloadTypePosition = 1;
  return StoreRecord(record).header.at(PayloadTypePosition);
}

base::Bytes Join(const std::vector<base::Bytes>& values) {
  base::Bytes joinedBytes;
  for (const base::Bytes& value : values) joinedBytes.insert(joinedBytes.end(), value.begin(), value.end());
  return joinedBytes;
}

constexpr const char* ResponseSchema =
    "#6 uint bool array<#7> array<#8> array<#9> array<#7>; #7 uint uint uint; #8 uint bool uint ulong; "
    "#9 text bool uint ulong";

TEST(RaceRecords, RequestsHaveStableFormatAndListLevelsByKey) {
  constexpr int TimeZone = -3;
  CompletedLevels levels{{0, {.Score = 1, .Timestamp = 2}}, {2, {.Score = 0x0304, .Timestamp = 5}}};
  AddLevel(levels, {.Score = 6, .Timestamp = 7});
  const TeamRaceRequestDataModel request = CreateRequest(levels, TimeZone);
  EXPECT_EQ(GetPayloadType(request), 1);
  EXPECT_EQ(ReadSchemaOf(request), "#11 int array<#10>; #10 uint ulong");

  const base::Bytes classId{11}, timeZone{253, 255, 255, 255}, levelCount{3, 0};
  const base::Bytes firstLevel{1, 0, 0, 0, 2, 0, 0, 0, 0, 0, 0, 0};
  const base::Bytes addedLevel{6, 0, 0, 0, 7, 0, 0, 0, 0, 0, 0, 0};
  const base::Bytes lastLevel{4, 3, 0, 0, 5, 0, 0, 0, 0, 0, 0, 0};
  EXPECT_EQ(StoreRecord(request).content,
            Join({classId, timeZone, levelCount, firstLevel, addedLevel, lastLevel}));
}

TEST(RaceRecords, ResponsesHaveStableFormat) {
  const TeamRaceResponseDataModel response{.EventId = 7};
  EXPECT_EQ(GetPayloadType(response), 12);
  EXPECT_EQ(ReadSchemaOf(response), ResponseSchema);
  const base::Bytes classId{6}, eventId{7, 0, 0, 0}, isSilent{1}, emptyArray{0, 0};
  EXPECT_EQ(StoreRecord(response).content,
            Join({classId, eventId, isSilent, emptyArray, emptyArray, emptyArray, emptyArray}));
}

TEST(RaceRecords, ListsOfRacesHaveStableFormat) {
  const std::string race = "#20 uint uint uint byte ulong byte uint text byte #21 #22 #2";
  const std::string packages = "#21 array<#4> list<#4>; #4 uint uint uint uint text";
  const std::string serverState = std::string("#22 #6 text uint uint uint bool; ") + ResponseSchema;
  const std::string configuration =
      "#2 #3 array<#4> array<#5> array<byte>; #3 uint uint uint text uint map<uint,uint>; #5 uint uint";
  const std::string raceSchema = race + "; " + packages + "; " + serverState + "; " + configuration;

  const events::ContestCommonData<TeamRaceEventMetaData> currentRaces{};
  EXPECT_EQ(GetPayloadType(currentRaces), 23);
  EXPECT_EQ(ReadSchemaOf(currentRaces), "#24 text list<#20> list<#20> ulong; " + raceSchema);
  const events::ContestFinishData<TeamRaceEventMetaData> finishedRaces{};
  EXPECT_EQ(GetPayloadType(finishedRaces), 25);
  EXPECT_EQ(ReadSchemaOf(finishedRaces), "#26 list<#20>; " + raceSchema);
}

TEST(RaceRecords, ProgressHasStableFormat) {
  const TeamRaceEventData progress{};
  EXPECT_EQ(GetPayloadType(progress), 27);
  EXPECT_EQ(ReadSchemaOf(progress), "#28 uint #29; #29 map<int,#30> int int bool; #30 int ulong");
  const base::Bytes classId{28}, onboarding{0, 0, 0, 0}, levelCount{0, 0}, isCalibrated{0};
  const base::Bytes unknownRank{255, 255, 255, 255}, unknownScore{255, 255, 255, 255};
  EXPECT_EQ(StoreRecord(progress).content,
            Join({classId, onboarding, levelCount, unknownRank, unknownScore, isCalibrated}));
}

// --- exchange with the server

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

// --- standings

TEST(RaceStandings, PlayersTeamHasMiddleLane) {
  using TeamAndPlace = std::pair<int, int>;
  const auto listLanes = [](const TeamRaceResponseDataModel& response) {
    std::vector<TeamAndPlace> lanes;
    for (const RankedTeam& team : AssignTeamsToLanes(response)) lanes.emplace_back(team.TeamId, team.Place);
    return lanes;
  };
  constexpr int PlayersTeam = 5;
  TeamRaceResponseDataModel response = MakeResponseWithFiveTeams();
  EXPECT_THAT(listLanes(response),
              ElementsAre(TeamAndPlace{3, 1}, TeamAndPlace{4, 5}, TeamAndPlace{PlayersTeam, 4},
                          TeamAndPlace{2, 2}, TeamAndPlace{1, 3}));
  response.Teams.erase(response.Teams.begin(), response.Teams.begin() + 3);
  EXPECT_THAT(listLanes(response), ElementsAre(TeamAndPlace{PlayersTeam, 1}, TeamAndPlace{4, 2}));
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
  constexpr std::uint32_t TeamBronze = 2, PersonalGold = 3, PersonalSilver = 4;
  const std::vector<events::MasterConfigEventAward> configuredAwards{
      {.AwardId = BestTeamAwardId, .Value = TeamBronze},
      {.AwardId = FirstPlaceAwardId, .Value = PersonalGold},
      {.AwardId = FirstThreePlacesAwardId, .Value = PersonalSilver}};
  const auto getMedal = [&](int place) {
    return GetMedalIndexForPersonalLeaderboard(MakeResponseWithFiveTeams(), configuredAwards, place - 1);
  };
  EXPECT_EQ(getMedal(1), Gold);
  EXPECT_EQ(getMedal(2), Silver);
  EXPECT_EQ(getMedal(3), Silver);
  EXPECT_EQ(getMedal(4), NoMedal) << "its award isn't configured";
  EXPECT_EQ(getMedal(5), NoMedal);
}

TEST(RaceStandings, FinishReportContainsLastPlaceOfEachWonAward) {
  constexpr std::uint32_t UnknownAward = 3, LastPlaceOfTeamAward = 3, LastPlaceOfPersonalAward = 10;
  constexpr int PlayersPlace = 3, PlayersTeam = 5;
  TeamRaceResponseDataModel response = MakeResponseWithFiveTeams();
  response.ResultAwards = {{.AwardId = 1, .Type = TeamAward, .MaxPlace = LastPlaceOfTeamAward},
                           {.AwardId = 2, .Type = PersonalAward, .MaxPlace = LastPlaceOfPersonalAward},
                           {.AwardId = 3, .Type = UnknownAward, .MaxPlace = 1}};
  const events::Additions expectedParameters{{"award_sum", std::to_string(LastPlaceOfTeamAward)},
                                             {"place_sum", std::to_string(LastPlaceOfPersonalAward)},
                                             {"place_best", PlayersPlace},
                                             {"team_id", PlayersTeam}};
  EXPECT_EQ(core::Json(analytics::GetFinishReportParameters(response)), core::Json(expectedParameters))
      << "despite their names, award_sum and place_sum aren't sums";
}

}  // namespace
}  // namespace team_race
