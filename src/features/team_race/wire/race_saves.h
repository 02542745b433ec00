// The saved data of a team race. The player's progress has its own file.
#pragma once

#include "features/events/contests/contest_records.h"
#include "features/team_race/wire/race_messages.h"

namespace team_race {

struct TeamRaceEventBackendMetaData {
  TeamRaceResponseDataModel Response;  // the last valid response
  std::string State;                   // a token from the server, sent back with the next request
  std::uint32_t ServerTime = 0;        // the latest time that the server has sent, or 0
  std::uint32_t UpdateTime = 0;        // when the next request is due, in server time
  std::uint32_t LocalTime = 0;         // the device's local time when ServerTime arrived
  bool IsUnpublished = false;
};

struct TeamRaceEventMetaData : events::ContestRecord {
  static constexpr serialization::RecordInfo CommonInfo{"TeamRaceCommonData", 24, 23};
  static constexpr serialization::RecordInfo FinishInfo{"TeamRaceFinishData", 26, 25};

  std::uint8_t FinishPosition = 0;  // not used yet
  events::ContestPackages<21> PackagesData;
  TeamRaceEventBackendMetaData Backend;
  events::MasterConfigEvent MasterConfig;
};

struct TeamRaceLevelEventProgressData {
  std::int32_t Score = 0;
  std::uint64_t Timestamp = 0;
};
using CompletedLevels = std::map<std::int32_t, TeamRaceLevelEventProgressData>;

struct TeamRaceEventProgressData {
  team_race::CompletedLevels CompletedLevels;  // won levels that the server hasn't received yet
  std::int32_t SeenPlayerRank = -1;  // 0-based position in the team's list when the player last saw it
  std::int32_t SeenPlayerScore = -1;
  bool CalibrationFinish = false;  // whether the player has been assigned to a team
};

struct TeamRaceEventData {
  std::uint32_t Onboarding = 0;
  TeamRaceEventProgressData Progress;
};

}  // namespace team_race

template <>
struct serialization::Record<team_race::TeamRaceEventBackendMetaData> {
  using T = team_race::TeamRaceEventBackendMetaData;
  static constexpr RecordInfo Info{.name = "TeamRaceEventBackendMetaData", .classId = 22};
  static constexpr std::tuple Fields{Field{1, &T::Response},   Field{2, &T::State},
                                     Field{3, &T::ServerTime}, Field{4, &T::UpdateTime},
                                     Field{5, &T::LocalTime},  Field{6, &T::IsUnpublished}};
};

template <>
struct serialization::Record<team_race::TeamRaceEventMetaData> {
  using T = team_race::TeamRaceEventMetaData;
  static constexpr RecordInfo Info{.name = "TeamRaceEventMetaData", .classId = 20};
  static constexpr auto Fields =
      std::tuple_cat(Record<events::ContestRecord>::Fields,
                     std::tuple{Field{9, &T::FinishPosition}, Field{10, &T::PackagesData},
                                Field{11, &T::Backend}, Field{12, &T::MasterConfig}});
};

template <>
struct serialization::Record<team_race::TeamRaceLevelEventProgressData> {
  using T = team_race::TeamRaceLevelEventProgressData;
  static constexpr RecordInfo Info{.name = "TeamRaceLevelEventProgressData", .classId = 30};
  static constexpr std::tuple Fields{Field{1, &T::Score}, Field{2, &T::Timestamp}};
};

template <>
struct serialization::Record<team_race::TeamRaceEventProgressData> {
  using T = team_race::TeamRaceEventProgressData;
  static constexpr RecordInfo Info{.name = "TeamRaceEventProgressData", .classId = 29};
  static constexpr std::tuple Fields{Field{1, &T::CompletedLevels}, Field{2, &T::SeenPlayerRank},
                                     Field{3, &T::SeenPlayerScore}, Field{4, &T::CalibrationFinish}};
};

template <>
struct serialization::Record<team_race::TeamRaceEventData> {
  using T = team_race::TeamRaceEventData;
  static constexpr RecordInfo Info{.name = "TeamRaceEventData", .classId = 28, .payloadType = 27};
  static constexpr std::tuple Fields{Field{1, &T::Onboarding}, Field{2, &T::Progress}};
};
