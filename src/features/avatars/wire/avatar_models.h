// The player's avatars, as they are stored in the file "ModuleData" and transferred to other devices.
#pragma once

#include <algorithm>

#include "features/avatars/rules/avatar_terms.h"
#include "serialization/record.h"

namespace avatars {

// Each value is one bit of AvatarModel::Flags, so flags can be combined: 3 means that both are
// set. A new flag needs an unused power of two, such as 4.
enum class AvatarFlags : std::uint64_t {
  NeedSyncToUserProfile = 1,  // the user-profile server hasn't confirmed the avatar yet
  NeedShowReward = 2
};

struct AvatarModel {
  AvatarId Id = 0;
  // The numeric value of an AvatarType, which Type() converts back.
  int TypeField = 0;
  std::uint32_t ReceivedTimestamp = 0;  // seconds since 1970 in local time
  std::uint64_t Flags = 0;

  AvatarType Type() const { return static_cast<AvatarType>(TypeField); }
  bool Has(AvatarFlags flag) const { return (Flags & static_cast<std::uint64_t>(flag)) != 0; }
  // Changes only the bit of `flag`. For example, clearing NeedSyncToUserProfile in Flags = 3 gives
  // 3 & ~1 = 2, so NeedShowReward stays set.
  void Set(AvatarFlags flag, bool isSet) {
    const auto bit = static_cast<std::uint64_t>(flag);
    Flags = isSet ? Flags | bit : Flags & ~bit;
  }
  // Compares the flags as well, so two copies of an avatar differ if the server's confirmation has
  // been recorded in only one of them.
  bool operator==(const AvatarModel&) const = default;
};

// The progress for one rule. The difference between CurrentOnWidget and Current is what the win
// screen hasn't shown yet: with 30 and 50, that is 20.
struct AvatarBasicModelProgress {
  std::uint32_t Current = 0;
  std::uint32_t Required = 0;
  std::uint32_t CurrentOnWidget = 0;  // the progress that the win screen has shown

  float GetFraction(std::uint32_t amount) const {
    // A rule that requires nothing counts as complete, which also avoids a division by zero. The
    // result isn't limited to 1: an amount of 150 with 100 required gives 1.5.
    return Required == 0 ? 1 : static_cast<float>(amount) / static_cast<float>(Required);
  }
  bool operator==(const AvatarBasicModelProgress&) const = default;
};

// Whether the avatar is unlocked isn't stored. The methods below derive it from Progress, so
// changing Current or Required can change the state.
struct AvatarBasicModel : AvatarModel {
  // Keyed by rule type. In a valid catalogue, each avatar has only one rule.
  std::map<std::uint32_t, AvatarBasicModelProgress> Progress;

  // Returns 0 if there is no rule. If there are several, the lowest rule type counts, because the
  // map is sorted. GetProgress uses the same entry, so the two results belong together.
  std::uint32_t RuleType() const { return Progress.empty() ? 0 : Progress.begin()->first; }
  AvatarBasicModelProgress GetProgress() const {
    return Progress.empty() ? AvatarBasicModelProgress{} : Progress.begin()->second;
  }
  // True if no rule is below its required amount. Reaching the amount exactly is enough, and an
  // avatar without rules counts as unlocked.
  bool IsUnlocked() const {
    return !HasRuleWhere([](const auto& rule) { return rule.Current < rule.Required; });
  }
  bool IsInProgress() const {
    return HasRuleWhere([](const auto& rule) { return rule.Current > 0 && rule.Current < rule.Required; });
  }
  // Compares the amount shown, not the real one, with Required. For example, with Current = 100,
  // CurrentOnWidget = 60 and Required = 100, IsInProgress is already false, but this is still
  // true.
  bool IsInProgressOnWidget() const {
    return HasRuleWhere(
        [](const auto& rule) { return rule.Current > 0 && rule.CurrentOnWidget < rule.Required; });
  }
  // The counterpart of IsUnlocked for the amount shown. After an avatar is unlocked, this stays
  // false until CurrentOnWidget has reached Required as well.
  bool IsShownOnWidget() const {
    return !HasRuleWhere([](const auto& rule) { return rule.CurrentOnWidget < rule.Required; });
  }
  bool HasNewProgressOnWidget() const {
    return HasRuleWhere([](const auto& rule) { return rule.CurrentOnWidget < rule.Current; });
  }
  // Marks all progress as shown, so HasNewProgressOnWidget returns false until Current grows
  // again. Code that displays the old and new amounts must read CurrentOnWidget before this call.
  void UpdateLastWidgetProgress() {
    for (auto& [type, rule] : Progress) rule.CurrentOnWidget = rule.Current;
  }
  bool operator==(const AvatarBasicModel&) const = default;

 private:
  // The parameter is a plain function pointer, so only lambdas without captures can be passed.
  // Returns false if there are no rules, which is why the negated checks above are true for such
  // an avatar.
  bool HasRuleWhere(bool (*matches)(const AvatarBasicModelProgress&)) const {
    return std::ranges::any_of(Progress, [&](const auto& entry) { return matches(entry.second); });
  }
};

// Adds no fields, but as a separate type it has its own serialisation record.
struct AvatarSpecialModel : AvatarModel {};

// The progress of a basic avatar, as it is transferred to other devices.
struct AvatarsBasicSyncModel {
  AvatarId Id = 0;
  std::uint32_t ReceivedTimestamp = 0;
  // Transferred separately, because Progress only has one amount for each rule type and no
  // required amount to compare it with.
  bool IsUnlocked = false;
  RuleAmounts Progress;

  bool operator==(const AvatarsBasicSyncModel&) const = default;
};

// Special avatars have no rules, so there is no progress or unlocked state to transfer.
struct AvatarsSpecialSyncModel {
  AvatarId Id = 0;
  std::uint32_t ReceivedTimestamp = 0;

  bool operator==(const AvatarsSpecialSyncModel&) const = default;
};

struct AvatarsSyncModels {
  std::vector<AvatarsBasicSyncModel> BasicAvatars;
  std::vector<AvatarsSpecialSyncModel> SpecialAvatars;

  bool operator==(const AvatarsSyncModels&) const = default;
};

struct AvatarsDataModel {
  std::string Version;
  AvatarId UserAvatarId = DefaultAvatarId;
  std::vector<AvatarId> CachedSpecialIds;  // all special avatars that were ever requested
  std::vector<AvatarId> CachedGeneralIds;
  std::vector<AvatarBasicModel> BasicModels;      // in the order of the catalogue
  std::vector<AvatarSpecialModel> SpecialModels;  // in the order in which they were granted
  std::vector<AvatarsBasicSyncModel> BasicSyncModels;
  std::string BasicCatalogEtag;
  std::string SpecialCatalogEtag;
  std::string GeneralCatalogEtag;
  std::uint64_t UserAvatarsRequestTimestamp = 0;
  std::uint64_t Flags = 0;  // not used

  bool operator==(const AvatarsDataModel&) const = default;
};

// Returns the first avatar with this id, or null. Works for lists of all the avatar types above.
template <class List>
auto* FindAvatar(List& list, AvatarId id) {
  // The result points into `list`, so adding or removing elements can make it invalid.
  const auto found = std::ranges::find_if(list, [id](const auto& avatar) { return avatar.Id == id; });
  return found == list.end() ? nullptr : &*found;
}

}  // namespace avatars

namespace serialization {

template <>
struct Record<avatars::AvatarBasicModelProgress> {
  using T = avatars::AvatarBasicModelProgress;
  static constexpr RecordInfo Info{.name = "AvatarBasicModelProgress", .classId = 62};
  static constexpr std::tuple Fields{Field{1, &T::Current}, Field{2, &T::Required},
                                     Field{3, &T::CurrentOnWidget}};
};

// T is the base class, because all the fields are declared there. Record<AvatarBasicModel> reuses
// this field list, so a change here affects both types.
template <>
struct Record<avatars::AvatarSpecialModel> {
  using T = avatars::AvatarModel;
  static constexpr RecordInfo Info{.name = "AvatarSpecialModel", .classId = 82};
  static constexpr std::tuple Fields{Field{1, &T::Id}, Field{2, &T::TypeField},
                                     Field{3, &T::ReceivedTimestamp}, Field{4, &T::Flags}};
};

template <>
struct Record<avatars::AvatarBasicModel> {
  static constexpr RecordInfo Info{.name = "AvatarBasicModel", .classId = 81};
  // The derived type's own field comes before those of its base class, which gives the order 5, 1,
  // 2, 3, 4. Keep this order, because the serialised data follows it.
  static constexpr auto Fields = std::tuple_cat(std::tuple{Field{5, &avatars::AvatarBasicModel::Progress}},
                                                Record<avatars::AvatarSpecialModel>::Fields);
};

template <>
struct Record<avatars::AvatarsBasicSyncModel> {
  using T = avatars::AvatarsBasicSyncModel;
  static constexpr RecordInfo Info{.name = "AvatarsBasicSyncModel", .classId = 91};
  static constexpr std::tuple Fields{Field{1, &T::Id}, Field{2, &T::ReceivedTimestamp},
                                     Field{3, &T::IsUnlocked}, Field{4, &T::Progress}};
};

template <>
struct Record<avatars::AvatarsSpecialSyncModel> {
  using T = avatars::AvatarsSpecialSyncModel;
  static constexpr RecordInfo Info{.name = "AvatarsSpecialSyncModel", .classId = 92};
  static constexpr std::tuple Fields{Field{1, &T::Id}, Field{2, &T::ReceivedTimestamp}};
};

template <>
struct Record<avatars::AvatarsSyncModels> {
  using T = avatars::AvatarsSyncModels;
  // The record name differs from the name of the C++ type, so don't derive one from the other.
  static constexpr RecordInfo Info{.name = "AvatarsSyncData", .classId = 90, .payloadType = 9};
  static constexpr std::tuple Fields{Field{1, &T::BasicAvatars, FieldRule::List},
                                     Field{2, &T::SpecialAvatars, FieldRule::List}};
};

template <>
struct Record<avatars::AvatarsDataModel> {
  using T = avatars::AvatarsDataModel;
  // Of the records in this header, only this one and AvatarsSyncModels have a payload type. The
  // others are nested, directly or indirectly, in these two.
  static constexpr RecordInfo Info{.name = "AvatarsDataModel", .classId = 80, .payloadType = 8};
  static constexpr std::tuple Fields{Field{1, &T::Version},
                                     Field{2, &T::UserAvatarId},
                                     Field{3, &T::CachedSpecialIds, FieldRule::List},
                                     Field{4, &T::CachedGeneralIds, FieldRule::List},
                                     Field{5, &T::BasicModels, FieldRule::List},
                                     Field{6, &T::SpecialModels, FieldRule::List},
                                     Field{7, &T::BasicSyncModels, FieldRule::List},
                                     Field{8, &T::BasicCatalogEtag},
                                     Field{9, &T::SpecialCatalogEtag},
                                     Field{10, &T::GeneralCatalogEtag},
                                     Field{11, &T::UserAvatarsRequestTimestamp},
                                     Field{12, &T::Flags}};
};

}  // namespace serialization
