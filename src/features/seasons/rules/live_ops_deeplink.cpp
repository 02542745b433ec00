#include "features/seasons/rules/live_ops_deeplink.h"

#include "core/device/deep_link.h"

namespace seasons {

std::optional<LiveOpsDeeplink> LiveOpsDeeplink::Parse(std::string_view text) {
  const auto link = core::DeepLink::Parse(text, {"liveops", "universal"});
  if (!link) return std::nullopt;
  LiveOpsDeeplink parsed{.EventId = link->Number<int>("eventid")};
  if (const auto typeNumber = link->Number<int>("eventtype"))
    parsed.EventType = static_cast<LiveOpsDeeplinkType>(*typeNumber);
  else if (const auto* typeParameter = link->Find("eventtype"))
    parsed.EventType = base::ParseEnum<LiveOpsDeeplinkType>(typeParameter->Value.value_or(""));
  return parsed;
}

bool LiveOpsDeeplink::Matches(const LiveOpsEventConfig& event) const {
  if (!EventType) return EventId.value_or(event.id) == event.id;
  if (event.start_event) return false;
  const auto excludedType = event.is_universal ? LiveOpsDeeplinkType::themed : LiveOpsDeeplinkType::universal;
  return EventType != excludedType;
}

}  // namespace seasons
