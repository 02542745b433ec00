// The contents of the file "croco.dat": whether the croco quest's introduction was shown, and a lost level
// that hasn't been reported to the quest yet.
#pragma once

#include "serialization/record.h"

namespace events {

struct EventsLevelInfoData {
  std::uint32_t EventType = 0;
  std::uint32_t EventId = 0;  // 0 if there is no lost level
  std::string EventAnalyticsId;
  std::uint32_t LevelNum = 0;  // 1-based
  std::string LevelId;
  int Segment = 0;
  std::uint32_t Difficulty = 0;
  float Progress = 0;
  bool Limited = false;

  bool operator==(const EventsLevelInfoData&) const = default;
};

struct FaildData {
  EventsLevelInfoData LevelInfo;
  int TimeIs = 0;  // whole seconds played

  bool operator==(const FaildData&) const = default;
};

struct CrocoSaveData {
  int OnBoardingPopupShown = 0;  // 1 if it was shown
  FaildData Data;
  bool IsMigrated = false;

  bool operator==(const CrocoSaveData&) const = default;
};

}  // namespace events

template <>
struct serialization::Record<events::EventsLevelInfoData> {
  using T = events::EventsLevelInfoData;
  static constexpr RecordInfo Info{.name = "EventsLevelInfoData", .classId = 3};
  static constexpr std::tuple Fields{
      Field{1, &T::EventType},  Field{2, &T::EventId},  Field{3, &T::EventAnalyticsId},
      Field{4, &T::LevelNum},   Field{5, &T::LevelId},  Field{6, &T::Segment},
      Field{7, &T::Difficulty}, Field{8, &T::Progress}, Field{9, &T::Limited}};
};

template <>
struct serialization::Record<events::FaildData> {
  using T = events::FaildData;
  static constexpr RecordInfo Info{.name = "FaildData", .classId = 2};
  static constexpr std::tuple Fields{Field{1, &T::LevelInfo}, Field{2, &T::TimeIs}};
};

template <>
struct serialization::Record<events::CrocoSaveData> {
  using T = events::CrocoSaveData;
  static constexpr RecordInfo Info{.name = "CrocoSaveData", .classId = 1, .payloadType = 36};
  static constexpr std::tuple Fields{Field{1, &T::OnBoardingPopupShown}, Field{2, &T::Data},
                                     Field{3, &T::IsMigrated}};
};
