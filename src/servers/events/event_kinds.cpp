#include "servers/events/event_kinds.h"

namespace servers {

std::vector<EventKind> AllEventKinds(const Call& call) {
  return {TeamRaceKind(), CrocoKind(), EarlierBookKind(), BookKind(call), HolidayKind()};
}

}  // namespace servers
