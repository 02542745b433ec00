// The module of the holidays: what concerns all of them, and the levels that count for any.
#pragma once

#include <map>

#include "features/events/chains/chain_reminders.h"
#include "features/holiday/preparation_event.h"

namespace holiday {

struct PreparationSettings {
  using GameTypes = std::vector<base::GameType>;
  GameTypes CountedGameModes;                          // for a holiday on any level
  std::map<LevelsMode, GameTypes> GameModesForWidget;  // after which the win screen is offered its widget
  bool IsEnabledByDefault = true;
  std::optional<std::string> OverrideClickSoundId;  // one of the game's, instead of the pack's
};

class EventPreparationController final
    : public events::ChainModuleOf<PreparationEvent, EventsPersistantData> {
 public:
  EventPreparationController(events::EventsController& framework, PreparationSettings settings);

  const PreparationSettings& Settings() const { return _settings; }
  std::optional<std::uint32_t> OpenedEventId() const;  // whose screen is showing

  void AnyLevelStarted(const events::AnyLevel& level) override;
  void AnyLevelCompleted(const events::AnyLevel& level) override;
  bool TryShowPopup(const events::Action& onPopupClosed) override;
  std::vector<events::WinScreenWidgetPair> GetWidgets(base::GameType ofLevelWon) override;
  std::vector<platform::EventNotificationData> GetNotifications() override;

 private:
  std::shared_ptr<events::ChainEvent> CreateEventInstance(const events::MasterConfigEvent& config) override;
  std::vector<std::shared_ptr<PreparationEvent>> EventsThatCount(const events::AnyLevel& level) const;

  const PreparationSettings _settings;
  const events::ChainReminders _reminders;
};

}  // namespace holiday
