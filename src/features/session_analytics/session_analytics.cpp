/*
 * Reports memory, screen size and settings whenever a session starts. The constructor subscribes
 * to state changes and then reports once itself, and both paths go through OnSessionStateChanged.
 */
#include "features/session_analytics/session_analytics.h"

#include "engine/device/device.h"
#include "game/analytics/sudoku_analytics.h"
#include "platform/analytics/settings_analytics.h"
#include "platform/services/memory_params.h"

namespace session_analytics {

using platform::VardSessionState;

SessionAnalytics::SessionAnalytics(const Services& services) : _services(services) {
  // The listener captures this, so the object must stay at the same address while it is
  // subscribed.
  _scope.Listen(services.App.SessionStateChanged,
                [this](VardSessionState state) { OnSessionStateChanged(state); });
  OnSessionStateChanged(VardSessionState::started);
}

void SessionAnalytics::OnSessionStateChanged(VardSessionState state) const {
  if (state != VardSessionState::started) return;
  // If the memory data is unavailable, default values take its place, so the screen size is still
  // sent.
  const auto memory = platform::GetMemoryParams().value_or(platform::MemoryParams{});
  game::SudokuAnalytics::SendDeviceInfo({memory.available, memory.total, memory.threshold, memory.isLowMemory,
                                         _services.Device.Width(), _services.Device.Height()});
  platform::SettingsAnalytics::SendSettingsConditions(_services.Settings);
}

void SessionAnalytics::SendSessionEachNDays() {
  platform::VardimontAnalytics::Create("SessionEachNDays").Send();
}

}  // namespace session_analytics
