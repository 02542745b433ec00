// All avatars as their author lists them, in avatars.json. The service makes its catalogues of this list, and
// the game its default one.
#pragma once

#include "features/avatars/wire/catalogues.h"

namespace avatars {

struct ListedAvatar {
  AvatarId id = 0;
  std::string picture;
  std::vector<std::uint32_t> costs;           // of a basic one, by rule type
  std::map<std::string, std::string> titles;  // of a special one, by language
};

struct AvatarList {
  std::vector<ListedAvatar> basic;  // in the order in which they are earned
  std::vector<ListedAvatar> special;

  static AvatarList Parse(std::string_view json);  // throws when it is no such list
  // Without checksums.
  AvatarsCatalogResponseBasicModel BasicCatalog(std::uint32_t ruleType, std::vector<std::string> cdns) const;
};

}  // namespace avatars
