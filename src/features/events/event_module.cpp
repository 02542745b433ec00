/*
 * Keeps a module's list of live events and does the work that doesn't depend on their type:
 * switching the module on, finding events, and turning links and reminders into calls on them.
 * Derived modules fill the list through AddInstance and RemoveInstance, and both signal the change
 * after the list is updated, so listeners see the new state.
 */
#include "features/events/event_module.h"

#include <algorithm>

#include "core/device/deep_link.h"
#include "core/saves/application_folders.h"
#include "core/settings/config_controller.h"
#include "features/events/event_instance.h"
#include "platform/notifications/reminder_plan.h"

namespace events {

AnalyticsEventMeta EventModule::Meta() const {
  return {
      .EventTypeName = std::string(_info.AnalyticsName.empty() ? _info.EventTypeName : _info.AnalyticsName),
      .ModuleVersion = std::string(_info.Version)};
}

base::Path EventModule::SaveFolder() const {
  return _framework.Game().Folders.OpsSaveDirectory() / _info.ModuleDirectory;
}

void EventModule::Initialize() {
  // Only the exact value 1 enables the module; 0 or 2 leaves it off.
  if (_framework.Game().Config.GetConfigValue(_info.EnableKey, _info.IsEnabledByDefault ? 1 : 0) != 1) return;
  // Runs before the flag is set, so a module whose OnInitialize throws stays disabled.
  OnInitialize();
  _isEnabled = true;
}

// --- events

std::vector<std::uint32_t> EventModule::GetCachedEvents() const {
  std::vector<std::uint32_t> ids;
  for (const auto& event : _events) ids.push_back(event->EventId());
  return ids;
}

std::shared_ptr<EventInstance> EventModule::FindInstance(std::uint32_t eventId) const {
  const auto found = std::ranges::find(_events, eventId, &EventInstance::EventId);
  return found == _events.end() ? nullptr : *found;
}

void EventModule::AddInstance(std::shared_ptr<EventInstance> event) {
  _events.push_back(std::move(event));
  OnEventCollectionModified.Invoke();
}

void EventModule::RemoveInstance(const EventInstance& event) {
  // Compares addresses, not ids, so another object with the same id is never removed by mistake.
  const auto found =
      std::ranges::find_if(_events, [&](const auto& instance) { return instance.get() == &event; });
  if (found == _events.end()) return;
  // Must precede the erase, which may drop the last other reference to the object that the `event`
  // parameter refers to.
  _framework.KeepUntilFrameEnds(*found);
  _events.erase(found);
  OnEventCollectionModified.Invoke();
}

// --- links and notifications

bool EventModule::TryOpenByDeeplink(const core::DeepLink& link) {
  if (link.Target != _info.Deeplink) return false;
  const auto wantedEventId = link.Number<std::uint32_t>("eventid");
  AnalyticsEventMeta reportedMeta = Meta();
  bool isOpened = false;
  // Take events 7 and 9, where 7 can't open. A link without an id tries 7, then opens 9 and
  // reports the meta of 9. A link for 7 tries only 7, fails, and reports the module's meta.
  for (const auto& event : Instances()) {
    const bool isWanted = !wantedEventId || event->EventId() == *wantedEventId;
    if (!isWanted || !event->OpenByDeeplink()) continue;
    reportedMeta = event->Meta();
    isOpened = true;
    break;
  }
  analytics::Deeplink(reportedMeta, link.OriginalDeeplink, isOpened);
  return isOpened;
}

std::vector<platform::EventNotificationData> EventModule::ToNotifications(
    const platform::ReminderPlan& plan) const {
  // An event that is no longer in the list yields empty text.
  return plan.ToNotifications(_info.EventTypeId, [this](std::uint32_t eventId, std::string_view key) {
    const auto event = FindInstance(eventId);
    return event ? event->Assets().RawText(key) : std::string();
  });
}

}  // namespace events
