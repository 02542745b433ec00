// Manages the holiday events (Lantern Night): notifies them about won levels, and provides their popups,
// widgets and reminders.
#pragma once

#include <map>

#include "features/holiday/preparation_event.h"

namespace holiday {

struct PreparationSettings {
  using GameTypes = std::vector<base::GameType>;
  GameTypes CountedGameModes;  // game types that count if the event accepts any level
  // For each LevelsMode, the game types whose win screen shows the event's widget.
  std::map<LevelsMode, GameTypes> GameModesForWidget;
  bool IsEnabledByDefault = true;
  std::optional<std::string> OverrideClickSoundId;  // replaces the click sound in the event's pack
};

class EventPreparationController final
    : public events::ChainModuleOf<PreparationEvent, EventsPersistantData> {
 public:
  EventPreparationController(events::EventsController& framework, PreparationSettings settings);

  const PreparationSettings& Settings() const { return _settings; }
  // The event whose screen is open, if any. Set by the screen.
  std::optional<std::uint32_t> OpenedEventId() const { return _openedEventId; }
  void SetOpenedEventId(std::optional<std::uint32_t> eventId) { _openedEventId = eventId; }

  void AnyLevelStarted(const events::AnyLevel& level) override;
  void AnyLevelCompleted(const events::AnyLevel& level) override;
  bool TryShowPopup(const events::Action& onPopupClosed) override;
  std::vector<events::WinScreenWidgetPair> GetWidgets(base::GameType wonGameType) override;
  std::vector<platform::EventNotificationData> GetNotifications() override;

 private:
  std::shared_ptr<events::ChainEvent> CreateEventInstance(const events::MasterConfigEvent& config) override;
  std::vector<std::shared_ptr<PreparationEvent>> FindEventsThatCount(const events::AnyLevel& level) const;
  bool HasWidgetAfterGameType(const PreparationEvent& event, base::GameType wonGameType) const;

  const PreparationSettings _settings;
  std::optional<std::uint32_t> _openedEventId;
};

}  // namespace holiday
