// The three buttons of the book: one below it, whose meaning follows the page, and one on each side to turn
// pages.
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

  void Describe(engine::Fields& fields) override;  // button, text
  ui::VardButton& Button() const { return *_button; }
  State CurrentState() const { return _currentState; }
  void SetState(State state);  // Finished hides it for good

 private:
  base::Ref<ui::VardButton> _button;
  base::Ref<events::CommonEventsLocalizedText> _text;
  State _currentState = State::Play;
};

// A tab at the screen's edge on phones, a disc beside the book on tablets.
class EventsBookStoryScreenPageButton final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // button, group
  ui::VardButton& Button() const { return *_button; }
  void Initialize(bool isPreviousButton);
  // All in the units of its parent.
  void ConfigureLayout(const base::Rect& canvas, const base::Rect& leftPage, const base::Rect& rightPage);

  engine::Sequence CreateAppearanceAnimation();
  engine::Sequence CreateHideAnimation();
  void PlayPressAnimation(bool shouldEmulateClick);
  void StopAnimation() { _currentAnimation.Complete(); }

 private:
  engine::Tween Slide(float from, float to, float seconds);  // outwards from its place of rest
  engine::Sequence CreateMove(bool isComing);

  base::Ref<ui::VardButton> _button;
  base::Ref<engine::OpacityGroup> _group;
  bool _isPreviousButton = false;
  base::Vec2 _restPosition;
  engine::Sequence _currentAnimation;
};

class EventsBookStoryScreenButtons final : public engine::Component {
 public:
  struct Actions {
    ui::Action Previous, Next, Play, CurrentPage, NextPage;
  };

  // main, previous, next, themedMain (a layout to take the place of the main one)
  void Describe(engine::Fields& fields) override;
  void Initialize();
  void ConfigureLayout(const base::Rect& canvas, const base::Rect& leftPage, const base::Rect& rightPage);
  engine::Node& MainButtonNode() const { return _mainButton->node(); }

  void Subscribe(base::Scope& input, const Actions& actions);  // until it is cleared
  void SetMainButtonInteractable(bool isInteractable);
  void DisableButtons();
  void UpdatePlayButtonState(const EventsBookStoryPagesData& data, bool wasPageFinished);

  // The page buttons that have somewhere to go come in.
  void AddButtonsAnimationTo(engine::Sequence& sequence, const EventsBookStoryPagesData& data);
  void AddNextButtonAppearanceAnimationTo(engine::Sequence& sequence);
  // And those that have not, go.
  engine::Sequence CreateUpdatePageFlipButtonsState(const EventsBookStoryPagesData& data);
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
