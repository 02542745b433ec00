// The story book's event screen. Decides what to show, for example the levels won since the last visit.
#pragma once

#include "base/terms/window_ids.h"
#include "features/book/screens/book_view.h"
#include "features/events/screens/event_screen.h"

namespace ui {
class Countdown;
}

namespace book {

class BookStoryEvent;

// The screen gets everything it needs from this struct, and `Event` is a shared pointer, so the
// event can't be destroyed while the screen still holds its settings.
struct EventsBookStoryScreenUiSettings {
  std::shared_ptr<BookStoryEvent> Event;
  std::vector<std::string> StoryPictures;
  std::optional<int> SortingOrder;
  std::string Placement;
  bool IsOpenedFromBanner = false;
  bool IsPageFlipBySwipeEnabled = true;
};

class EventsBookStoryScreenController final : public events::EventScreen,
                                              public ui::IOpen<EventsBookStoryScreenUiSettings> {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: view, timer, and those of the base class
  std::string ScreenId() const override { return std::string(base::WindowsId::BookStoryEventScreen); }
  ui::StatusBarRules GetStatusBarRules() const override {
    return {.darkBackground = ui::StatusBarRules::DarkBackground::ForAllAbove};
  }
  // Replaces the settings as a whole, so a field that the caller leaves out gets its default
  // value, not one from an earlier opening.
  void Open(EventsBookStoryScreenUiSettings settings) override { _settings = std::move(settings); }

 private:
  const events::EventInstance* FindEvent() const override;
  void ShowEvent() override;
  void HideEvent() override;
  void SubscribeToButtons() override;
  // The view forgets its actions here, so buttons and swipes stay dead until its Subscribe() is
  // called again, even if an animation ends in the meantime.
  void OnUnsubscribe() override { _view->Unsubscribe(); }
  void OnReady() override;
  void OnBackButton() override;

  // Dereferences the pointer without a check, so it may only be called after Open() has stored
  // settings with a non-null `Event`.
  BookStoryEvent& Event() const { return *_settings.Event; }
  EventsBookStoryPagesData GetPagesAtLevel(int levelIndex) const;
  int LastWonLevelIndex() const;
  void ShowProgress();
  void ShowActualData();
  void ShowTimer();

  void OnInfoClicked();
  void OnPlayClicked();
  void ReportClick(const char* action) const;
  ui::Action MakeFlipHandler(const char* action, ui::Action flip) const;

  base::Ref<EventsBookStoryScreenView> _view;
  base::Ref<ui::Countdown> _timer;
  EventsBookStoryScreenUiSettings _settings;
  bool _isShowingProgress = false;
  base::Scope _shownSubscriptions;
};

}  // namespace book
