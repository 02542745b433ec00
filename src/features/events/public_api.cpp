/*
 * Passes calls from the game on to the event modules. Calls about one event find the module by
 * type and then the instance by id, while the others go through the enabled modules with
 * exceptions caught for each module. News about levels is sent to each enabled module, whereas
 * popups, animations and deeplinks stop at the first module that accepts. Widgets, play infos and
 * notifications are gathered into one list, in the order of the modules.
 */
#include "features/events/public_api.h"

#include "core/device/deep_link.h"
#include "features/events/content/master_config_source.h"
#include "features/events/event_instance.h"
#include "features/events/events_processor.h"

namespace events {

// Calls `function` for each enabled module, and logs exceptions.
template <class Function>
void EventsPublicApi::ForEachModule(Function function) const {
  for (EventModule* module : _framework.Processor().EnabledModules())
    base::CatchExceptions([&] { function(*module); })();
}

// Stops at the first module for which `tryModule` returns true.
template <class Try>
bool EventsPublicApi::TryEachModule(Try tryModule) const {
  bool hasSucceeded = false;
  for (EventModule* module : _framework.Processor().EnabledModules()) {
    // If the module throws, the assignment doesn't happen. `hasSucceeded` then stays false, and
    // the next module is tried.
    base::CatchExceptions([&] { hasSucceeded = tryModule(*module); })();
    if (hasSucceeded) break;
  }
  return hasSucceeded;
}

// --- one event

std::shared_ptr<EventInstance> EventsPublicApi::Find(std::uint32_t eventType, std::uint32_t eventId) const {
  // The id is searched only within the module of the given type, so both numbers are needed to
  // identify an event.
  const EventModule* module = _framework.Processor().GetSub(eventType);
  return module ? module->FindInstance(eventId) : nullptr;
}

std::shared_ptr<EventInstance> EventsPublicApi::Find(const EventPlayRequest& level) const {
  return Find(level.EventType, level.EventId);
}

bool EventsPublicApi::OpenEventScreen(std::uint32_t eventType, std::uint32_t eventId,
                                      const std::string& placement) const {
  const auto event = Find(eventType, eventId);
  // False can mean that there is no such event or that the event didn't open its screen.
  return event && event->OpenEventScreen(placement);
}

bool EventsPublicApi::IsEventLevelsValidated(std::uint32_t eventType, std::uint32_t eventId) const {
  const auto event = Find(eventType, eventId);
  return event && event->IsLevelsValidated();
}

std::optional<std::string> EventsPublicApi::GetStringFromLevelPack(std::uint32_t eventType,
                                                                   std::uint32_t eventId,
                                                                   std::string_view fileName) const {
  // Tested before the lookup to keep the two results apart: after this line, a missing event or
  // file ends as an empty string, not as std::nullopt.
  if (!_framework.IsEnabled()) return std::nullopt;
  const auto event = Find(eventType, eventId);
  const auto bytes = event ? event->GetBytesFromLevelPack(fileName) : std::nullopt;
  return bytes ? std::string(base::AsText(*bytes)) : std::string();
}

// --- all modules

void EventsPublicApi::AnyLevelStarted(const AnyLevel& level) const {
  ForEachModule([&](EventModule& module) { module.AnyLevelStarted(level); });
}

void EventsPublicApi::AnyLevelCompleted(const AnyLevel& level) const {
  ForEachModule([&](EventModule& module) { module.AnyLevelCompleted(level); });
}

void EventsPublicApi::AnyLevelLose(const AnyLevel& level) const {
  ForEachModule([&](EventModule& module) { module.AnyLevelLose(level); });
}

bool EventsPublicApi::TryShowPopup(const Action& onPopupClosed) const {
  // The order of the enabled modules decides who goes first. Once a module returns true, the rest
  // aren't asked, and they get their chance only when this is called again.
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
  // A link that can't be parsed gives false before a module is asked. Otherwise the modules share
  // one parsed link.
  return link && TryEachModule([&](EventModule& module) { return module.TryOpenByDeeplink(*link); });
}

std::vector<WinScreenWidgetPair> EventsPublicApi::GetWinScreenWidgets(base::GameType wonGameType) const {
  std::vector<WinScreenWidgetPair> widgets;
  // If a module throws halfway, the widgets it has already added stay in the list, and the next
  // module continues after them.
  ForEachModule([&](EventModule& module) {
    for (WinScreenWidgetPair& widget : module.GetWidgets(wonGameType)) {
      // Set here for each widget, replacing whatever the module stored. EventsWidgetProvider uses
      // this type to decide whether the widget fits the won level.
      widget.EventTypeId = module.Info().EventTypeId;
      widgets.push_back(std::move(widget));
    }
  });
  return widgets;
}

std::vector<EventPlayInfo> EventsPublicApi::GetAvailableLevelsCount() const {
  std::vector<EventPlayInfo> infos;
  ForEachModule([&](EventModule& module) {
    // A module can contribute several infos, one for each instance that has one. Instances without
    // an info are skipped.
    for (const auto& event : module.Instances())
      if (const auto info = event->GetEventInfo()) infos.push_back(*info);
  });
  return infos;
}

std::vector<platform::EventNotificationData> EventsPublicApi::GetNotifications() const {
  std::vector<platform::EventNotificationData> notifications;
  ForEachModule([&](EventModule& module) {
    for (auto& notification : module.GetNotifications()) notifications.push_back(std::move(notification));
  });
  return notifications;
}

void EventsPublicApi::SetSubsDisabledNewEventsState(std::span<const std::uint32_t> eventTypes,
                                                    bool isEnabled) const {
  if (!_framework.IsEnabled()) return;
  // `isEnabled` is handed on unchanged, so true allows new events even though the method's name
  // says "Disabled". Each type is processed with the current master config.
  for (const std::uint32_t type : eventTypes)
    _framework.Processor().SetSubDisabledNewEventsState(type, isEnabled,
                                                        _framework.Configuration().CurrentMasterConfig());
}

}  // namespace events
