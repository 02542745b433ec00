/*
 * Builds analytics events from avatar actions by adding named parameters to an event and sending
 * it in the same expression, without keeping any state between calls. Errors that were handled go
 * a separate way, through the module exceptions.
 */
#include "features/avatars/avatars_analytics.h"

#include "base/text.h"
#include "platform/analytics/module_exception.h"
#include "platform/analytics/vardimont_analytics.h"

namespace avatars {

using platform::VardimontAnalytics;

void AvatarsAnalytics::Screen(std::string_view screen, std::string_view placement) {
  VardimontAnalytics::Create("avatar_screen")
      .AddParam("screen", screen)
      .AddParam("placement", placement)
      .Send();
}

void AvatarsAnalytics::Action(std::string_view type, std::string_view action,
                              std::optional<AvatarId> avatarId) {
  // Screen actions that don't concern a particular avatar pass no id, and "avatar_id" is then left
  // out instead of being sent with a placeholder.
  VardimontAnalytics::Create("avatar_screen_action")
      .AddParam("type", type)
      .AddParam("action", action)
      .AddParamIfNotNull("avatar_id", avatarId)
      .Send();
}

void AvatarsAnalytics::AvatarGet(AvatarId id, std::uint32_t score, AvatarType type, std::string_view loType) {
  // "lo_type" is added only if `loType` isn't empty, which it is by default.
  VardimontAnalytics::Create("avatar_get")
      .AddParam("avatar_id", id)
      .AddParam("avatar_score", score)
      .AddParam("type", type)
      .AddOptionalParam("lo_type", !loType.empty(), loType)
      .Send();
}

void AvatarsAnalytics::AvatarChange(AvatarId id, AvatarId previousId, AvatarType type) {
  // Both ids are sent, so a single event describes the whole change. The type is sent as its name
  // in lower case.
  VardimontAnalytics::Create("avatar_change")
      .AddParam("avatar_id", id)
      .AddParam("previous_id", previousId)
      .AddParam("type", base::ToLower(base::NameOf(type)))
      .Send();
}

void AvatarsAnalytics::SendGameHandledException(std::string_view source, std::string_view reason,
                                                const std::optional<std::string>& object,
                                                const std::optional<std::string>& message) {
  // The package name and version tell which module reported the error.
  platform::ModuleExceptions{AvatarsConstants::PackageShortName, AvatarsConstants::Version}.Send(
      source, reason, object, message);
}

}  // namespace avatars
