// The open book with its buttons. While it shows a win or turns a page, they and the swipes do nothing.
//
// It has two pages for chapters: one that lies still, and one that is turned over it.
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

  // configurator, back, info, buttons, curl, staticPage, animatedPage, swipes
  void Describe(engine::Fields& fields) override;
  std::string Errors() const;  // of its layout

  void Configure(bool isPageFlipBySwipeEnabled, const ui::LocalizationController& localization);
  void Subscribe(Actions actions);
  void Unsubscribe();
  base::Ref<engine::Node> PlayButton() const { return _buttons->MainButtonNode(); }

  void SetActualData(EventsBookStoryPagesData data);
  void PlayProgressAnimation(EventsBookStoryPagesData previous, EventsBookStoryPagesData current,
                             ui::Action onFinished);
  // After a swipe the page's button looks as if it had been pressed.
  void FlipToRight(bool shouldEmulateClick);
  void FlipToLeft(bool shouldEmulateClick);
  void FlipToCurrentPage();
  void StopAllAnimations();  // at their ends

 private:
  void SubscribeButtons();
  void ShowPage(EventsBookStoryPageContent& content, int index, float scrollPosition = 1) const;
  void TurnForward(int from, int to);
  void TurnBack(int to);
  void Play(engine::Sequence flip);
  void Hold(engine::Sequence animation);

  base::Ref<EventsBookStoryBookContentConfigurator> _configurator;
  base::Ref<ui::VardButton> _backButton;
  base::Ref<ui::VardButton> _infoButton;
  base::Ref<EventsBookStoryScreenButtons> _buttons;
  base::Ref<EventsBookStoryBookAnimation> _curl;
  base::Ref<EventsBookStoryPageContent> _staticPageContent;
  base::Ref<EventsBookStoryPageContent> _animatedPageContent;
  base::Ref<EventsBookStoryScreenSwipeDetector> _swipeDetector;

  std::optional<Actions> _actions;
  EventsBookStoryPagesData _currentData;
  bool _showsEndOfChapter = false;  // while the data is at the next one already
  engine::Sequence _currentSequence;
  base::Scope _input;
};

}  // namespace book
