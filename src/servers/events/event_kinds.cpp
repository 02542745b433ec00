#include "servers/events/event_kinds.h"

namespace servers {

std::vector<EventKind> ListEventKinds() {
  return {MakeTeamRaceKind(), MakeCrocoQuestKind(), MakeEarlierStoryBookKind(), MakeStoryBookKind(),
          MakeHolidayKind()};
}

}  // namespace servers
