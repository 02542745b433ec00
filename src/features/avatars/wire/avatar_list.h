// The list of all avatars, stored in avatars.json. The game's default catalogue is created from it.
#pragma once

#include "features/avatars/wire/catalogues.h"

namespace avatars {

struct ListedAvatar {
  AvatarId id = 0;
  std::string picture;
  std::vector<std::uint32_t> costs;           // costs of a basic avatar, by rule type
  std::map<std::string, std::string> titles;  // titles of a special avatar, by language
};

struct AvatarList {
  std::vector<ListedAvatar> basic;  // in the order in which they are earned
  std::vector<ListedAvatar> special;

  static AvatarList Parse(std::string_view json);  // throws if `json` isn't a valid list
  // Creates a catalogue without checksums.
  AvatarsCatalogResponseBasicModel BasicCatalog(std::uint32_t ruleType, std::vector<std::string> cdns) const;
};

}  // namespace avatars
