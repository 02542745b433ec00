// Helpers for the scenario tests of live events. They read the state of services instead of the screen.
#pragma once

#include <algorithm>

#include "core/services/project_context.h"
#include "features/awards/awards_manager.h"
#include "features/events/events_controller.h"
#include "features/events/public_api.h"
#include "servers/awards/award_ids.h"
#include "servers/events/event_kinds.h"

namespace test {

// Returns the live event with this type and round, or null if the game doesn't have it. A live event takes
// place repeatedly, and each occurrence is a round.
template <class LiveEvent>
std::shared_ptr<LiveEvent> EventOfRound(std::uint32_t type, int round) {
  const auto& api = core::ProjectContext::Get<events::EventsController>().PublicApi();
  return std::static_pointer_cast<LiveEvent>(api.Find(type, servers::EventIdOf(type, round)));
}

inline bool HasMedalOfRound(servers::MedalKind kind, int round) {
  return std::ranges::any_of(
      core::ProjectContext::Get<awards::AwardsManager>().GetEventsAwards(),
      [&](const auto& medal) { return medal.AwardId == servers::MedalId(kind, round); });
}

}  // namespace test
