#include "servers/events/event_kinds.h"

#include "base/text.h"

namespace servers {

EventPacks ListPacks(std::string_view folder) {
  EventPacks packs;
  for (const auto type : base::GetEnumValues<events::EventPackageType>())
    packs[type] = base::Format("{0}/{1}.pack", folder, base::ToLower(base::NameOf(type)));
  return packs;
}

std::vector<EventKind> ListEventKinds() {
  return {MakeTeamRaceKind(), MakeCrocoQuestKind(), MakeStoryBookKind(), MakeHolidayKind()};
}

}  // namespace servers
