#include "servers/events/event_kinds.h"

namespace servers {

std::vector<EventKind> ListEventKinds() {
  return {MakeTeamRaceKind(), MakeCrocoQuestKind(), MakeOldStoryBookKind(), MakeStoryBookKind(),
          MakeHolidayKind()};
}

}  // namespace servers
