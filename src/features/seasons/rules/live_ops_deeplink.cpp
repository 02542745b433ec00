#include "features/seasons/rules/live_ops_deeplink.h"

#include "core/device/deep_link.h"

namespace seasons {

std::optional<LiveOpsDeeplink> LiveOpsDeeplink::Parse(std::string_view text) {
  const auto link = core::DeepLink::Parse(text, {"liveops", "universal"});
  if (!link) return std::nullopt;
  LiveOpsDeeplink parsed{.EventId = link->Number<int>("eventid")};
  if (const auto number = link->Number<int>("eventtype"))
    parsed.EventType = static_cast<LiveOpsDeeplinkType>(*number);
  else if (const auto* named = link->Find("eventtype"))
    parsed.EventType = base::ParseEnum<LiveOpsDeeplinkType>(named->Value.value_or(""));
  return parsed;
}

bool LiveOpsDeeplink::LeadsTo(const LiveOpsEventConfig& event) const {
  if (!EventType) return EventId.value_or(event.id) == event.id;
  const auto otherKind = event.is_universal ? LiveOpsDeeplinkType::themed : LiveOpsDeeplinkType::universal;
  return !event.start_event && EventType != otherKind;
}

}  // namespace seasons
