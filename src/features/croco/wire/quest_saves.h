// The saved data of a croco quest. The player's progress has its own file.
#pragma once

#include "features/croco/wire/quest_balance.h"
#include "features/events/contests/contest_records.h"

namespace croco {

struct CrocoQuestEventMetaData : events::ContestRecord {
  static constexpr serialization::RecordInfo CommonInfo{"CrocoQuestCommonData", 1, 1};
  static constexpr serialization::RecordInfo FinishInfo{"CrocoQuestFinishData", 2, 2};

  std::uint8_t Segment = 0;  // the player's group, which selects the quest's rules; 0 is the default
  events::ContestPackages<11> PackagesData;
};

// The figures on the screen that represent bots (simulated players). Maps the number of each figure, starting
// from 1, to the letter on it.
using Enemies = std::map<std::uint32_t, std::string>;

struct CrocoQuestEventTotalProgressData {
  std::uint32_t PlayersAliveCount = 0;  // includes the player, unless they have lost
  Enemies EnemiesAlive;
  std::uint32_t LevelsFinished = 0;
};

// The changes caused by the latest level, whether it was won or lost.
struct CrocoQuestEventCurrentProgressData {
  std::uint32_t PlayersFailedCount = 0;  // includes the player, if they have lost
  std::vector<std::uint32_t> EnemiesFailed;
  std::uint32_t LevelsFinished = 0;
  bool IsPlayerFailed = false;
  bool HasProgressToShowOnScreen = false;
  bool IsLockedForUpdate = false;  // levels don't count until the next try
  bool HasProgressToApply = false;
  bool HasProgressToShowOnWidget = false;
};

struct CrocoQuestEventGameplayData {
  std::uint32_t EnemiesEliminationPercentFrom = 0;
  std::uint32_t EnemiesEliminationPercentTo = 0;
  std::uint32_t NextTryDelay = 0;
  std::uint32_t PlayersTotal = 0;
  std::uint32_t LevelsTotal = 0;
  bool IsInNextTryTimeout = false;
  std::uint32_t NextTryTimeoutFinishDate = 0;
  std::uint32_t AttemptNumber = 0;
  bool UseSequence = false;
  std::vector<CrocoQuestEventSequenceLevel> Sequence;
};

struct CrocoQuestEventData {
  std::uint32_t Onboarding = 0;
  CrocoQuestEventTotalProgressData ProgressPrevious;
  CrocoQuestEventCurrentProgressData ProgressDiff;
  croco::Rewards Rewards;
  CrocoQuestEventGameplayData GameplayData;
  CrocoQuestEventTotalProgressData ProgressActual;
};

}  // namespace croco

template <>
struct serialization::Record<croco::CrocoQuestEventMetaData> {
  using T = croco::CrocoQuestEventMetaData;
  static constexpr RecordInfo Info{.name = "CrocoQuestEventMetaData", .classId = 3};
  static constexpr auto Fields = std::tuple_cat(
      Record<events::ContestRecord>::Fields, std::tuple{Field{9, &T::Segment}, Field{10, &T::PackagesData}});
};

template <>
struct serialization::Record<croco::CrocoQuestEventTotalProgressData> {
  using T = croco::CrocoQuestEventTotalProgressData;
  static constexpr RecordInfo Info{.name = "CrocoQuestEventTotalProgressData", .classId = 9};
  static constexpr std::tuple Fields{Field{1, &T::PlayersAliveCount}, Field{2, &T::EnemiesAlive},
                                     Field{3, &T::LevelsFinished}};
};

template <>
struct serialization::Record<croco::CrocoQuestEventCurrentProgressData> {
  using T = croco::CrocoQuestEventCurrentProgressData;
  static constexpr RecordInfo Info{.name = "CrocoQuestEventCurrentProgressData", .classId = 10};
  static constexpr std::tuple Fields{Field{1, &T::PlayersFailedCount},
                                     Field{2, &T::EnemiesFailed, FieldRule::List},
                                     Field{3, &T::LevelsFinished},
                                     Field{4, &T::IsPlayerFailed},
                                     Field{5, &T::HasProgressToShowOnScreen},
                                     Field{6, &T::IsLockedForUpdate},
                                     Field{7, &T::HasProgressToApply},
                                     Field{8, &T::HasProgressToShowOnWidget}};
};

template <>
struct serialization::Record<croco::CrocoQuestEventGameplayData> {
  using T = croco::CrocoQuestEventGameplayData;
  static constexpr RecordInfo Info{.name = "CrocoQuestEventGameplayData", .classId = 12};
  static constexpr std::tuple Fields{Field{1, &T::EnemiesEliminationPercentFrom},
                                     Field{2, &T::EnemiesEliminationPercentTo},
                                     Field{3, &T::NextTryDelay},
                                     Field{4, &T::PlayersTotal},
                                     Field{5, &T::LevelsTotal},
                                     Field{6, &T::IsInNextTryTimeout},
                                     Field{7, &T::NextTryTimeoutFinishDate},
                                     Field{8, &T::AttemptNumber},
                                     Field{9, &T::UseSequence},
                                     Field{10, &T::Sequence}};
};

template <>
struct serialization::Record<croco::CrocoQuestEventData> {
  using T = croco::CrocoQuestEventData;
  static constexpr RecordInfo Info{.name = "CrocoQuestEventData", .classId = 6, .payloadType = 4};
  static constexpr std::tuple Fields{Field{1, &T::Onboarding},
                                     Field{2, &T::ProgressPrevious, FieldRule::Required},
                                     Field{3, &T::ProgressDiff, FieldRule::Required},
                                     Field{4, &T::Rewards, FieldRule::List},
                                     Field{5, &T::GameplayData, FieldRule::Required},
                                     Field{6, &T::ProgressActual, FieldRule::Required}};
};
