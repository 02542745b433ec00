// The buttons on the story book's screen: a main button below the book, and one on each side that turns the
// page.
#pragma once

#include "engine/scene/layout.h"
#include "features/book/rules/pages.h"
#include "ui/controls/vard_button.h"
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

// A button that turns the page. On phones it is a tab at the edge of the screen, on tablets a disc beside the
// book.
class EventsBookStoryScreenPageButton final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: button, group
  ui::VardButton& Button() const { return *_button; }
  void Initialize(bool isPreviousButton);
  // All rectangles are in the coordinates of the parent node.
  void ConfigureLayout(const base::Rect& canvas, const base::Rect& leftPage, const base::Rect& rightPage);

  engine::Sequence CreateAppearanceAnimation();
  engine::Sequence CreateHideAnimation();
  void PlayPressAnimation(bool shouldEmulateClick);
  void StopAnimation() { _currentAnimation.Complete(); }

 private:
  // Animates the button's distance from its normal position. Positive values move it outwards.
  engine::Tween AnimateOffset(float fromOffset, float toOffset, float seconds);
  enum class MoveKind { Appear, Hide };
  engine::Sequence CreateMoveAnimation(MoveKind kind);

  base::Ref<ui::VardButton> _button;
  base::Ref<engine::OpacityGroup> _group;
  bool _isPreviousButton = false;
  base::Vec2 _positionWithoutAnimation;
  engine::Sequence _currentAnimation;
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

  void Subscribe(base::Scope& input, const Actions& actions);  // the actions apply until `input` is cleared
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
