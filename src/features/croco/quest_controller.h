// Manages the croco quest events: notifies them about won and lost levels, and provides their win screen
// widgets and reminders.
#pragma once

#include "features/croco/quest_event.h"
#include "features/events/contests/game_modes.h"

namespace croco {

struct CrocoQuestSettings {
  bool UseOpenFade = true;
  bool ShowPreWinAnimation = false;  // shows the new progress before the win screen opens
  events::GameModes CountedGameModes;
  events::GameModes WinScreenWidgetModes;
};

class CrocoQuestController final : public events::ContestModuleOf<CrocoQuestEvent, CrocoQuestEventMetaData> {
 public:
  explicit CrocoQuestController(events::EventsController& framework, CrocoQuestSettings settings = {});

  void AnyLevelCompleted(const events::AnyLevel& level) override;
  void AnyLevelLose(const events::AnyLevel& level) override;
  bool TryShowPreWinScreenAnimation(const Action& onDone) override;
  std::vector<events::WinScreenWidgetPair> GetWidgets(base::GameType wonGameType) override;
  std::vector<platform::EventNotificationData> GetNotifications() override;

 private:
  std::shared_ptr<events::ContestEvent> CreateEventInstance(
      const events::MasterConfigEvent& config, events::ContestData::RecordPointer record) override;
  std::uint32_t SegmentOf(const events::ContestRecord& record) const override;

  const CrocoQuestSettings _settings;
};

}  // namespace croco
