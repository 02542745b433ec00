// A link to the current event's screen, perhaps only for one kind of event or one id:
// "vardimontsudoku://liveops?eventtype=themed", "vardimontsudoku://universal?eventid=15".
#pragma once

#include "features/seasons/wire/config.h"

namespace seasons {

enum class LiveOpsDeeplinkType { any = 0, themed = 1, universal = 2 };
constexpr auto NamesOf(LiveOpsDeeplinkType) {
  using enum LiveOpsDeeplinkType;
  return base::EnumNames<LiveOpsDeeplinkType>({{any, "any"}, {themed, "themed"}, {universal, "universal"}});
}

struct LiveOpsDeeplink {
  static std::optional<LiveOpsDeeplink> Parse(std::string_view text);  // none for any other link

  // None when it is missing or can't be read.
  std::optional<LiveOpsDeeplinkType> EventType;
  std::optional<int> EventId;

  bool LeadsTo(const LiveOpsEventConfig& event) const;
};

}  // namespace seasons
