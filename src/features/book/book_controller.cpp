/*
 * Describes the story book module to the events framework and creates an event for each
 * configuration it is given. The module info, the chain rules and the reminder table are fixed
 * data, apart from a few values taken from the settings. Popups and reminders are found by going
 * through the current events and asking each one's UI or data.
 */
#include "features/book/book_controller.h"

#include "platform/notifications/reminder_plan.h"

namespace book {

using enum platform::ReminderTime;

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

constexpr base::TimeSpan ReminderTimeOfDay = platform::ClockTime(18, 28);
// The last number is a distance in days. One day after the start is the book's second day, as in
// "day_2", and 0 days before the finish is the day on which it ends. The start reminder has
// neither a time of day nor a distance. The spelling of the keys is part of them and must match
// the texts.
constexpr platform::ReminderRule BookReminders[]{
    {"storybook_notiffication_start_", "um_book_notiffication_1d_title", "um_book_notiffication_1d_body", 0,
     SoonAfterStart},
    {"storybook_notiffication_1dayleft_", "um_book_notiffication_1l_title", "um_book_notiffication_1l_body",
     1, DaysBeforeFinish, ReminderTimeOfDay, 0},
    {"storybook_notiffication_day_2_", "um_book_notiffication_2d_title", "um_book_notiffication_2d_body", 2,
     DaysAfterStart, ReminderTimeOfDay, 1},
    {"storybook_notiffication_3daysleft_", "um_book_notiffication_3l_title", "um_book_notiffication_3l_body",
     3, DaysBeforeFinish, ReminderTimeOfDay, 3},
    {"storybook_notiffication_5daysleft_", "um_book_notiffication_5l_title", "um_book_notiffication_5l_body",
     4, DaysBeforeFinish, ReminderTimeOfDay, 5}};
}  // namespace

// The order of initialization matters: the base class reads the settings before they are moved,
// and _sounds reads the moved copy in _settings. _settings must therefore stay declared before
// _sounds.
EventsBookStoryController::EventsBookStoryController(events::EventsController& framework,
                                                     ui::PlaybackController& playback,
                                                     EventsBookStorySettings settings)
    : ChainModuleOf(framework, BookModule(settings), BookRules),
      _settings(std::move(settings)),
      _sounds(playback, _settings.OverrideClickSoundId) {}

std::shared_ptr<events::ChainEvent> EventsBookStoryController::CreateEventInstance(
    const events::MasterConfigEvent& config) {
  // The event keeps a reference to this controller, so the controller must outlive it.
  return std::make_shared<BookStoryEvent>(*this, config);
}

bool EventsBookStoryController::TryShowPopup(const events::Action& onPopupClosed) {
  if (IsBookOrPopupOnTop(Framework().Ui())) return false;
  const auto books = Events();
  // Goes through all books for a win before looking for a loss, so a reward in the last book still
  // comes before an expired first one.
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
    // The reminder texts come from the book's resources, so a book whose localization can't be set
    // gets no reminders. Books that are over are skipped before their packages are touched.
    if (isOver || !book->Ui().Packs().TrySetResourcesLocalization()) continue;
    plan.Add({book->EventId(), core::LocalTime::FromUnix(book->StartDate()),
              core::LocalTime::FromUnix(book->FinishDate()), book->IsEventScreenShown()},
             BookReminders);
  }
  return ToNotifications(plan);
}

}  // namespace book
