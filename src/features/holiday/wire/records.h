// The saved data of holiday events, and the format of their level configuration.
#pragma once

#include "features/events/chains/chain_records.h"
#include "features/holiday/rules/balance.h"

namespace holiday {

// Each value is a bit of its own, so several flags fit into one number: 5 means
// NeedWidgetAnimation and NeedBadgeOnWidget. A new flag needs the next free power of two, 32.
enum class PreparationEventFlags : std::uint64_t {
  NeedWidgetAnimation = 1,  // a level has counted since the widget was last shown
  IsWidgetCompleted = 2,
  NeedBadgeOnWidget = 4,  // a gift is waiting on the event screen
  IsWin = 8,
  IsBannerHidden = 16
};

struct EventPersistantData : events::ChainProgress {
  std::string LastAwardedLevelId;
  // -1 until it is determined from CurrentLevelId. LastAwardedLevelIndex is determined from
  // LastAwardedLevelId in the same way.
  int CurrentLevelIndex = -1;
  // As wide as the underlying type of PreparationEventFlags. At 0, no flag is set.
  std::uint64_t AdditionalFlags = 0;
};

struct EventsPersistantData : events::ChainCommonData {
  bool IsPlayButtonPressed = false;
};

}  // namespace holiday

template <>
struct serialization::Record<holiday::EventPersistantData> {
  using T = holiday::EventPersistantData;
  // The class ids in this file differ from each other. Where a record also has a payload type, it
  // equals the class id.
  static constexpr RecordInfo Info{.name = "EventPersistantData", .classId = 3, .payloadType = 3};
  // Inherited and own members share one numbering, whatever struct declares them. The numbers
  // belong to the saved format: changing or reusing one would make existing saves load into the
  // wrong member, so a new member takes 15. Both the level ids and their indexes are saved.
  static constexpr std::tuple Fields{Field{1, &T::State},
                                     Field{2, &T::StartTime},
                                     Field{3, &T::FinishTime},
                                     Field{4, &T::IsBannerShown},
                                     Field{5, &T::CurrentLevelProgress},
                                     Field{6, &T::CurrentLevelId},
                                     Field{7, &T::LastAwardedLevelId},
                                     Field{8, &T::ContentSegment},
                                     Field{9, &T::OnboardingValue},
                                     Field{10, &T::IsFinishPopupShown},
                                     Field{11, &T::IsEventScreenShown},
                                     Field{12, &T::CurrentLevelIndex},
                                     Field{13, &T::LastAwardedLevelIndex},
                                     Field{14, &T::AdditionalFlags}};
};

template <>
struct serialization::Record<holiday::EventsPersistantData> {
  using T = holiday::EventsPersistantData;
  static constexpr RecordInfo Info{.name = "EventsPersistantData", .classId = 2, .payloadType = 2};
  // Only IsPlayButtonPressed is declared by the struct itself; the other members are inherited.
  // CachedEvents is the one field here with a list rule.
  static constexpr std::tuple Fields{Field{1, &T::IsTutorialPopUpShown},
                                     Field{2, &T::CachedEvents, FieldRule::List},
                                     Field{3, &T::IsPlayButtonPressed}, Field{4, &T::Version}};
};

template <>
struct serialization::Record<holiday::LevelBalance> {
  using T = holiday::LevelBalance;
  // Unlike the other records here, this one sets no payload type.
  static constexpr RecordInfo Info{.name = "LevelBalance", .classId = 12};
  static constexpr std::tuple Fields{Field{1, &T::LevelId}, Field{2, &T::Difficulty},
                                     Field{3, &T::HideItemIds}, Field{4, &T::ShowItemIds},
                                     Field{5, &T::FinalHideItemIds}};
};

template <>
struct serialization::Record<holiday::SegmentBalance> {
  using T = holiday::SegmentBalance;
  static constexpr RecordInfo Info{.name = "SegmentBalance", .classId = 11, .payloadType = 11};
  // RewardsInfo, which the win screen's widget reads from a segment, isn't listed, so loading this
  // record alone doesn't fill it. A member that should come from the configuration must be added
  // here with an unused number.
  static constexpr std::tuple Fields{Field{1, &T::Levels}, Field{2, &T::ListedStartItemIds}};
};

template <>
struct serialization::Record<holiday::EventBalance> {
  using T = holiday::EventBalance;
  static constexpr RecordInfo Info{.name = "EventBalance", .classId = 10, .payloadType = 10};
  static constexpr std::tuple Fields{Field{1, &T::Segments}, Field{2, &T::Mode}, Field{3, &T::FinishMode}};
};
