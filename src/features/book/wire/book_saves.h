// The saved data of the story book, a live event with several books. All books share one
// EventsPersistantData, and each book has its own EventPersistantData.
#pragma once

#include "features/events/chains/chain_records.h"

namespace book {

struct EventsPersistantData : events::ChainCommonData {};

// The player's progress in one book. The inherited field `LastAwardedLevelIndex` is the last level whose win
// the book screen has already shown.
struct EventPersistantData : events::ChainProgress {
  std::uint32_t CurrentStage = 1;
  std::uint8_t CurrentChapter = 1;
  bool IsWinPopupShown = false;
  bool IsCompleted = false;  // remains true after the book has expired
  bool WasSegmentSet = false;
};

}  // namespace book

template <>
struct serialization::Record<book::EventsPersistantData> {
  using T = book::EventsPersistantData;
  static constexpr RecordInfo Info{.name = "EventsPersistantData", .classId = 2, .payloadType = 2};
  static constexpr std::tuple Fields{Field{1, &T::IsTutorialPopUpShown},
                                     Field{2, &T::CachedEvents, FieldRule::List}, Field{3, &T::Version}};
};

template <>
struct serialization::Record<book::EventPersistantData> {
  using T = book::EventPersistantData;
  static constexpr RecordInfo Info{.name = "EventPersistantData", .classId = 3, .payloadType = 3};
  static constexpr std::tuple Fields{Field{1, &T::State},
                                     Field{2, &T::StartTime},
                                     Field{3, &T::FinishTime},
                                     Field{4, &T::CurrentLevelProgress},
                                     Field{5, &T::CurrentLevelId},
                                     Field{6, &T::CurrentStage},
                                     Field{7, &T::CurrentChapter},
                                     Field{8, &T::LastAwardedLevelIndex},
                                     Field{9, &T::ContentSegment},
                                     Field{10, &T::OnboardingValue},
                                     Field{11, &T::IsBannerShown},
                                     Field{12, &T::IsDisappearedFromConfig},
                                     Field{13, &T::IsFinishPopupShown},
                                     Field{14, &T::IsWinPopupShown},
                                     Field{15, &T::IsCompleted},
                                     Field{16, &T::IsEventScreenShown},
                                     Field{17, &T::WasSegmentSet}};
};
