// The JSON fields of the seasonal events' records: server responses, level packs and the player's stored
// progress.
#pragma once

#include "core/json/json.h"
#include "features/seasons/wire/progress.h"
#include "features/seasons/wire/stage_based_progress.h"

namespace seasons {

// Pairs JSON keys with members of the seasonal records, so that the JSON code in core can handle
// these structs through one list per type. A response holds optional content, and that content
// holds an optional list, so a reader must check both levels before using the strings in api. The
// specializations below stand at global scope, because C++ doesn't allow a template of namespace
// core to be specialized inside namespace seasons.
struct CdnResponseUrls {
  std::optional<std::vector<std::string>> api;
};
// A default-constructed response counts as failed: success is false, content is absent and errors
// is empty.
struct CdnResponse {
  bool success = false;
  std::optional<CdnResponseUrls> content;
  std::vector<std::string> errors;
};

}  // namespace seasons

// --- server responses

template <>
struct core::JsonRecord<seasons::CdnResponseUrls> {
  // The string is the key in the JSON and the pointer selects the member. Renaming the member
  // leaves the format unchanged, while changing the string breaks the exchange with data that uses
  // the old key.
  static constexpr std::tuple Fields{JsonField{"api", &seasons::CdnResponseUrls::api}};
};

// A specialization must be declared before the first use that would instantiate the template for
// the same type, so code that reads or writes these records has to include this header first.
template <>
struct core::JsonRecord<seasons::CdnResponse> {
  using T = seasons::CdnResponse;
  // The content key leads to a nested record, whose own fields come from the specialization for
  // CdnResponseUrls above.
  static constexpr std::tuple Fields{JsonField{"success", &T::success}, JsonField{"content", &T::content},
                                     JsonField{"errors", &T::errors}};
};

template <>
struct core::JsonRecord<seasons::LiveOpsConfigResource> {
  using T = seasons::LiveOpsConfigResource;
  // These keys are in snake_case because the server's format is, unlike the keys of the stored
  // progress further down. The two styles must not be unified.
  static constexpr std::tuple Fields{JsonField{"id", &T::id}, JsonField{"updated_at", &T::updated_at},
                                     JsonField{"url", &T::url}, JsonField{"size", &T::size}};
};

template <>
struct core::JsonRecord<seasons::LiveOpsCustomAwardItemMeta> {
  using T = seasons::LiveOpsCustomAwardItemMeta;
  static constexpr std::tuple Fields{JsonField{"external_id", &T::external_id},
                                     JsonField{"value", &T::value}};
};

template <>
struct core::JsonRecord<seasons::LiveOpsCustomAwardMeta> {
  using T = seasons::LiveOpsCustomAwardMeta;
  static constexpr std::tuple Fields{JsonField{"id", &T::id}, JsonField{"updated_at", &T::updated_at},
                                     JsonField{"awards", &T::awards}};
};

template <>
struct core::JsonRecord<seasons::LiveOpsEventConfig> {
  using T = seasons::LiveOpsEventConfig;
  // A key that isn't in this list has no member to go to, so a new setting of an event needs both
  // a member in the struct and an entry here.
  static constexpr std::tuple Fields{JsonField{"id", &T::id},
                                     JsonField{"updated_at", &T::updated_at},
                                     JsonField{"local_prefix", &T::local_prefix},
                                     JsonField{"analytics_id", &T::analytics_id},
                                     JsonField{"start_event", &T::start_event},
                                     JsonField{"duration", &T::duration},
                                     JsonField{"duration_min", &T::duration_min},
                                     JsonField{"is_preview", &T::is_preview},
                                     JsonField{"is_universal", &T::is_universal},
                                     JsonField{"conditions", &T::conditions},
                                     JsonField{"seasonal_type", &T::seasonal_type},
                                     JsonField{"custom_awards", &T::custom_awards},
                                     JsonField{"level_pack", &T::level_pack},
                                     JsonField{"resource_pack", &T::resource_pack},
                                     JsonField{"localization", &T::localization},
                                     JsonField{"banner_pack", &T::banner_pack}};
};

template <>
struct core::JsonRecord<seasons::LiveOpsConfig> {
  using T = seasons::LiveOpsConfig;
  // The configuration is wrapped in an object with the single key content, so the useful data
  // starts one level down.
  static constexpr std::tuple Fields{JsonField{"content", &T::content}};
};

// --- level packs

template <>
struct core::JsonRecord<seasons::LiveOpsSequenceLevel> {
  using T = seasons::LiveOpsSequenceLevel;
  // The short keys S and D are part of the level pack's format. For example, {"S": 0, "D": 3,
  // "Id": "a"} describes a level of the first stage with difficulty 3.
  static constexpr std::tuple Fields{JsonField{"S", &T::S}, JsonField{"D", &T::D}, JsonField{"Id", &T::Id}};
};

// This form serves two places: the rewards in a level pack and the Rewards list within
// LiveOpsStageBasedProgress. Changing a key here therefore affects downloaded packs and stored
// progress alike.
template <>
struct core::JsonRecord<seasons::LiveOpsSequenceReward> {
  using T = seasons::LiveOpsSequenceReward;
  // The keys are in lower case even where the record is nested in progress whose other keys are
  // capitalized. An entry with type "award" and level 5 makes GetLevelsWithAward return 5 among
  // its numbers.
  static constexpr std::tuple Fields{JsonField{"type", &T::type}, JsonField{"level", &T::level},
                                     JsonField{"value", &T::value}};
};

template <>
struct core::JsonRecord<seasons::LiveOpsSequence> {
  using T = seasons::LiveOpsSequence;
  static constexpr std::tuple Fields{JsonField{"Levels", &T::Levels}, JsonField{"Rewards", &T::Rewards}};
};

// --- the player's progress

template <>
struct core::JsonRecord<seasons::LiveOpsFinishedEvent> {
  using T = seasons::LiveOpsFinishedEvent;
  // FinishedTimeLong needs 64 bits, because a time such as 20260131180500 is far above the largest
  // 32-bit number. Id is a number here, while LiveOpsEventProgress keeps its EventId as a string.
  static constexpr std::tuple Fields{JsonField{"Id", &T::Id},
                                     JsonField{"FinishedTimeLong", &T::FinishedTimeLong},
                                     JsonField{"State", &T::State}};
};

template <>
struct core::JsonRecord<seasons::LiveOpsCommonProgress> {
  using T = seasons::LiveOpsCommonProgress;
  // The defaulted comparison of this struct covers its data members, so a member left out of this
  // list could make a record differ from its own copy after it is saved and loaded.
  static constexpr std::tuple Fields{JsonField{"InstallDateLong", &T::InstallDateLong},
                                     JsonField{"UpdateModuleDateLong", &T::UpdateModuleDateLong},
                                     JsonField{"AppVersion", &T::AppVersion},
                                     JsonField{"ModuleVersion", &T::ModuleVersion},
                                     JsonField{"InstallModuleVersion", &T::InstallModuleVersion},
                                     JsonField{"CurrentEventId", &T::CurrentEventId},
                                     JsonField{"FinishedEvents", &T::FinishedEvents},
                                     JsonField{"FinishedTutorials", &T::FinishedTutorials},
                                     JsonField{"IsOldUser", &T::IsOldUser},
                                     JsonField{"StartEventState", &T::StartEventState}};
};

template <>
struct core::JsonRecord<seasons::LiveopsEventConditionsMeta> {
  using T = seasons::LiveopsEventConditionsMeta;
  // These conditions are also stored within the player's progress, as the member Current of
  // LiveOpsEventProgress, so their snake_case keys appear inside a record with capitalized keys.
  static constexpr std::tuple Fields{JsonField{"start_date", &T::start_date},
                                     JsonField{"days_since_install", &T::days_since_install},
                                     JsonField{"max_days_after_install", &T::max_days_after_install},
                                     JsonField{"sessions_since_install", &T::sessions_since_install},
                                     JsonField{"max_sessions_after_install", &T::max_sessions_after_install},
                                     JsonField{"levels_need", &T::levels_need},
                                     JsonField{"after_completing_tutorial", &T::after_completing_tutorial}};
};

template <>
struct core::JsonRecord<seasons::LiveOpsProgressKeyValue> {
  using T = seasons::LiveOpsProgressKeyValue;
  // Value is optional, since a flag is expressed by the presence of its Key alone. An entry
  // without a value therefore still carries information and must not be dropped.
  static constexpr std::tuple Fields{JsonField{"Key", &T::Key}, JsonField{"Value", &T::Value}};
};

template <>
struct core::JsonRecord<seasons::LiveOpsRewardItem_v3> {
  using T = seasons::LiveOpsRewardItem_v3;
  // Id is 0 for rewards other than medals, so Type has to be read along with it to tell what was
  // granted.
  static constexpr std::tuple Fields{JsonField{"Id", &T::Id}, JsonField{"Type", &T::Type},
                                     JsonField{"Data", &T::Data}};
};

template <>
struct core::JsonRecord<seasons::LiveOpsEventProgress> {
  using T = seasons::LiveOpsEventProgress;
  // NotSyncableCustomValues is listed like the other members, so it is part of this JSON form.
  // What sets it apart is that Merge doesn't take these values from the synced progress.
  // NotVisitedRewards is optional, so an absent list and an empty one are different states.
  static constexpr std::tuple Fields{JsonField{"EventId", &T::EventId},
                                     JsonField{"State", &T::State},
                                     JsonField{"Current", &T::Current},
                                     JsonField{"EventStage", &T::EventStage},
                                     JsonField{"StartTimeLong", &T::StartTimeLong},
                                     JsonField{"FinishTimeLong", &T::FinishTimeLong},
                                     JsonField{"ActualFinishTimeLong", &T::ActualFinishTimeLong},
                                     JsonField{"CustomValues", &T::CustomValues},
                                     JsonField{"NotSyncableCustomValues", &T::NotSyncableCustomValues},
                                     JsonField{"NotVisitedRewards", &T::NotVisitedRewards},
                                     JsonField{"CompletedOnBoardingSteps", &T::CompletedOnBoardingSteps},
                                     JsonField{"Segment", &T::Segment}};
};

template <>
struct core::JsonRecord<seasons::LiveOpsLevel> {
  using T = seasons::LiveOpsLevel;
  // Completion has no key of its own, because IsComplete derives it from State. Progress is a
  // separate number and doesn't decide whether a level is complete.
  static constexpr std::tuple Fields{JsonField{"Stage", &T::Stage},
                                     JsonField{"Difficulty", &T::Difficulty},
                                     JsonField{"LevelNum", &T::LevelNum},
                                     JsonField{"State", &T::State},
                                     JsonField{"Progress", &T::Progress},
                                     JsonField{"LevelId", &T::LevelId},
                                     JsonField{"ProgressData", &T::ProgressData}};
};

template <>
struct core::JsonRecord<seasons::LiveOpsStageBasedProgress> {
  using T = seasons::LiveOpsStageBasedProgress;
  // Levels and Rewards are lists of nested records, which use the forms of LiveOpsLevel and
  // LiveOpsSequenceReward above. The order of Levels matters, since the search for the first
  // incomplete level follows it.
  static constexpr std::tuple Fields{JsonField{"Version", &T::Version}, JsonField{"Levels", &T::Levels},
                                     JsonField{"Rewards", &T::Rewards}};
};

// A specialization for a base class doesn't apply to derived classes, so this one inherits the
// field list explicitly. Pointers to members of the base also work on a MapProgress object. A
// member added to MapProgress itself would need a list of its own.
template <>
struct core::JsonRecord<seasons::MapProgress> : JsonRecord<seasons::LiveOpsStageBasedProgress> {};
// Shares the same list, so a key changed for the base form changes for maps and postcards
// together.
template <>
struct core::JsonRecord<seasons::LiveOpsPostcardLevelsProgress>
    : JsonRecord<seasons::LiveOpsStageBasedProgress> {};
