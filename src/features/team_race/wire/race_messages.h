// The messages between the game and the race server. The game also saves the last valid response.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "serialization/record.h"

namespace team_race {

struct TeamRaceRequestGamesDataModel {
  std::uint32_t Score = 0;
  std::uint64_t Time = 0;  // the latest known server time when the level was won
};

struct TeamRaceRequestDataModel {
  std::int32_t Timezone = 0;  // in whole hours
  std::vector<TeamRaceRequestGamesDataModel> Games;
};

enum class TeamRaceRewardType : std::uint32_t { None = 0, Team = 1, Personal = 2 };

struct TeamRaceResponseResultAwardDataModel {
  std::uint32_t AwardId = 0;  // 0 marks the end of the won awards
  std::uint32_t Type = 0;
  std::uint32_t MaxPlace = 0;  // the last place that wins this award, 1-based

  TeamRaceRewardType RewardType() const {
    return Type == 1 || Type == 2 ? static_cast<TeamRaceRewardType>(Type) : TeamRaceRewardType::None;
  }
};

struct TeamRaceResponseTeamDataModel {
  std::uint32_t TeamNumber = 0;  // 1-based
  bool My = false;
  std::uint32_t Score = 0;
  std::uint64_t ScoreTime = 0;  // when the score was reached; in a tie, the earlier team leads
};

struct TeamRaceResponseUserDataModel {
  std::string Name;
  bool Me = false;
  std::uint32_t Score = 0;
  std::uint64_t ScoreTime = 0;
};

struct TeamRaceResponseDataModel {
  std::uint32_t EventId = 0;                                 // 0 before the first response
  bool IsSilent = true;                                      // if true, no banner and no widget are shown
  std::vector<TeamRaceResponseResultAwardDataModel> Awards;  // awards that can be won
  std::vector<TeamRaceResponseTeamDataModel> Teams;
  std::vector<TeamRaceResponseUserDataModel> Users;                // the members of the player's team
  std::vector<TeamRaceResponseResultAwardDataModel> ResultAwards;  // awards that the player has won
};

}  // namespace team_race

template <>
struct serialization::Record<team_race::TeamRaceRequestGamesDataModel> {
  using T = team_race::TeamRaceRequestGamesDataModel;
  static constexpr RecordInfo Info{.name = "TeamRaceRequestGamesDataModel", .classId = 10};
  static constexpr std::tuple Fields{Field{1, &T::Score}, Field{2, &T::Time}};
};

template <>
struct serialization::Record<team_race::TeamRaceRequestDataModel> {
  using T = team_race::TeamRaceRequestDataModel;
  static constexpr RecordInfo Info{.name = "TeamRaceRequestDataModel", .classId = 11, .payloadType = 1};
  static constexpr std::tuple Fields{Field{1, &T::Timezone}, Field{2, &T::Games}};
};

template <>
struct serialization::Record<team_race::TeamRaceResponseResultAwardDataModel> {
  using T = team_race::TeamRaceResponseResultAwardDataModel;
  static constexpr RecordInfo Info{.name = "TeamRaceResponseResultAwardDataModel", .classId = 7};
  static constexpr std::tuple Fields{Field{1, &T::AwardId}, Field{2, &T::Type}, Field{3, &T::MaxPlace}};
};

template <>
struct serialization::Record<team_race::TeamRaceResponseTeamDataModel> {
  using T = team_race::TeamRaceResponseTeamDataModel;
  static constexpr RecordInfo Info{.name = "TeamRaceResponseTeamDataModel", .classId = 8};
  static constexpr std::tuple Fields{Field{1, &T::TeamNumber}, Field{2, &T::My}, Field{3, &T::Score},
                                     Field{4, &T::ScoreTime}};
};

template <>
struct serialization::Record<team_race::TeamRaceResponseUserDataModel> {
  using T = team_race::TeamRaceResponseUserDataModel;
  static constexpr RecordInfo Info{.name = "TeamRaceResponseUserDataModel", .classId = 9};
  static constexpr std::tuple Fields{Field{1, &T::Name}, Field{2, &T::Me}, Field{3, &T::Score},
                                     Field{4, &T::ScoreTime}};
};

template <>
struct serialization::Record<team_race::TeamRaceResponseDataModel> {
  using T = team_race::TeamRaceResponseDataModel;
  static constexpr RecordInfo Info{.name = "TeamRaceResponseDataModel", .classId = 6, .payloadType = 12};
  static constexpr std::tuple Fields{Field{1, &T::EventId}, Field{2, &T::IsSilent},
                                     Field{3, &T::Awards},  Field{4, &T::Teams},
                                     Field{5, &T::Users},   Field{6, &T::ResultAwards}};
};
