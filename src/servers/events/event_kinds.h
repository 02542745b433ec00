// Defines the live events that the simulated server can list. To add one, write a function such as this one,
// and call it in ListEventKinds():
//
//   constexpr Rounds QuestRounds{.interval = 7 * Day, .duration = 5 * Day};
//   EventKind MakeCrocoQuestKind() {
//     const auto describe = [](const Call&, const core::Json& settings, const Round& round) {
//       return EventContent{.packs = ListPacks("events/croco"),
//                           .awards = {{MedalId(MedalKind::Croco, round.number)}}};
//     };
//     return {"croco", EventCoreType::CrocoQuest, {QuestRounds, describe}};
//   }
//
// An event is only listed if it has an entry in the settings:
//
//   "server": {"events": {"croco": {"wins": 1}}}
//
// Each entry can contain these settings:
//
//   wins        how many levels the player must have won before the event can start
//   conditions  more start conditions by id, such as {"4": 2}
//   version     version of the packs; increase it to publish an update
//   packs       replaces packs with other files, such as {"levels": "events/croco/any.pack"}
#pragma once

#include <functional>
#include <map>
#include <optional>

#include "features/events/event_types.h"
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

struct EventSchedule {
  Rounds rounds;
  // `settings` contains only this event's settings.
  std::function<EventContent(const Call& call, const core::Json& settings, const Round& round)> describe;
};

struct EventKind {
  std::string_view name;  // key in the settings
  std::uint32_t type;
  EventSchedule schedule;
  // The schedule that was replaced by `schedule`. Rounds that are already listed stay in the list, so that
  // players can finish them, but no further rounds are added. `schedule` begins when these rounds are over.
  std::optional<EventSchedule> oldSchedule;
};

// Returns the paths of "banner.pack", "resources.pack", "localization.pack" and "levels.pack" in this folder.
EventPacks ListPacks(std::string_view folder);

// Each round of an event has its own id, which is different from those of seasonal events.
inline constexpr std::uint32_t IdsPerEventType = 1'000'000;
constexpr std::uint32_t EventIdOf(std::uint32_t type, int round) {
  return type * IdsPerEventType + static_cast<std::uint32_t>(round);
}
constexpr int RoundOfEvent(std::uint32_t eventId) {
  return static_cast<int>(eventId % IdsPerEventType);
}

EventKind MakeTeamRaceKind();
EventKind MakeCrocoQuestKind();
EventKind MakeStoryBookKind();
EventKind MakeHolidayKind();
std::vector<EventKind> ListEventKinds();

}  // namespace servers
