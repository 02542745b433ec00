// The open story book with its buttons. Ignores buttons and swipes while an animation is running.
//
// Two components show the pages: one for the page that lies in the book, and one for the page that is being
// turned above it.
#pragma once

#include "features/book/screens/book_buttons.h"
#include "features/book/screens/book_configurator.h"
#include "features/book/screens/book_flip.h"
#include "features/book/screens/page_content.h"
#include "features/book/screens/swipes.h"

namespace book {

class EventsBookStoryScreenView final : public engine::Component {
 public:
  struct Actions {
    ui::Action Back, Info;
    EventsBookStoryScreenButtons::Actions Buttons;
    ui::Action SwipeToPrevious, SwipeToNext;
  };

  // Fields: configurator, back, info, buttons, curl, staticPage, animatedPage, swipes.
  void Describe(engine::Fields& fields) override;
  std::string FindErrors() const;  // returns the errors in its layout

  void Configure(bool isPageFlipBySwipeEnabled, const ui::LocalizationController& localization);
  void Subscribe(Actions actions);
  void Unsubscribe();
  base::Ref<engine::Node> PlayButton() const { return _buttons->MainButtonNode(); }

  void SetActualData(EventsBookStoryPagesData pages);
  void PlayProgressAnimation(EventsBookStoryPagesData previous, EventsBookStoryPagesData current,
                             ui::Action onFinished);
  // `shouldEmulateClick` makes the button for this direction look pressed, for example after a swipe.
  void FlipToRight(bool shouldEmulateClick);
  void FlipToLeft(bool shouldEmulateClick);
  void FlipToCurrentPage();
  void StopAllAnimations();  // skips to the end of all animations

 private:
  void SubscribeButtons();
  engine::Sequence CreateProgressAnimation(const PagesChange& change);
  void ShowPage(EventsBookStoryPageContent& content, int pageIndex, float scrollPosition = 1) const;
  void TurnForward(int fromPage, int toPage);
  void TurnBack(int toPage);
  void PlayFlip(engine::Sequence flip);
  void PlayWithoutInput(engine::Sequence animation);

  base::Ref<EventsBookStoryBookContentConfigurator> _configurator;
  base::Ref<ui::VardButton> _backButton;
  base::Ref<ui::VardButton> _infoButton;
  base::Ref<EventsBookStoryScreenButtons> _buttons;
  base::Ref<EventsBookStoryBookAnimation> _curl;
  base::Ref<EventsBookStoryPageContent> _staticPageContent;
  base::Ref<EventsBookStoryPageContent> _animatedPageContent;
  base::Ref<EventsBookStoryScreenSwipeDetector> _swipeDetector;

  std::optional<Actions> _actions;
  EventsBookStoryPagesData _pages;
  // True while the page still shows the end of a chapter although `_pages` already describes the next
  // one.
  bool _showsFinishedChapter = false;
  engine::Sequence _currentSequence;
  base::Scope _input;
};

}  // namespace book
