// Decides which events the simulated server lists for a player.
#pragma once

#include <span>

#include "servers/events/event_kinds.h"

namespace servers {

// Lists the current round of each event, and the next one from six hours before its start. Rounds that
// players have seen stay in the list for three days after their end, so that players can still get their
// results.
events::MasterConfig ListEvents(const Call& call, std::span<const EventKind> kinds);

// Returns the ids of recently listed events, oldest first.
std::vector<std::uint32_t> GetListedEventIds(const Call& call);

}  // namespace servers
