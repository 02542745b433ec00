// The story book among the modules of the live events: it makes the books, and offers their popups and
// reminders.
#pragma once

#include "features/book/book_event.h"
#include "features/book/book_sounds.h"
#include "features/events/chains/chain_reminders.h"

namespace book {

struct EventsBookStorySettings {
  bool IsEnabledByDefault = true;
  int AdditionalValueForPopupsSortingIndex = 1;
  bool IsPageFlipBySwipeEnabled = true;
  std::optional<std::string> OverrideClickSoundId;
};

class EventsBookStoryController final : public events::ChainModuleOf<BookStoryEvent, EventsPersistantData> {
 public:
  EventsBookStoryController(events::EventsController& framework, ui::PlaybackController& playback,
                            EventsBookStorySettings settings = {});

  const EventsBookStorySettings& Settings() const { return _settings; }
  const BookSounds& Sounds() const { return _sounds; }

  // The reward of a book that was completed comes before the end of any other.
  bool TryShowPopup(const events::Action& onPopupClosed) override;
  std::vector<platform::EventNotificationData> GetNotifications() override;

 private:
  std::shared_ptr<events::ChainEvent> CreateEventInstance(const events::MasterConfigEvent& config) override;

  const EventsBookStorySettings _settings;
  const BookSounds _sounds;
  const events::ChainReminders _reminders;
};

}  // namespace book
