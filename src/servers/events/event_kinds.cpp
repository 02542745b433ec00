#include "servers/events/event_kinds.h"

namespace servers {

namespace {
constexpr EventKind (*EventKinds[])(){
    // The team race.
    TeamRaceKind,
    // The croco quest.
    CrocoKind,
    // The story book.
    BookKind,
    // The holiday.
    HolidayKind,
};
}  // namespace

std::vector<EventKind> AllEventKinds() {
  std::vector<EventKind> kinds;
  for (const auto describe : EventKinds)
    if (describe) kinds.push_back(describe());
  return kinds;
}

}  // namespace servers
