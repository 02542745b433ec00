// One kind of live event, as the framework sees it. Most derive from contests/contest_module.h or
// chains/chain_module.h, which keep the list of its events; whatever a module doesn't override, it doesn't
// have.
#pragma once

#include <any>
#include <memory>
#include <optional>

#include "base/colour.h"
#include "base/files.h"
#include "engine/scene/layout.h"
#include "features/events/analytics.h"
#include "features/events/events_controller.h"
#include "platform/notifications/events_notification_adapter.h"
#include "ui/popups/client_action_sheet.h"

namespace core {
struct DeepLink;
}
namespace platform {
class ReminderPlan;
}

namespace events {

struct ModuleInfo {
  std::uint32_t EventTypeId = 0;
  std::string_view EventTypeName;  // for the server: "team-race"
  std::string_view AnalyticsName;  // empty: the same
  std::string_view Version;
  std::string_view ModuleDirectory;  // "com.vardimont.events.teamrace"
  std::string_view EnableKey;        // of the remote configuration; only 1 is on
  bool IsEnabledByDefault = true;
  std::string_view Deeplink;    // the target of its links: "teamrace"
  int PopupsSortingOffset = 0;  // from the framework's sorting order, where that has one
};

// The colours of the win screen after one of an event's own levels.
struct EventWinScreenData {
  base::Colour GradientTop, GradientCenter, GradientBottom, OverlayTop, OverlayBottom, ButtonFill, Shadow;
};

// A widget that an event has for the win screen.
struct WinScreenWidgetPair {
  std::shared_ptr<EventInstance> Event;
  engine::Template WidgetTemplate;  // with an EventWinScreenWidgetBase
  std::any Data;                    // for its Initialize
  std::uint32_t EventTypeId = 0;    // filled in by the framework
};

class EventModule {
 public:
  EventModule(EventsController& framework, const ModuleInfo& info) : _framework(framework), _info(info) {}
  virtual ~EventModule() = default;
  EventModule(const EventModule&) = delete;

  EventsController& Framework() const { return _framework; }
  const ModuleInfo& Info() const { return _info; }
  AnalyticsEventMeta Meta() const;  // of no event
  base::Path SaveFolder() const;

  // --- its start
  // Reads its switch, once. Answers whether the cached configuration must be dropped.
  bool Initialize();
  bool IsEnabled() const { return _isEnabled; }

  // --- its events
  // All that are listed of its type, with every configuration, changed or not.
  virtual void SetEvents(std::span<const MasterConfigEvent> configs) = 0;
  // The list of the last run, before any other. What the module has stored itself may be newer.
  virtual void SetStoredEvents(std::span<const MasterConfigEvent> configs) { SetEvents(configs); }
  virtual std::vector<std::uint32_t> GetCachedEvents() const;  // ids for the server; those of Instances
  // In the order in which they came; a copy, for any call may retire one.
  std::vector<std::shared_ptr<EventInstance>> Instances() const { return _events; }
  std::shared_ptr<EventInstance> FindInstance(std::uint32_t eventId) const;
  base::Signal<> OnEventCollectionModified;

  // --- every level of the game. What concerns one event is asked of its EventInstance.
  virtual void AnyLevelStarted(const AnyLevel&) {}
  virtual void AnyLevelCompleted(const AnyLevel&) {}
  virtual void AnyLevelLose(const AnyLevel&) {}

  // --- what it has to show; the first module that answers true wins
  virtual bool TryShowPopup(const Action& /*onPopupClosed*/) { return false; }
  virtual bool TryShowPopupOnWinScreen(const Action& /*onPopupClosed*/) { return false; }
  virtual bool TryShowPreWinScreenAnimation(const Action& /*onDone*/) { return false; }
  virtual std::vector<WinScreenWidgetPair> GetWidgets(base::GameType /*ofLevelWon*/) { return {}; }
  virtual std::vector<platform::EventNotificationData> GetNotifications() { return {}; }
  // Of its own target: the event that "eventid" names, else the first that opens. Tells analytics.
  virtual bool TryOpenByDeeplink(const core::DeepLink& link);

 protected:
  virtual bool OnInitialize() = 0;  // as Initialize; only when it is switched on

  void AddInstance(std::shared_ptr<EventInstance> event);
  void RemoveInstance(const EventInstance& event);  // it lives to the end of the frame at least
  // With the texts of each event's own packs.
  std::vector<platform::EventNotificationData> ToNotifications(const platform::ReminderPlan& plan) const;

 private:
  EventsController& _framework;
  const ModuleInfo _info;
  bool _isEnabled = false;
  std::vector<std::shared_ptr<EventInstance>> _events;
};

// Gives a module's events their own class.
template <class Module, class Event>
class WithEvents : public Module {
 public:
  using Module::Module;

  std::shared_ptr<Event> GetEvent(std::uint32_t eventId) const {
    return std::static_pointer_cast<Event>(this->FindInstance(eventId));
  }
  std::vector<std::shared_ptr<Event>> Events() const {
    std::vector<std::shared_ptr<Event>> events;
    for (const auto& each : this->Instances()) events.push_back(std::static_pointer_cast<Event>(each));
    return events;
  }
};

}  // namespace events
