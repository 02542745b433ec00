#include "features/book/screens/book_screen.h"

#include "features/book/book_controller.h"
#include "features/events/screens/event_bound.h"
#include "ui/texts/countdown_text.h"
#include "ui/windows/windows_manager.h"

namespace book {

using events::ScreenActionType;

void EventsBookStoryScreenController::Describe(engine::Fields& fields) {
  EventScreen::Describe(fields);
  fields("view", _view);
  fields("timer", _timer);
}

// --- opening and closing

const events::EventInstance* EventsBookStoryScreenController::FindEvent() const {
  return _settings.Event.get();
}

void EventsBookStoryScreenController::ShowEvent() {
  if (_settings.SortingOrder.value_or(-1) >= 0) node().SetOrder(*_settings.SortingOrder);
  Event().Ui().SetOpened(true);
  _view->Configure(_settings.IsPageFlipBySwipeEnabled, Event().Framework().Game().Localization);
  events::BindToEvent(node(), Event());
  const bool hasProgressToShow =
      Event().CurrentLevelIndex() > 0 && Event().Data().LastAwardedLevelIndex < LastWonLevelIndex();
  if (hasProgressToShow)
    ShowProgress();
  else
    ShowActualData();
  ShowTimer();
  events::analytics::Screen(Event().Meta(), events::EventScreenType::ge_screen, _settings.Placement);
}

void EventsBookStoryScreenController::HideEvent() {
  StopRoutines();
  _shownSubscriptions.Clear();
  _timer->Stop();
  Event().Ui().SetOpened(false);
}

void EventsBookStoryScreenController::ShowTimer() {
  constexpr bool alsoHide = true;
  if (Event().State() != events::ChainState::Active) return _timer->Stop(alsoHide);
  events::StartTimer(*_timer, Event(), "um_book_timer_");
  _shownSubscriptions.Listen(Event().StateChanged, [this](events::ChainState state) {
    if (state == events::ChainState::Finished) _timer->Stop(alsoHide);
  });
}

// --- pages

EventsBookStoryPagesData EventsBookStoryScreenController::GetPagesAtLevel(int levelIndex) const {
  const BookProgress progress{.LevelIndex = levelIndex,
                              .LevelProgress = Event().Data().CurrentLevelProgress,
                              .IsCompleted = Event().Data().IsCompleted};
  return GetPagesData(*Event().SegmentBalance(), _settings.StoryPictures, progress);
}

// The last level remains the current one after the player has won it, because there is no next level.
int EventsBookStoryScreenController::LastWonLevelIndex() const {
  return Event().CurrentLevelIndex() - (Event().Data().IsCompleted ? 0 : 1);
}

void EventsBookStoryScreenController::ShowProgress() {
  int& lastShownLevelIndex = Event().Data().LastAwardedLevelIndex;
  const int firstNewLevelIndex = std::max(lastShownLevelIndex, -1) + 1;
  EventsBookStoryPagesData previousPages = GetPagesAtLevel(firstNewLevelIndex);
  const bool isLastPageNewlyFinished = Event().Data().IsCompleted;
  if (isLastPageNewlyFinished) previousPages.Pages.back().State = EventsBookStoryPageState::InProgress;
  const auto onFinished = [this] {
    _isShowingProgress = false;
    if (IsSubscribed()) Event().Ui().TryOpenWinPopup();
  };
  _isShowingProgress = true;
  _view->PlayProgressAnimation(std::move(previousPages), GetPagesAtLevel(Event().CurrentLevelIndex()),
                               _shownSubscriptions.WhileAlive(onFinished));
  lastShownLevelIndex = LastWonLevelIndex();
  Event().Save();
}

void EventsBookStoryScreenController::ShowActualData() {
  EventsBookStoryPagesData pages = GetPagesAtLevel(Event().CurrentLevelIndex());
  if (_settings.IsOpenedFromBanner && pages.HasFinishedAllPages()) pages.CurrentPageIndex = 0;
  _view->SetActualData(std::move(pages));
}

void EventsBookStoryScreenController::OnReady() {
  if (Event().Controller().BeginFirstTutorial())
    Event().Ui().OpenTutorial();
  else if (!_isShowingProgress)  // otherwise, the popup opens after the animation
    Event().Ui().TryOpenWinPopup();
}

// --- input

void EventsBookStoryScreenController::SubscribeToButtons() {
  constexpr bool byButton = false, bySwipe = true;
  const EventsBookStoryScreenButtons::MainButtonActions mainButton{
      .Play = [this] { OnPlayClicked(); },
      .CurrentPage = MakeFlipHandler("to_current", [this] { _view->FlipToCurrentPage(); }),
      .NextPage = MakeFlipHandler("to_next", [this] { _view->FlipToRight(byButton); })};
  const EventsBookStoryScreenButtons::Actions buttons{
      .Previous = MakeFlipHandler("previous", [this] { _view->FlipToLeft(byButton); }),
      .Next = MakeFlipHandler("next", [this] { _view->FlipToRight(byButton); }),
      .MainButton = mainButton};
  _view->Subscribe({.Back = [this] { OnBackButton(); },
                    .Info = [this] { OnInfoClicked(); },
                    .Buttons = buttons,
                    .SwipeToPrevious = MakeFlipHandler("previous", [this] { _view->FlipToLeft(bySwipe); }),
                    .SwipeToNext = MakeFlipHandler("next", [this] { _view->FlipToRight(bySwipe); })});
}

void EventsBookStoryScreenController::OnInfoClicked() {
  ReportClick(ScreenActionType::tutorial);
  Event().Ui().OpenTutorial();
}

void EventsBookStoryScreenController::OnPlayClicked() {
  ReportClick(ScreenActionType::play);
  Event().RequestLevel(_view->PlayButton());
}

void EventsBookStoryScreenController::ReportClick(const char* action) const {
  events::analytics::ScreenAction(Event().Meta(), events::EventScreenType::ge_screen, action);
  Event().Controller().Sounds().PlayClickSound();
}

ui::Action EventsBookStoryScreenController::MakeFlipHandler(const char* action, ui::Action flip) const {
  return [this, action, flip = std::move(flip)] {
    ReportClick(action);
    Event().Controller().Sounds().PlayFlipAnimationSound();
    flip();
  };
}

// If the player leaves before seeing the reward, the menu shows it later.
void EventsBookStoryScreenController::OnBackButton() {
  _shownSubscriptions.Clear();
  _view->StopAllAnimations();
  Event().Controller().Sounds().StopFlipAnimationSound();
  ReportClick(ScreenActionType::back);
  Event().Framework().Ui().OpenStartScreen();
}

}  // namespace book
