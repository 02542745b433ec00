// "croco.dat": the croco quest's onboarding flag, and a failed level that is not reported yet.
#pragma once

#include "serialization/record.h"

namespace serialization {

struct EventsLevelInfoData {
  std::uint32_t EventType = 0;
  std::uint32_t EventId = 0;  // 0: there is no held failure
  std::string EventAnalyticsId;
  std::uint32_t LevelNum = 0;  // from 1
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
  int OnBoardingPopupShown = 0;  // 1 once it was
  FaildData Data;
  bool IsMigrated = false;

  bool operator==(const CrocoSaveData&) const = default;
};

template <>
struct Record<EventsLevelInfoData> {
  static constexpr RecordInfo Info{.name = "EventsLevelInfoData", .classId = 3};
  static constexpr std::tuple Fields{
      Field{1, &EventsLevelInfoData::EventType},        Field{2, &EventsLevelInfoData::EventId},
      Field{3, &EventsLevelInfoData::EventAnalyticsId}, Field{4, &EventsLevelInfoData::LevelNum},
      Field{5, &EventsLevelInfoData::LevelId},          Field{6, &EventsLevelInfoData::Segment},
      Field{7, &EventsLevelInfoData::Difficulty},       Field{8, &EventsLevelInfoData::Progress},
      Field{9, &EventsLevelInfoData::Limited}};
};

template <>
struct Record<FaildData> {
  static constexpr RecordInfo Info{.name = "FaildData", .classId = 2};
  static constexpr std::tuple Fields{Field{1, &FaildData::LevelInfo}, Field{2, &FaildData::TimeIs}};
};

template <>
struct Record<CrocoSaveData> {
  static constexpr RecordInfo Info{.name = "CrocoSaveData", .classId = 1, .payloadType = 36};
  static constexpr std::tuple Fields{Field{1, &CrocoSaveData::OnBoardingPopupShown},
                                     Field{2, &CrocoSaveData::Data}, Field{3, &CrocoSaveData::IsMigrated}};
};

}  // namespace serialization
