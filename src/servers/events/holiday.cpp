// Defines the schedule and the medal of the Lantern Night event. With the setting "levels": "any", players
// can win any level to make progress. With "own", the event has its own levels.
#include "servers/awards/medal_lists.h"
#include "servers/events/event_kinds.h"

namespace servers {

namespace {
constexpr Rounds HolidayRounds{.interval = 14 * Day, .firstStart = 11 * Day};  // begins on a Monday

EventContent DescribeHoliday(const Call&, const core::Json& settings, const Round& round) {
  using enum events::EventPackageType;
  EventPacks packs = ListPacks("events/holiday");
  packs.erase(Localization);
  const bool acceptsAnyLevel = settings.Get("levels").AsText() == "any";
  if (acceptsAnyLevel) packs[Levels] = "events/holiday/any_levels.pack";
  return {.packs = std::move(packs), .awards = {{MedalId(MedalKind::Holiday, round.number)}}};
}
}  // namespace

EventKind MakeHolidayKind() {
  return {.name = "holiday",
          .type = events::EventCoreType::PreparationForHoliday,
          .schedule = {HolidayRounds, DescribeHoliday}};
}

void ListHolidayMedals(MedalList& list) {
  for (const int round : list.GetListedRounds(HolidayRounds))
    list.Add({MedalId(MedalKind::Holiday, round), "holiday/award"});
}

}  // namespace servers
