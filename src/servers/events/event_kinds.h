// The live events that the simulated server can list. Each kind of event is described by a function in its
// own file, which is called by the table in event_kinds.cpp:
//
//   constexpr Rounds Quests{.every = 7 * Day, .lasts = 5 * Day};
//   EventKind CrocoKind() {
//     return {"croco", EventCoreType::CrocoQuest, Quests,
//             [](const Call&, const core::Json& settings, const Round& round) {
//               return EventContent{.packs = ListPacks("events/croco"),
//                                   .awards = {{MedalId(MedalKind::Croco, round.number)}}};
//             }};
//   }
//
// An event is only listed if the settings contain its name: "server": {"events": {"croco": {"wins": 1}}}. All
// kinds have these settings:
//
//   wins        levels that the player must have won before
//   conditions  further start conditions by id, such as {"4": 2}
//   version     version of the packs; increase it to publish an update
//   packs       replaces packs by other files, such as {"levels": "events/croco/any.pack"}
#pragma once

#include <map>

#include "features/events/terms.h"
#include "features/events/wire/master_config.h"
#include "servers/frame/call.h"
#include "servers/frame/rounds.h"

namespace servers {

using EventPacks = std::map<events::EventPackageType, std::string>;  // the paths of served files

struct EventContent {
  EventPacks packs;
  std::vector<events::MasterConfigEventAward> awards;
  base::Bytes specificData;
};

struct EventKind {
  std::string_view name;  // as in the settings
  std::uint32_t type;
  Rounds rounds;
  // `settings` contains the settings of this event.
  std::function<EventContent(const Call& call, const core::Json& settings, const Round& round)> describe;
  // True for a schedule that has been replaced. Its remaining rounds are only listed for players who already
  // know them, and these players get no round of the new schedule until the old round is over. In
  // AllEventKinds(), the new schedule must come after the old one.
  bool isReplacedSchedule = false;
};

// Returns the paths of "banner.pack", "resources.pack", "localization.pack" and "levels.pack" in this folder.
EventPacks ListPacks(std::string_view folder);

// Each round has its own id. These ids don't overlap with those of seasonal events.
inline constexpr std::uint32_t EventIdsOfAType = 1'000'000;
constexpr std::uint32_t EventIdOf(std::uint32_t type, int round) {
  return type * EventIdsOfAType + static_cast<std::uint32_t>(round);
}
constexpr int RoundOfEvent(std::uint32_t eventId) {
  return static_cast<int>(eventId % EventIdsOfAType);
}

EventKind TeamRaceKind();
EventKind CrocoKind();
EventKind BookKind();
EventKind EarlierBookKind();
EventKind HolidayKind();
std::vector<EventKind> AllEventKinds();

// Returns the ids of events that have recently been listed, the latest last.
std::vector<std::uint32_t> GetListedEventIds(const Call& call);

// Lists the current round of each event. The next round is added six hours before its start. A finished round
// stays in the list for three days if it was listed before its end, because its players must still receive
// the result.
events::MasterConfig ListEvents(const Call& call, std::span<const EventKind> kinds);

}  // namespace servers
