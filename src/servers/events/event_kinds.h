// The kinds of live event that the server can list. Each describes itself in a file of its own and stands in
// the table of event_kinds.cpp:
//
//   constexpr Rounds Quests{.every = 7 * Day, .lasts = 5 * Day};
//   EventKind CrocoKind() {
//     return {"croco", EventCoreType::CrocoQuest, Quests,
//             [](const Call&, const core::Json& offer, const Round& round) {
//               return EventContent{.packs = PacksIn("events/croco"),
//                                   .awards = {{MedalId(MedalKind::Croco, round.number)}}};
//             }};
//   }
//
// A kind is listed when the offer names it: "server": {"events": {"croco": {"wins": 1}}}. For all kinds:
//
//   wins        levels that the player must have won
//   conditions  further start conditions by id: {"4": 2}
//   version     of its packs; a higher one is an update
//   packs       other files than its own: {"levels": "events/croco/any.pack"}
#pragma once

#include <map>

#include "features/events/terms.h"
#include "features/events/wire/master_config.h"
#include "servers/frame/call.h"
#include "servers/frame/rounds.h"

namespace servers {

using EventPacks = std::map<events::EventPackageType, std::string>;  // paths of served files

struct EventContent {
  EventPacks packs;
  std::vector<events::MasterConfigEventAward> awards;
  base::Bytes specificData;
};

struct EventKind {
  std::string_view name;  // in the offer
  std::uint32_t type;
  Rounds rounds;
  // From its own part of the offer.
  std::function<EventContent(const Call& call, const core::Json& offer, const Round& round)> describe;
  // Such a round goes on for those who know it, and is new to nobody. Until it is over, they get none of the
  // new dates, whose kind comes next in the table.
  bool isOfEarlierDates = false;
};

// "banner.pack", "resources.pack", "localization.pack" and "levels.pack" of a folder.
EventPacks PacksIn(std::string_view folder);

// Each round has an id of its own, which no seasonal event has.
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

// The ids of the events that were listed of late, the latest last.
std::vector<std::uint32_t> ListedBefore(const Call& call);

// The round that runs, the next from six hours before its start, and for three days one that has ended, if it
// was listed in its time: its players must still be told.
events::MasterConfig ListEvents(const Call& call, std::span<const EventKind> kinds);

}  // namespace servers
