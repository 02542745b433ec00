// The three catalogues of avatars, as the server sends them and as they are stored on the device.
#pragma once

#include <algorithm>

#include "features/avatars/rules/avatar_terms.h"
#include "serialization/record.h"

namespace avatars {

struct AvatarsCatalogRequestModel {
  std::vector<AvatarId> ids;
};

// The part that all three catalogues have in common. Basic and special entries add their own
// fields to it.
struct AvatarsCatalogResponseAvatarModel {
  AvatarId avatar_id = 0;
  std::string res;        // path of the avatar; its picture is in `res`/thumbnail
  std::uint32_t crc = 0;  // checksum of the picture file; 0 turns off the check

  // For example, "cats/7" becomes "cats/7/thumbnail". The slash is added here, so `res` shouldn't
  // end with one.
  std::string GetContentRelativePath() const { return res + "/thumbnail"; }
};

struct AvatarsCatalogResponseBasicAvatarModel : AvatarsCatalogResponseAvatarModel {
  // The position in the catalogue. AvatarList::BasicCatalog counts from 1.
  std::uint32_t order = 0;
  // The required amounts by rule type: {1: 300} means that 300 are needed for rule type 1.
  RuleAmounts rules;

  // Chooses the rule in the same way as AvatarBasicModel::RuleType: 0 without rules, otherwise the
  // lowest type. The two results can therefore be compared to see if an avatar still has an old
  // rule.
  std::uint32_t RuleType() const { return rules.empty() ? 0 : rules.begin()->first; }
};

struct AvatarsCatalogResponseSpecialAvatarModel : AvatarsCatalogResponseAvatarModel {
  static constexpr const char* TitleKey = "title";
  std::map<std::string, std::string> localization;
};

// Adds no fields, but as a separate type it gives the general catalogue its own records.
struct AvatarsCatalogResponseGeneralAvatarModel : AvatarsCatalogResponseAvatarModel {};

template <class Entry>
struct AvatarsCatalogResponseModel {
  std::vector<std::string> cdn;
  std::vector<Entry> models;

  // Searches from the start and returns the first match, or null. The pointer refers to an element
  // of `models`, so don't keep it after the list has been changed or destroyed.
  const Entry* Find(AvatarId id) const {
    const auto found = std::ranges::find(models, id, &Entry::avatar_id);
    return found == models.end() ? nullptr : &*found;
  }
};
using AvatarsCatalogResponseBasicModel = AvatarsCatalogResponseModel<AvatarsCatalogResponseBasicAvatarModel>;
using AvatarsCatalogResponseSpecialModel =
    AvatarsCatalogResponseModel<AvatarsCatalogResponseSpecialAvatarModel>;
using AvatarsCatalogResponseGeneralModel =
    AvatarsCatalogResponseModel<AvatarsCatalogResponseGeneralAvatarModel>;

// Used by the records of all three catalogues, which differ only in name, class id, payload type
// and type of entry. A change here affects all of them.
template <class Catalogue>
inline constexpr std::tuple CatalogueFields{serialization::Field{1, &Catalogue::cdn},
                                            serialization::Field{2, &Catalogue::models}};

}  // namespace avatars

namespace serialization {

template <>
struct Record<avatars::AvatarsCatalogRequestModel> {
  static constexpr RecordInfo Info{.name = "AvatarsCatalogRequestModel", .classId = 10, .payloadType = 1};
  static constexpr std::tuple Fields{Field{1, &avatars::AvatarsCatalogRequestModel::ids}};
};

// T is the base class, because a general entry has no fields of its own. The basic and special
// records append this field list to theirs, so a new field here must have a number that neither of
// them uses.
template <>
struct Record<avatars::AvatarsCatalogResponseGeneralAvatarModel> {
  using T = avatars::AvatarsCatalogResponseAvatarModel;
  static constexpr RecordInfo Info{.name = "AvatarsCatalogResponseGeneralAvatarModel", .classId = 41};
  static constexpr std::tuple Fields{Field{1, &T::avatar_id}, Field{2, &T::res}, Field{3, &T::crc}};
};

// In the serialised data, the fields of a derived record come before those of its base class.
template <>
struct Record<avatars::AvatarsCatalogResponseBasicAvatarModel> {
  using T = avatars::AvatarsCatalogResponseBasicAvatarModel;
  static constexpr RecordInfo Info{.name = "AvatarsCatalogResponseBasicAvatarModel", .classId = 21};
  // Gives the order 4, 5, 1, 2, 3. Swapping the two parts would change the serialised data.
  static constexpr auto Fields =
      std::tuple_cat(std::tuple{Field{4, &T::order}, Field{5, &T::rules}},
                     Record<avatars::AvatarsCatalogResponseGeneralAvatarModel>::Fields);
};

template <>
struct Record<avatars::AvatarsCatalogResponseSpecialAvatarModel> {
  using T = avatars::AvatarsCatalogResponseSpecialAvatarModel;
  static constexpr RecordInfo Info{.name = "AvatarsCatalogResponseSpecialAvatarModel", .classId = 31};
  // Gives the order 4, 1, 2, 3. Number 4 is `localization` here but `order` in a basic entry, so a
  // field number only has a meaning together with its record.
  static constexpr auto Fields =
      std::tuple_cat(std::tuple{Field{4, &T::localization}},
                     Record<avatars::AvatarsCatalogResponseGeneralAvatarModel>::Fields);
};

template <>
struct Record<avatars::AvatarsCatalogResponseBasicModel> {
  // The catalogue as a whole has a payload type. Its entries have none, because they are nested in
  // it.
  static constexpr RecordInfo Info{
      .name = "AvatarsCatalogResponseBasicModel", .classId = 20, .payloadType = 2};
  static constexpr auto Fields = avatars::CatalogueFields<avatars::AvatarsCatalogResponseBasicModel>;
};

template <>
struct Record<avatars::AvatarsCatalogResponseSpecialModel> {
  static constexpr RecordInfo Info{
      .name = "AvatarsCatalogResponseSpecialModel", .classId = 30, .payloadType = 3};
  static constexpr auto Fields = avatars::CatalogueFields<avatars::AvatarsCatalogResponseSpecialModel>;
};

template <>
struct Record<avatars::AvatarsCatalogResponseGeneralModel> {
  static constexpr RecordInfo Info{
      .name = "AvatarsCatalogResponseGeneralModel", .classId = 40, .payloadType = 4};
  static constexpr auto Fields = avatars::CatalogueFields<avatars::AvatarsCatalogResponseGeneralModel>;
};

}  // namespace serialization
