#include "features/events/public_api.h"

#include "core/device/deep_link.h"
#include "features/events/content/master_config_source.h"
#include "features/events/event_instance.h"
#include "features/events/events_processor.h"

namespace events {

// Calls `tryModule` for each enabled module until it returns true. If `tryModule` throws an exception, the
// exception is logged and the loop continues with the next module.
template <class Try>
bool EventsPublicApi::TryEachModule(Try tryModule) const {
  bool hasSucceeded = false;
  for (EventModule* module : _framework.Processor().EnabledSubs()) {
    base::Guarded([&] { hasSucceeded = tryModule(*module); })();
    if (hasSucceeded) break;
  }
  return hasSucceeded;
}

// --- one event

std::shared_ptr<EventInstance> EventsPublicApi::Find(std::uint32_t eventType, std::uint32_t eventId) const {
  const EventModule* module = _framework.Processor().GetSub(eventType);
  return module ? module->FindInstance(eventId) : nullptr;
}

std::shared_ptr<EventInstance> EventsPublicApi::Find(const EventPlayRequest& level) const {
  return Find(level.EventType, level.EventId);
}

bool EventsPublicApi::OpenEventScreen(std::uint32_t eventType, std::uint32_t eventId,
                                      const std::string& placement) const {
  const auto event = Find(eventType, eventId);
  return event && event->OpenEventScreen(placement);
}

bool EventsPublicApi::IsEventLevelsValidated(std::uint32_t eventType, std::uint32_t eventId) const {
  const auto event = Find(eventType, eventId);
  return event && event->IsLevelsValidated();
}

std::optional<std::string> EventsPublicApi::GetStringFromLevelPack(std::uint32_t eventType,
                                                                   std::uint32_t eventId,
                                                                   std::string_view fileName) const {
  if (!_framework.IsEnabled()) return std::nullopt;
  const auto event = Find(eventType, eventId);
  const auto bytes = event ? event->GetBytesFromLevelPack(fileName) : std::nullopt;
  return bytes ? std::string(base::AsText(*bytes)) : std::string();
}

// --- all modules

void EventsPublicApi::AnyLevelStarted(const AnyLevel& level) const {
  TryEachModule([&](EventModule& module) { return module.AnyLevelStarted(level), false; });
}

void EventsPublicApi::AnyLevelCompleted(const AnyLevel& level) const {
  TryEachModule([&](EventModule& module) { return module.AnyLevelCompleted(level), false; });
}

void EventsPublicApi::AnyLevelLose(const AnyLevel& level) const {
  TryEachModule([&](EventModule& module) { return module.AnyLevelLose(level), false; });
}

bool EventsPublicApi::TryShowPopup(const Action& onPopupClosed) const {
  return TryEachModule([&](EventModule& module) { return module.TryShowPopup(onPopupClosed); });
}

bool EventsPublicApi::TryShowPopupOnWinScreen(const Action& onPopupClosed) const {
  return TryEachModule([&](EventModule& module) { return module.TryShowPopupOnWinScreen(onPopupClosed); });
}

bool EventsPublicApi::TryShowPreWinScreenAnimation(const Action& onAnimationDone) const {
  return TryEachModule(
      [&](EventModule& module) { return module.TryShowPreWinScreenAnimation(onAnimationDone); });
}

bool EventsPublicApi::TryOpenByDeeplink(std::string_view deeplink) const {
  const auto link = core::DeepLink::Parse(deeplink);
  return link && TryEachModule([&](EventModule& module) { return module.TryOpenByDeeplink(*link); });
}

std::vector<WinScreenWidgetPair> EventsPublicApi::GetWinScreenWidgets(base::GameType wonGameType) const {
  std::vector<WinScreenWidgetPair> widgets;
  TryEachModule([&](EventModule& module) {
    for (WinScreenWidgetPair& pair : module.GetWidgets(wonGameType))
      widgets.emplace_back(std::move(pair)).EventTypeId = module.Info().EventTypeId;
    return false;
  });
  return widgets;
}

std::vector<EventPlayInfo> EventsPublicApi::GetAvailableLevelsCount() const {
  std::vector<EventPlayInfo> infos;
  TryEachModule([&](EventModule& module) {
    for (const auto& event : module.Instances())
      if (const auto info = event->GetEventInfo()) infos.push_back(*info);
    return false;
  });
  return infos;
}

std::vector<platform::EventNotificationData> EventsPublicApi::GetNotifications() const {
  std::vector<platform::EventNotificationData> notifications;
  TryEachModule([&](EventModule& module) {
    for (auto& notification : module.GetNotifications()) notifications.push_back(std::move(notification));
    return false;
  });
  return notifications;
}

void EventsPublicApi::SetSubsDisabledNewEventsState(std::span<const std::uint32_t> eventTypes,
                                                    bool isEnabled) const {
  if (!_framework.IsEnabled()) return;
  for (const std::uint32_t type : eventTypes)
    _framework.Processor().SetSubDisabledNewEventsState(type, isEnabled,
                                                        _framework.Configuration().CurrentMasterConfig());
}

}  // namespace events
