/*
 * Reads the list of avatars from JSON and turns its basic avatars into a catalogue with one rule
 * for each avatar.
 */
#include "features/avatars/wire/avatar_list.h"

#include "core/json/json.h"

template <>
struct core::JsonRecord<avatars::ListedAvatar> {
  using T = avatars::ListedAvatar;
  static constexpr std::tuple Fields{JsonField{"id", &T::id}, JsonField{"picture", &T::picture},
                                     JsonField{"costs", &T::costs}, JsonField{"titles", &T::titles}};
};

template <>
struct core::JsonRecord<avatars::AvatarList> {
  using T = avatars::AvatarList;
  static constexpr std::tuple Fields{JsonField{"basic", &T::basic}, JsonField{"special", &T::special}};
};

namespace avatars {

AvatarList AvatarList::Parse(std::string_view json) {
  return core::FromJson<AvatarList>(json).value();
}

AvatarsCatalogResponseBasicModel AvatarList::BasicCatalog(std::uint32_t ruleType,
                                                          std::vector<std::string> cdns) const {
  AvatarsCatalogResponseBasicModel catalogue{.cdn = std::move(cdns)};
  std::uint32_t order = 0;
  // Numbers the avatars from 1 in the order of the list. With rule type 1, the costs {10, 300}
  // become the rule {1: 300}. If an avatar has no cost for this type, at() throws. The checksum
  // keeps its default of 0.
  for (const ListedAvatar& avatar : basic)
    catalogue.models.push_back(
        {{avatar.id, avatar.picture}, ++order, {{ruleType, avatar.costs.at(ruleType)}}});
  return catalogue;
}

}  // namespace avatars
