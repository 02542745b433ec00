// The levels and rewards of a story book. Each group of players has its own SegmentBalance.
#pragma once

#include "features/events/event_rewards.h"
#include "serialization/record.h"

namespace book {

struct LevelBalance {
  std::string LevelId;
  std::uint32_t Difficulty = 0;
  bool IsOpenPiece = false;    // winning it uncovers the next piece of the picture
  bool IsOpenChapter = false;  // the last level of its chapter

  // The following fields aren't saved. CalculateUnsavedFields() calculates them. All except Index are
  // 1-based.
  std::uint32_t Index = 0;
  std::uint8_t Chapter = 0;
  std::uint32_t NumberInChapter = 0;
  std::uint32_t Stage = 0;  // the piece of the picture that is uncovered next
};

struct EventBalanceReward {
  events::EventsRewardType RewardType{};
  std::uint32_t Amount = 0;
};

struct SegmentBalance {
  std::vector<LevelBalance> Levels;
  std::vector<EventBalanceReward> Rewards;
  std::map<int, std::vector<LevelBalance>> LevelsByChapter;  // not saved
};

struct EventBalance {
  std::vector<SegmentBalance> Segments;
};

}  // namespace book

template <>
struct serialization::Record<book::LevelBalance> {
  using T = book::LevelBalance;
  static constexpr RecordInfo Info{.name = "LevelBalance", .classId = 12};
  static constexpr std::tuple Fields{Field{1, &T::LevelId}, Field{2, &T::Difficulty},
                                     Field{3, &T::IsOpenPiece}, Field{4, &T::IsOpenChapter}};
};

template <>
struct serialization::Record<book::EventBalanceReward> {
  using T = book::EventBalanceReward;
  static constexpr RecordInfo Info{.name = "EventBalanceReward", .classId = 13};
  static constexpr std::tuple Fields{Field{1, &T::RewardType}, Field{2, &T::Amount}};
};

template <>
struct serialization::Record<book::SegmentBalance> {
  using T = book::SegmentBalance;
  static constexpr RecordInfo Info{.name = "SegmentBalance", .classId = 11, .payloadType = 11};
  static constexpr std::tuple Fields{Field{1, &T::Levels}, Field{2, &T::Rewards}};
};

template <>
struct serialization::Record<book::EventBalance> {
  static constexpr RecordInfo Info{.name = "EventBalance", .classId = 10, .payloadType = 10};
  static constexpr std::tuple Fields{Field{1, &book::EventBalance::Segments}};
};
