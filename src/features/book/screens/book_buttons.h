// The buttons on the story book's screen: a main button below the book, and one on each side that turns the
// page.
#pragma once

#include "engine/scene/layout.h"
#include "features/book/rules/pages.h"
#include "features/book/screens/page_button.h"
#include "ui/windows/window.h"

namespace events {
class CommonEventsLocalizedText;
}

namespace book {

class EventsBookStoryScreenMainButton final : public engine::Component {
 public:
  enum class State { Play = 0, ToTheCurrentPage = 1, NextPage = 2, Finished = 3 };

  void Describe(engine::Fields& fields) override;  // Fields: button, text
  ui::VardButton& Button() const { return *_button; }
  State CurrentState() const { return _currentState; }
  void SetState(State state);  // Finished hides the button permanently

 private:
  base::Ref<ui::VardButton> _button;
  base::Ref<events::CommonEventsLocalizedText> _text;
  State _currentState = State::Play;
};

class EventsBookStoryScreenButtons final : public engine::Component {
 public:
  struct MainButtonActions {
    ui::Action Play, CurrentPage, NextPage;
  };
  struct Actions {
    ui::Action Previous, Next;  // the buttons on both sides of the book
    MainButtonActions MainButton;
  };

  // Fields: main, previous, next, themedMain (a layout that replaces the main button).
  void Describe(engine::Fields& fields) override;
  void Initialize();
  void ConfigureLayout(const base::Rect& canvas, const base::Rect& leftPage, const base::Rect& rightPage);
  engine::Node& MainButtonNode() const { return _mainButton->node(); }

  // The actions apply until `subscriptions` is cleared.
  void Subscribe(base::Scope& subscriptions, const Actions& actions);
  void SetMainButtonInteractable(bool isInteractable);
  void DisableButtons();
  void UpdatePlayButtonState(const EventsBookStoryPagesData& pages, bool wasPageFinished);

  // Appends the animation from CreateUpdatePageFlipButtonsState() to the sequence.
  void AddButtonsAnimationTo(engine::Sequence& sequence, const EventsBookStoryPagesData& pages);
  void AddNextButtonAppearanceAnimationTo(engine::Sequence& sequence);
  // Shows the buttons that lead to another page, and hides the others.
  engine::Sequence CreateUpdatePageFlipButtonsState(const EventsBookStoryPagesData& pages);
  void PlayPressPrevAnimation(bool shouldEmulateClick) { _previous->PlayPressAnimation(shouldEmulateClick); }
  void PlayPressNextAnimation(bool shouldEmulateClick) { _next->PlayPressAnimation(shouldEmulateClick); }
  void StopAllAnimations();

 private:
  base::Ref<EventsBookStoryScreenMainButton> _mainButton;
  base::Ref<EventsBookStoryScreenPageButton> _previous;
  base::Ref<EventsBookStoryScreenPageButton> _next;
  engine::Template _themedMainButton;
};

}  // namespace book
