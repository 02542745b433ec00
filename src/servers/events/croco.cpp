// Defines when the Croco Quest event runs, and which medal players can win. The setting "levels" is "own" if
// the event has its own levels, or "any" if the player can win any level of the game.
#include "servers/awards/award_ids.h"
#include "servers/events/event_kinds.h"

namespace servers {

namespace {
// Each round runs from Monday at 6:00 to the next Monday at 4:00 (UTC).
constexpr Rounds Quests{
    .interval = 7 * Day, .duration = 7 * Day - 2 * Hour, .firstStart = 4 * Day + 6 * Hour};
}  // namespace

EventKind CrocoKind() {
  return {"croco", events::EventCoreType::CrocoQuest, Quests,
          [](const Call&, const core::Json& settings, const Round& round) {
            EventContent content{.packs = ListPacks("events/croco"),
                                 .awards = {{MedalId(MedalKind::Croco, round.number)}}};
            if (settings.Get("levels").AsText() == "any")
              content.packs[events::EventPackageType::Levels] = "events/croco/any_levels.pack";
            return content;
          }};
}

void ListCrocoMedals(MedalList& list) {
  for (const int round : list.RoundsOf(Quests)) list.Add({MedalId(MedalKind::Croco, round), "croco/award"});
}

}  // namespace servers
