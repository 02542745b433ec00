// Types and constants that are used throughout the avatars feature.
#pragma once

#include <cstdint>
#include <map>
#include <string_view>

#include "base/enum_names.h"

namespace avatars {

// Basic avatars are earned one after another. Special avatars are granted individually. General avatars are
// just pictures, which players can't own.
enum class AvatarType { None = 0, Basic = 1, Special = 2, General = 3 };
constexpr auto NamesOf(AvatarType) {
  using enum AvatarType;
  return base::EnumNames<AvatarType>(
      {{None, "None"}, {Basic, "Basic"}, {Special, "Special"}, {General, "General"}});
}

using AvatarId = std::uint32_t;
inline constexpr AvatarId DefaultAvatarId = 0;

// Maps a rule type to an amount: points for type 0, wins for type 1.
using RuleAmounts = std::map<std::uint32_t, std::uint32_t>;

struct ClaimAvatarModel {
  AvatarId Id = 0;
  std::uint32_t ReceivedTimestamp = 0;
  bool NeedSyncToUserProfile = false;
  bool NeedShowReward = false;
};

struct BasicAvatarInfo {
  AvatarId Id = 0;
  std::uint32_t Order = 0;
  RuleAmounts Rules;
};

// The progress of an avatar in an older save format.
struct AvatarBasicMigrationModel {
  AvatarId Id = 0;
  bool IsUnlocked = false;
  RuleAmounts Progress;
  std::uint32_t ReceivedTimestamp = 0;
};

struct AvatarsConstants {
  static constexpr std::string_view Version = "1.1.0";
  static constexpr std::string_view PackageId = "com.vardimont.avatars";
  static constexpr std::string_view PackageShortName = "avatars";
  static constexpr std::string_view ModuleSaveFileName = "ModuleData";
  static constexpr std::string_view EnableKey = "avatars_enabled";
};

}  // namespace avatars
