/*
 * Shows the pages held in `_pages`, and turns them with two page components, the curl and the
 * buttons. A page change first updates `_pages` and the contents, then passes its animation to
 * PlayWithoutInput(), which disconnects all input and reconnects it when the animation ends. The
 * handlers come from `_actions`, which Subscribe() stores even while an animation is running.
 * After a chapter is won, `_showsFinishedChapter` tells the turning functions that `_pages` is
 * already one page ahead of what the player sees.
 */
#include "features/book/screens/book_view.h"

#include "base/text_list.h"

namespace book {

void EventsBookStoryScreenView::Describe(engine::Fields& fields) {
  fields("configurator", _configurator);
  fields("back", _backButton);
  fields("info", _infoButton);
  fields("buttons", _buttons);
  fields("curl", _curl);
  fields.Optional("staticPage", _staticPageContent);
  fields.Optional("animatedPage", _animatedPageContent);
  fields("swipes", _swipeDetector);
}

// Describe() declares both page components as optional, so they can be null here and must be
// checked before they are asked for their own errors.
std::string EventsBookStoryScreenView::FindErrors() const {
  if (!_staticPageContent) return "static_page_content_null";
  if (!_animatedPageContent) return "animated_page_content_null";
  base::TextList errors;
  errors.AddWithPrefix("static_page_content_", _staticPageContent->FindErrors());
  errors.AddWithPrefix("animated_page_content_", _animatedPageContent->FindErrors());
  return errors.Text();
}

void EventsBookStoryScreenView::Configure(bool isPageFlipBySwipeEnabled,
                                          const ui::LocalizationController& localization) {
  _buttons->Initialize();
  _swipeDetector->Configure(isPageFlipBySwipeEnabled, localization);
  _configurator->Initialize(*_buttons);
}

// --- input

void EventsBookStoryScreenView::Subscribe(Actions actions) {
  _actions = std::move(actions);
  // While an animation is running, the actions are only stored. The callback in PlayWithoutInput()
  // connects them when it ends.
  if (!_currentSequence.IsActive()) SubscribeButtons();
}

void EventsBookStoryScreenView::Unsubscribe() {
  // Without this reset, an animation that ends later would connect the buttons again through
  // SubscribeButtons().
  _actions.reset();
  _input.Clear();
}

void EventsBookStoryScreenView::SubscribeButtons() {
  // Drops the earlier listeners first, so that repeated calls don't make one click run an action
  // twice.
  _input.Clear();
  if (!_actions) return;
  _input.Listen(_backButton->Clicked, _actions->Back);
  _input.Listen(_infoButton->Clicked, _actions->Info);
  _buttons->Subscribe(_input, _actions->Buttons);
  // After a chapter has been finished, the player can only turn forward to the next one.
  _input.Listen(_swipeDetector->SwipedToPrevious, [this, flip = _actions->SwipeToPrevious] {
    // Checked at the time of the swipe, not when subscribing, because SetActualData() can replace
    // `_pages` without a new subscription.
    const bool canTurnBack = !_showsFinishedChapter && !_pages.HasReachedLowBorder();
    if (canTurnBack) flip();
  });
  _input.Listen(_swipeDetector->SwipedToNext, [this, flip = _actions->SwipeToNext] {
    // When a finished chapter is shown, `_pages` already stands on the next page. That page may be
    // the last one within reach, so the border check alone could refuse the turn.
    const bool canTurnForward = _showsFinishedChapter || !_pages.HasReachedUpBorder();
    if (canTurnForward) flip();
  });
}

void EventsBookStoryScreenView::PlayWithoutInput(engine::Sequence animation) {
  _input.Clear();
  // Appended last, so input returns only after every step that the caller has added. Clearing the
  // member marks the view as idle, and a later Subscribe() then connects at once.
  _currentSequence = animation.AppendCallback([this] {
    _currentSequence = {};
    SubscribeButtons();
  });
}

void EventsBookStoryScreenView::StopAllAnimations() {
  _buttons->StopAllAnimations();
  _curl->StopAllAnimations();
  // Completes a copy, because the callback from PlayWithoutInput() overwrites `_currentSequence`
  // while the sequence is completing.
  engine::Sequence(_currentSequence).Complete();
}

// --- content

void EventsBookStoryScreenView::ShowPage(EventsBookStoryPageContent& content, int pageIndex,
                                         float scrollPosition) const {
  content.SetData(_pages.Page(pageIndex), pageIndex, _pages.PagesCount(), scrollPosition);
}

void EventsBookStoryScreenView::SetActualData(EventsBookStoryPagesData pages) {
  _pages = std::move(pages);
  _showsFinishedChapter = false;
  ShowPage(*_staticPageContent, _pages.CurrentPageIndex);
  _buttons->CreateUpdatePageFlipButtonsState(_pages);
  _buttons->UpdatePlayButtonState(_pages, false);
}

void EventsBookStoryScreenView::PlayProgressAnimation(EventsBookStoryPagesData previous,
                                                      EventsBookStoryPagesData current,
                                                      ui::Action onFinished) {
  _pages = std::move(current);
  const PagesChange change{previous, _pages};
  // With 5 chapters, winning the last level of chapter 2 gives true, and the player must turn the
  // page. Winning the last level of chapter 5 gives false, because no page follows.
  _showsFinishedChapter = change.WasPageFinished() && !_pages.HasFinishedAllPages();
  _buttons->DisableButtons();
  _buttons->UpdatePlayButtonState(_pages, _showsFinishedChapter);
  constexpr float scrolledToTop = 1;
  // Starts from the state before the win, although `_pages` already holds the new one. Otherwise
  // the result would be visible before the animation gets there.
  _staticPageContent->SetData(previous.CurrentPage(), previous.CurrentPageIndex, previous.PagesCount(),
                              scrolledToTop);
  engine::Sequence animation = CreateProgressAnimation(change);
  animation.OnComplete(std::move(onFinished));
  PlayWithoutInput(animation);
}

engine::Sequence EventsBookStoryScreenView::CreateProgressAnimation(const PagesChange& change) {
  engine::Sequence animation = _staticPageContent->CreateProgressAnimation(change);
  if (_showsFinishedChapter)
    _buttons->AddNextButtonAppearanceAnimationTo(animation);
  else
    _buttons->AddButtonsAnimationTo(animation, change.Previous);
  // Comes after all the steps above, so the main button can't be pressed halfway through the
  // animation.
  return animation.AppendCallback([this] { _buttons->SetMainButtonInteractable(true); });
}

// --- turning pages

void EventsBookStoryScreenView::FlipToRight(bool shouldEmulateClick) {
  const int currentPage = _pages.CurrentPageIndex;
  // If chapter index 2 was just finished, `CurrentPageIndex` is already 3 while page 2 is still
  // visible. The turn therefore goes from 2 to 3; adding one as below would skip a page.
  if (_showsFinishedChapter) return TurnForward(currentPage - 1, currentPage);
  _buttons->PlayPressNextAnimation(shouldEmulateClick);
  TurnForward(currentPage, currentPage + 1);
}

// Doesn't check the low border, so the caller must make sure that a previous page exists. The
// swipe handler does this before it runs its action.
void EventsBookStoryScreenView::FlipToLeft(bool shouldEmulateClick) {
  _buttons->PlayPressPrevAnimation(shouldEmulateClick);
  TurnBack(_pages.CurrentPageIndex - 1);
}

void EventsBookStoryScreenView::FlipToCurrentPage() {
  // Goes there in one turn, however far it is: from page 4 to page 1, the pages between them are
  // never shown.
  const int pageIndex = _pages.CurrentPageIndex, pageInProgress = _pages.GetPageInProgressIndex();
  if (pageIndex > pageInProgress)
    TurnBack(pageInProgress);
  else
    TurnForward(pageIndex, pageInProgress);
}

// The turning page shows the old content. The static page below it shows the new content from the start, so
// turning the page reveals it.
void EventsBookStoryScreenView::TurnForward(int fromPage, int toPage) {
  _curl->EnableAnimatedContentParent();
  // Must come before the static page is changed, because that resets its scroll position. The
  // turning copy needs the position that the player was looking at.
  ShowPage(*_animatedPageContent, fromPage, _staticPageContent->GetScrollPosition());
  _pages.CurrentPageIndex = toPage;
  ShowPage(*_staticPageContent, toPage);
  PlayFlip(_curl->CreateFlip(FlipMode::RightToLeft));
}

// The turning page shows the new content. At the end of the turn, the static page shows it too.
void EventsBookStoryScreenView::TurnBack(int toPage) {
  _curl->EnableAnimatedContentParent();
  // PlayFlip() derives the state of the buttons from `_pages`, so the new index must be set before
  // it is called.
  _pages.CurrentPageIndex = toPage;
  ShowPage(*_animatedPageContent, toPage);
  PlayFlip(_curl->CreateFlip(FlipMode::LeftToRight).AppendCallback([this, toPage] {
    ShowPage(*_staticPageContent, toPage);
  }));
}

void EventsBookStoryScreenView::PlayFlip(engine::Sequence flip) {
  // Any turn leaves the finished chapter behind. FlipToRight() has already read the flag by now.
  _showsFinishedChapter = false;
  flip.AppendCallback([this] { _buttons->UpdatePlayButtonState(_pages, false); });
  // The buttons' sequence is created now, from the target page, but plays after the turn and the
  // update of the play button. Input returns after all three.
  PlayWithoutInput(flip.Append(_buttons->CreateUpdatePageFlipButtonsState(_pages)));
}

}  // namespace book
