// Defines the schedule and the medal of the Croco Quest event. With the setting "levels": "any", players can
// win any level to make progress. With "own", the event has its own levels.
#include "servers/awards/medal_lists.h"
#include "servers/events/event_kinds.h"

namespace servers {

namespace {
// Each round runs from Monday, 6:00 UTC, to the next Monday, 4:00 UTC.
constexpr Rounds QuestRounds{
    .interval = 7 * Day, .duration = 7 * Day - 2 * Hour, .firstStart = 4 * Day + 6 * Hour};

EventContent DescribeCrocoQuest(const Call&, const core::Json& settings, const Round& round) {
  EventPacks packs = ListPacks("events/croco");
  const bool acceptsAnyLevel = settings.Get("levels").AsText() == "any";
  if (acceptsAnyLevel) packs[events::EventPackageType::Levels] = "events/croco/any_levels.pack";
  return {.packs = std::move(packs), .awards = {{MedalId(MedalKind::Croco, round.number)}}};
}
}  // namespace

EventKind MakeCrocoQuestKind() {
  return {.name = "croco",
          .type = events::EventCoreType::CrocoQuest,
          .schedule = {QuestRounds, DescribeCrocoQuest}};
}

void ListCrocoMedals(MedalList& list) {
  for (const int round : list.GetListedRounds(QuestRounds))
    list.Add({MedalId(MedalKind::Croco, round), "croco/award"});
}

}  // namespace servers
