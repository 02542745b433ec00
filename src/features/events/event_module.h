// Base class for modules. A module implements one type of live event, such as the team race. Derive modules
// from ContestModule (contests/) or ChainModule (chains/).
#pragma once

#include <any>
#include <memory>
#include <optional>

#include "base/colour.h"
#include "base/files.h"
#include "engine/scene/layout.h"
#include "features/events/analytics.h"
#include "features/events/event_types.h"
#include "features/events/events_controller.h"
#include "platform/notifications/events_notification_adapter.h"
#include "ui/popups/client_action_sheet.h"
#include "ui/windows/window.h"

namespace core {
struct DeepLink;
}
namespace platform {
class ReminderPlan;
}

namespace events {

using ui::Action;

struct ModuleInfo {
  std::uint32_t EventTypeId = 0;
  std::string_view EventTypeName;  // sent to the server, such as "team-race"
  std::string_view AnalyticsName;  // defaults to EventTypeName
  std::string_view Version;
  std::string_view ModuleDirectory;  // such as "com.vardimont.events.teamrace"
  std::string_view EnableKey;        // key in the remote configuration; the value 1 enables the module
  bool IsEnabledByDefault = true;
  std::string_view Deeplink;    // target of deep links to its events, such as "teamrace"
  int PopupsSortingOffset = 0;  // added to EventCoreSettings::SortingOrder if that is set
};

// The win screen's colours after the player has won a level of the event.
struct EventWinScreenData {
  base::Colour GradientTop, GradientCenter, GradientBottom, OverlayTop, OverlayBottom, ButtonFill, Shadow;
};

// A widget that an event shows on the win screen.
struct WinScreenWidgetPair {
  std::shared_ptr<EventInstance> Event;
  engine::Template WidgetTemplate;  // layout with an EventWinScreenWidgetBase
  std::any Data;                    // passed to the widget's Initialize()
  std::uint32_t EventTypeId = 0;    // set by EventsPublicApi::GetWinScreenWidgets()
};

class EventModule {
 public:
  EventModule(EventsController& framework, const ModuleInfo& info) : _framework(framework), _info(info) {}
  virtual ~EventModule() = default;
  EventModule(const EventModule&) = delete;

  EventsController& Framework() const { return _framework; }
  const ModuleInfo& Info() const { return _info; }
  AnalyticsEventMeta Meta() const;  // identifies the module, not an event
  base::Path SaveFolder() const;

  // --- startup
  void Initialize();  // called once; enables the module if the remote configuration allows it
  bool IsEnabled() const { return _isEnabled; }
  // Returns true if the saved packages are from another version of the module. The cached list of events must
  // then be deleted, because it refers to them. Only valid while the module is enabled.
  virtual bool HasOutdatedPackages() const { return false; }

  // --- events
  // Receives the events of this type from the server's list. May be called repeatedly with the same events.
  virtual void SetEvents(std::span<const MasterConfigEvent> configs) = 0;
  // Like SetEvents(), but called at startup with the cached list, which may be older than the saved data of
  // the events.
  virtual void SetEventsFromCache(std::span<const MasterConfigEvent> configs) { SetEvents(configs); }
  // Returns the event ids that the game sends when it requests the server's list. By default, these are the
  // ids of all Instances().
  virtual std::vector<std::uint32_t> GetCachedEvents() const;
  // Returns the events in the order in which they were added. This is a copy, because almost any call to an
  // event's functions may remove it from the module's list.
  std::vector<std::shared_ptr<EventInstance>> Instances() const { return _events; }
  std::shared_ptr<EventInstance> FindInstance(std::uint32_t eventId) const;
  base::Signal<> OnEventCollectionModified;

  // --- called for every level in the game, not only for event levels
  virtual void AnyLevelStarted(const AnyLevel&) {}
  virtual void AnyLevelCompleted(const AnyLevel&) {}
  virtual void AnyLevelLose(const AnyLevel&) {}

  // --- popups, widgets and notifications
  // The framework calls each TryShow function on one module after another until one returns true.
  virtual bool TryShowPopup(const Action& /*onPopupClosed*/) { return false; }
  virtual bool TryShowPopupOnWinScreen(const Action& /*onPopupClosed*/) { return false; }
  virtual bool TryShowPreWinScreenAnimation(const Action& /*onDone*/) { return false; }
  virtual std::vector<WinScreenWidgetPair> GetWidgets(base::GameType /*ofLevelWon*/) { return {}; }
  virtual std::vector<platform::EventNotificationData> GetNotifications() { return {}; }
  // Handles deep links to this module. Opens the event with the id in the link's "eventid" parameter or,
  // without that parameter, the first event that can be opened. Reports the result to analytics.
  virtual bool TryOpenByDeeplink(const core::DeepLink& link);

 protected:
  virtual void OnInitialize() = 0;  // called by Initialize() if the remote configuration allows the module

  void AddInstance(std::shared_ptr<EventInstance> event);
  // Removes the event from the module's list, but keeps the object alive at least until the end of the frame.
  void RemoveInstance(const EventInstance& event);
  // Converts planned reminders to notifications, with text from the events' packs.
  std::vector<platform::EventNotificationData> ToNotifications(const platform::ReminderPlan& plan) const;

 private:
  EventsController& _framework;
  const ModuleInfo _info;
  bool _isEnabled = false;
  std::vector<std::shared_ptr<EventInstance>> _events;
};

// Adds functions that return the module's events as `Event` instead of EventInstance. If the template is used
// for a class and for its base class, the functions of the derived class hide those of the base class.
template <class Module, class Event>
class WithTypedEvents : public Module {
 public:
  using Module::Module;

  std::shared_ptr<Event> GetEvent(std::uint32_t eventId) const {
    return std::static_pointer_cast<Event>(this->FindInstance(eventId));
  }
  std::vector<std::shared_ptr<Event>> Events() const {
    std::vector<std::shared_ptr<Event>> events;
    for (const auto& instance : this->Instances())
      events.push_back(std::static_pointer_cast<Event>(instance));
    return events;
  }
};

}  // namespace events
