#include "features/book/book_controller.h"

#include <algorithm>

namespace book {

namespace {
events::ModuleInfo BookModule(const EventsBookStorySettings& settings) {
  return {.EventTypeId = events::EventCoreType::StoryBook,
          .EventTypeName = "book",
          .Version = "1.1.5",
          .ModuleDirectory = "com.vardimont.events.bookstory",
          .EnableKey = "events_book_story_enabled",
          .IsEnabledByDefault = settings.IsEnabledByDefault,
          .Deeplink = "storybook",
          .PopupsSortingOffset = settings.AdditionalValueForPopupsSortingIndex};
}

constexpr events::ChainRules BookRules{
    .Files = {.RecordsNamespace = "Vardimont.Events.BookStory", .ChecksFreeSpace = true},
    .BannerSubject = EventsBookStoryBannerData::RecordName,
    .ResourcesSubject = EventsBookStoryData::RecordName,
    .ContinuesWhenUnlisted = true,
    .AppliesOnlyNewerConfig = true,
    .ReportsLateEnd = true};
}  // namespace

EventsBookStoryController::EventsBookStoryController(events::EventsController& framework,
                                                     ui::PlaybackController& playback,
                                                     EventsBookStorySettings settings)
    : ChainModuleOf(framework, BookModule(settings), BookRules),
      _settings(std::move(settings)),
      _sounds(playback, _settings.OverrideClickSoundId),
      _reminders("storybook_notiffication_", "um_book_notiffication_{0}d", "um_book_notiffication_{0}l",
                 platform::ClockTime(18, 28)) {}

std::shared_ptr<events::ChainEvent> EventsBookStoryController::CreateEventInstance(
    const events::MasterConfigEvent& config) {
  return std::make_shared<BookStoryEvent>(*this, config);
}

bool EventsBookStoryController::TryShowPopup(const events::Action& onPopupClosed) {
  if (IsBookOrPopupOnTop(Framework().Ui())) return false;
  const auto books = Events();
  for (const auto& book : books)
    if (book->Ui().TryShowWin(onPopupClosed)) return true;
  for (const auto& book : books)
    if (book->Ui().TryShowLose(onPopupClosed)) return true;
  return false;
}

std::vector<platform::EventNotificationData> EventsBookStoryController::GetNotifications() {
  platform::ReminderPlan plan(core::LocalNow());
  for (const auto& book : Events()) {
    const bool isOver = book->IsSkipped() || book->IsFinishedByTime() || book->Data().IsCompleted;
    if (!isOver && book->Ui().Packs().TrySetResourcesLocalization()) _reminders.AddTo(plan, *book);
  }
  return ToNotifications(plan);
}

}  // namespace book
