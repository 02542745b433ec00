// What the game and the race's server say to each other. The last answer is also stored as it came.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "serialization/record.h"

namespace team_race {

struct TeamRaceRequestGamesDataModel {
  std::uint32_t Score = 0;
  std::uint64_t Time = 0;  // the server's, as the device knew it then
};

struct TeamRaceRequestDataModel {
  std::int32_t Timezone = 0;  // whole hours
  std::vector<TeamRaceRequestGamesDataModel> Games;
};

enum class TeamRaceRewardType : std::uint32_t { None = 0, Team = 1, Personal = 2 };

struct TeamRaceResponseResultAwardDataModel {
  std::uint32_t AwardId = 0;  // 0 ends a list of those that were won
  std::uint32_t Type = 0;
  std::uint32_t MaxPlace = 0;  // the last that earns it, from 1

  TeamRaceRewardType RewardType() const {
    return Type == 1 || Type == 2 ? static_cast<TeamRaceRewardType>(Type) : TeamRaceRewardType::None;
  }
};

struct TeamRaceResponseTeamDataModel {
  std::uint32_t TeamNumber = 0;  // from 1
  bool My = false;
  std::uint32_t Score = 0;
  std::uint64_t ScoreTime = 0;  // when it was reached; the earlier wins a tie
};

struct TeamRaceResponseUserDataModel {
  std::string Name;
  bool Me = false;
  std::uint32_t Score = 0;
  std::uint64_t ScoreTime = 0;
};

struct TeamRaceResponseDataModel {
  std::uint32_t EventId = 0;                                 // 0: there has been no answer
  bool IsSilent = true;                                      // no banner and no widget
  std::vector<TeamRaceResponseResultAwardDataModel> Awards;  // on offer
  std::vector<TeamRaceResponseTeamDataModel> Teams;
  std::vector<TeamRaceResponseUserDataModel> Users;                // of the player's team
  std::vector<TeamRaceResponseResultAwardDataModel> ResultAwards;  // won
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
