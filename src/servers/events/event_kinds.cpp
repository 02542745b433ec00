#include "servers/events/event_kinds.h"

namespace servers {

std::vector<EventKind> ListEventKinds() {
  return {MakeTeamRaceKind(), MakeCrocoQuestKind(), MakeStoryBookKindForOldSchedule(), MakeStoryBookKind(),
          MakeHolidayKind()};
}

}  // namespace servers
