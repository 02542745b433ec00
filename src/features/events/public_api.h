// The game's one way to the live events. While they are switched off, and for a type or an event that isn't
// there, every question is answered with none and every call does nothing.
#pragma once

#include "features/events/event_module.h"

namespace events {

class EventsPublicApi final : public platform::IEventNotifications {
 public:
  explicit EventsPublicApi(EventsController& framework) : _framework(framework) {}

  // With the type, the event's id and its segment.
  using EventInfoSignal = base::Signal<std::uint32_t, std::uint32_t, std::uint32_t>;
  EventInfoSignal EventLaunched;
  EventInfoSignal EventFinished;
  EventInfoSignal EventLevelsValidated;

  // For its title, its screen, its colours and its levels.
  std::shared_ptr<EventInstance> Find(std::uint32_t eventType, std::uint32_t eventId) const;
  std::shared_ptr<EventInstance> Find(const EventPlayRequest& level) const;
  bool OpenEventScreen(std::uint32_t eventType, std::uint32_t eventId, const std::string& placement) const;
  bool IsEventLevelsValidated(std::uint32_t eventType, std::uint32_t eventId) const;
  // Empty for a file that isn't there.
  std::optional<std::string> GetStringFromLevelPack(std::uint32_t eventType, std::uint32_t eventId,
                                                    std::string_view fileName) const;

  void AnyLevelStarted(const AnyLevel& level) const;
  void AnyLevelCompleted(const AnyLevel& level) const;
  void AnyLevelLose(const AnyLevel& level) const;

  // An event has a popup for the menu.
  base::Signal<> ShowPopupRequest;
  bool TryShowPopup(const Action& onPopupClosed) const;
  bool TryShowPopupOnWinScreen(const Action& onPopupClosed) const;
  bool TryShowPreWinScreenAnimation(const Action& onAnimationDone) const;
  bool TryOpenByDeeplink(std::string_view deeplink) const;

  std::vector<WinScreenWidgetPair> GetWinScreenWidgets(base::GameType ofLevelWon) const;
  std::vector<EventPlayInfo> GetAvailableLevelsCount() const;
  std::vector<platform::EventNotificationData> GetNotifications() const override;

  // False keeps new events of these types from starting; those that run go on.
  void SetSubsDisabledNewEventsState(std::span<const std::uint32_t> eventTypes, bool isEnabled) const;

 private:
  template <class Ask>
  bool AnyModule(Ask ask) const;

  EventsController& _framework;
};

}  // namespace events
