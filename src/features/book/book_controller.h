// Creates the story book events, and provides their popups and reminders.
#pragma once

#include "features/book/book_event.h"
#include "features/book/book_sounds.h"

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

  // The book can use packages that an earlier version of the module has downloaded.
  bool HasOutdatedPackages() const override { return SavedVersion().empty(); }

  // Shows the reward for a completed book or, if there is none to show, the popup for an expired book.
  bool TryShowPopup(const events::Action& onPopupClosed) override;
  std::vector<platform::EventNotificationData> GetNotifications() override;

 private:
  std::shared_ptr<events::ChainEvent> CreateEventInstance(const events::MasterConfigEvent& config) override;

  const EventsBookStorySettings _settings;
  const BookSounds _sounds;
};

}  // namespace book
