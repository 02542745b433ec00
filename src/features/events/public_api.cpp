#include "features/events/public_api.h"

#include "core/device/deep_link.h"
#include "features/events/content/master_config_source.h"
#include "features/events/event_instance.h"
#include "features/events/events_processor.h"

namespace events {

// Calls `ask` for each enabled module until it returns true. If `ask` throws an exception, the exception is
// logged and the loop continues with the next module.
template <class Ask>
bool EventsPublicApi::AnyModule(Ask ask) const {
  bool answer = false;
  for (EventModule* module : _framework.Processor().EnabledSubs()) {
    base::CatchExceptions([&] { answer = ask(*module); })();
    if (answer) break;
  }
  return answer;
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
  AnyModule([&](EventModule& module) { return module.AnyLevelStarted(level), false; });
}

void EventsPublicApi::AnyLevelCompleted(const AnyLevel& level) const {
  AnyModule([&](EventModule& module) { return module.AnyLevelCompleted(level), false; });
}

void EventsPublicApi::AnyLevelLose(const AnyLevel& level) const {
  AnyModule([&](EventModule& module) { return module.AnyLevelLose(level), false; });
}

bool EventsPublicApi::TryShowPopup(const Action& onPopupClosed) const {
  return AnyModule([&](EventModule& module) { return module.TryShowPopup(onPopupClosed); });
}

bool EventsPublicApi::TryShowPopupOnWinScreen(const Action& onPopupClosed) const {
  return AnyModule([&](EventModule& module) { return module.TryShowPopupOnWinScreen(onPopupClosed); });
}

bool EventsPublicApi::TryShowPreWinScreenAnimation(const Action& onAnimationDone) const {
  return AnyModule([&](EventModule& module) { return module.TryShowPreWinScreenAnimation(onAnimationDone); });
}

bool EventsPublicApi::TryOpenByDeeplink(std::string_view deeplink) const {
  const auto link = core::DeepLink::Parse(deeplink);
  return link && AnyModule([&](EventModule& module) { return module.TryOpenByDeeplink(*link); });
}

std::vector<WinScreenWidgetPair> EventsPublicApi::GetWinScreenWidgets(base::GameType ofLevelWon) const {
  std::vector<WinScreenWidgetPair> all;
  AnyModule([&](EventModule& module) {
    for (WinScreenWidgetPair& pair : module.GetWidgets(ofLevelWon))
      all.emplace_back(std::move(pair)).EventTypeId = module.Info().EventTypeId;
    return false;
  });
  return all;
}

std::vector<EventPlayInfo> EventsPublicApi::GetAvailableLevelsCount() const {
  std::vector<EventPlayInfo> all;
  AnyModule([&](EventModule& module) {
    for (const auto& event : module.Instances())
      if (const auto info = event->GetEventInfo()) all.push_back(*info);
    return false;
  });
  return all;
}

std::vector<platform::EventNotificationData> EventsPublicApi::GetNotifications() const {
  std::vector<platform::EventNotificationData> all;
  AnyModule([&](EventModule& module) {
    for (auto& each : module.GetNotifications()) all.push_back(std::move(each));
    return false;
  });
  return all;
}

void EventsPublicApi::SetSubsDisabledNewEventsState(std::span<const std::uint32_t> eventTypes,
                                                    bool isEnabled) const {
  if (!_framework.IsEnabled()) return;
  for (const std::uint32_t type : eventTypes)
    _framework.Processor().SetSubDisabledNewEventsState(type, isEnabled,
                                                        _framework.Configuration().CurrentMasterConfig());
}

}  // namespace events
