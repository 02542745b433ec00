// The interface through which the rest of the game uses live events. If live events are disabled or no event
// matches, the functions do nothing or return an empty result.
#pragma once

#include "features/events/event_module.h"

namespace events {

class EventsPublicApi final : public platform::IEventNotifications {
 public:
  explicit EventsPublicApi(EventsController& framework) : _framework(framework) {}

  // Arguments: the event type, the event id, and the number of the player's group (segment).
  using EventInfoSignal = base::Signal<std::uint32_t, std::uint32_t, std::uint32_t>;
  EventInfoSignal EventLaunched;
  EventInfoSignal EventFinished;
  EventInfoSignal EventLevelsValidated;

  // Returns null if there is no such event.
  std::shared_ptr<EventInstance> Find(std::uint32_t eventType, std::uint32_t eventId) const;
  std::shared_ptr<EventInstance> Find(const EventPlayRequest& level) const;
  bool OpenEventScreen(std::uint32_t eventType, std::uint32_t eventId, const std::string& placement) const;
  bool IsEventLevelsValidated(std::uint32_t eventType, std::uint32_t eventId) const;
  // Returns an empty string if the event or the file doesn't exist, and std::nullopt if live events are
  // disabled.
  std::optional<std::string> GetStringFromLevelPack(std::uint32_t eventType, std::uint32_t eventId,
                                                    std::string_view fileName) const;

  void AnyLevelStarted(const AnyLevel& level) const;
  void AnyLevelCompleted(const AnyLevel& level) const;
  void AnyLevelLose(const AnyLevel& level) const;

  // Raised when an event has a popup to show in the menu.
  base::Signal<> ShowPopupRequest;
  bool TryShowPopup(const Action& onPopupClosed) const;
  bool TryShowPopupOnWinScreen(const Action& onPopupClosed) const;
  bool TryShowPreWinScreenAnimation(const Action& onAnimationDone) const;
  bool TryOpenByDeeplink(std::string_view deeplink) const;

  std::vector<WinScreenWidgetPair> GetWinScreenWidgets(base::GameType wonGameType) const;
  std::vector<EventPlayInfo> GetAvailableLevelsCount() const;
  std::vector<platform::EventNotificationData> GetNotifications() const override;

  // Allows new events of these types, or blocks them if `isEnabled` is false. Events that are already running
  // continue.
  void SetSubsDisabledNewEventsState(std::span<const std::uint32_t> eventTypes, bool isEnabled) const;

 private:
  template <class Function>
  void ForEachModule(Function function) const;
  template <class Try>
  bool TryEachModule(Try tryModule) const;

  EventsController& _framework;
};

}  // namespace events
