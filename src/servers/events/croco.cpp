// When croco quests run. The offer's "levels" is "own" for a sequence, or "any" for whatever the player wins.
#include "servers/awards/award_ids.h"
#include "servers/events/event_kinds.h"

namespace servers {

namespace {
// From Monday morning until early on the next.
constexpr Rounds Quests{.every = 7 * Day, .lasts = 7 * Day - 2 * Hour, .first = 4 * Day + 6 * Hour};
}  // namespace

EventKind CrocoKind() {
  return {"croco", events::EventCoreType::CrocoQuest, Quests,
          [](const Call&, const core::Json& offer, const Round& round) {
            EventContent content{.packs = PacksIn("events/croco"),
                                 .awards = {{MedalId(MedalKind::Croco, round.number)}}};
            if (offer.Get("levels").AsText() == "any")
              content.packs[events::EventPackageType::Levels] = "events/croco/any_levels.pack";
            return content;
          }};
}

void ListCrocoMedals(MedalList& list) {
  for (const int round : list.RoundsOf(Quests)) list.Add({MedalId(MedalKind::Croco, round), "croco/award"});
}

}  // namespace servers
