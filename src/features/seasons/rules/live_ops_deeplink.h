// A link that opens the current event, such as "vardimontsudoku://liveops?eventtype=themed" or
// "vardimontsudoku://universal?eventid=15".
#pragma once

#include "features/seasons/wire/config.h"

namespace seasons {

enum class LiveOpsDeeplinkType { any = 0, themed = 1, universal = 2 };
constexpr auto NamesOf(LiveOpsDeeplinkType) {
  using enum LiveOpsDeeplinkType;
  return base::EnumNames<LiveOpsDeeplinkType>({{any, "any"}, {themed, "themed"}, {universal, "universal"}});
}

struct LiveOpsDeeplink {
  static std::optional<LiveOpsDeeplink> Parse(std::string_view text);  // std::nullopt for other links

  // EventType and EventId are std::nullopt if the link has no such parameter or if its value is invalid.
  // EventType may contain any number, even one without a name above.
  std::optional<LiveOpsDeeplinkType> EventType;
  std::optional<int> EventId;

  bool Matches(const LiveOpsEventConfig& event) const;
};

}  // namespace seasons
