// Sends avatar-related analytics events, and reports errors that were handled.
#pragma once

#include <optional>
#include <string>

#include "features/avatars/rules/avatar_terms.h"

namespace avatars {

// Has only static members, so callers need no instance.
struct AvatarsAnalytics {
  static constexpr std::string_view RewardScreen = "avatars_new_unlocked";
  // Only Special has a screen name of its own. Every other value, including General and None,
  // gives "avatars_basic".
  static constexpr std::string_view GetScreenName(AvatarType tab) {
    return tab == AvatarType::Special ? "avatars_special" : "avatars_basic";
  }

  static void Screen(std::string_view screen, std::string_view placement);
  static void Action(std::string_view type, std::string_view action, std::optional<AvatarId> avatarId = {});
  // Without `loType`, the event has no "lo_type" parameter.
  static void AvatarGet(AvatarId id, std::uint32_t score, AvatarType type, std::string_view loType = {});
  static void AvatarChange(AvatarId id, AvatarId previousId, AvatarType type);
  // `object` and `message` are optional details and are passed on even if they are missing.
  static void SendGameHandledException(std::string_view source, std::string_view reason,
                                       const std::optional<std::string>& object = {},
                                       const std::optional<std::string>& message = {});
};

}  // namespace avatars
