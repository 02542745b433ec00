// The configuration of a croco quest: its rules (the balance) and, if it has any, its own levels.
#pragma once

#include "features/events/event_rewards.h"
#include "serialization/record.h"

namespace croco {

struct CrocoQuestEventBalanceMeta {
  std::uint32_t LevelsCount = 0;  // only used without a sequence of levels
  std::uint32_t BotsCount = 0;
  std::uint32_t BotsEliminationPercentFrom = 0;  // how many of the remaining bots drop out after a level
  std::uint32_t BotsEliminationPercentTo = 0;
  std::uint32_t NextTryDelay = 0;  // seconds
  bool UseSequence = false;        // if false, any level of the game counts
};

struct CrocoQuestEventBalanceReward {
  events::EventsRewardType RewardType{};
  std::uint32_t Amount = 0;  // split among all who win the last level

  bool operator==(const CrocoQuestEventBalanceReward&) const = default;
};
using Rewards = std::vector<CrocoQuestEventBalanceReward>;

struct CrocoQuestEventBalanceData {
  std::optional<CrocoQuestEventBalanceMeta> Meta;
  croco::Rewards Rewards;
};

struct CrocoQuestEventSequenceLevel {
  std::string LevelId;
  std::uint32_t Difficulty = 0;
};

struct CrocoQuestEventSequenceData {
  std::vector<CrocoQuestEventSequenceLevel> Levels;
};

}  // namespace croco

template <>
struct serialization::Record<croco::CrocoQuestEventBalanceMeta> {
  using T = croco::CrocoQuestEventBalanceMeta;
  static constexpr RecordInfo Info{.name = "CrocoQuestEventBalanceMeta", .classId = 7};
  static constexpr std::tuple Fields{Field{1, &T::LevelsCount},
                                     Field{2, &T::BotsCount},
                                     Field{3, &T::BotsEliminationPercentFrom},
                                     Field{4, &T::BotsEliminationPercentTo},
                                     Field{5, &T::NextTryDelay},
                                     Field{6, &T::UseSequence}};
};

template <>
struct serialization::Record<croco::CrocoQuestEventBalanceReward> {
  using T = croco::CrocoQuestEventBalanceReward;
  static constexpr RecordInfo Info{.name = "CrocoQuestEventBalanceReward", .classId = 8};
  static constexpr std::tuple Fields{Field{1, &T::RewardType}, Field{2, &T::Amount}};
};

template <>
struct serialization::Record<croco::CrocoQuestEventBalanceData> {
  using T = croco::CrocoQuestEventBalanceData;
  static constexpr RecordInfo Info{.name = "CrocoQuestEventBalanceData", .classId = 5, .payloadType = 3};
  static constexpr std::tuple Fields{Field{1, &T::Meta}, Field{2, &T::Rewards}};
};

template <>
struct serialization::Record<croco::CrocoQuestEventSequenceLevel> {
  using T = croco::CrocoQuestEventSequenceLevel;
  static constexpr RecordInfo Info{.name = "CrocoQuestEventSequenceLevel", .classId = 14};
  static constexpr std::tuple Fields{Field{1, &T::LevelId}, Field{2, &T::Difficulty}};
};

template <>
struct serialization::Record<croco::CrocoQuestEventSequenceData> {
  using T = croco::CrocoQuestEventSequenceData;
  static constexpr RecordInfo Info{.name = "CrocoQuestEventSequenceData", .classId = 13, .payloadType = 5};
  static constexpr std::tuple Fields{Field{1, &T::Levels}};
};
