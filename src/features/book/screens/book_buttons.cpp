#include "features/book/screens/book_buttons.h"

#include "engine/motion/animate.h"
#include "features/events/screens/event_text.h"

namespace book {

void EventsBookStoryScreenMainButton::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("text", _text);
}

void EventsBookStoryScreenMainButton::SetState(State state) {
  _currentState = state;
  if (state == State::Finished) return node().SetActive(false);
  constexpr std::array TextKeys{"um_book_play", "um_book_story_return", "um_book_story_next"};
  _text->SetNewKey(TextKeys.at(static_cast<std::size_t>(state)));
}

void EventsBookStoryScreenButtons::Describe(engine::Fields& fields) {
  fields("main", _mainButton);
  fields("previous", _previous);
  fields("next", _next);
  fields("themedMain", _themedMainButton);
}

void EventsBookStoryScreenButtons::Initialize() {
  constexpr bool isPreviousButton = true;
  _previous->Initialize(isPreviousButton);
  _next->Initialize(!isPreviousButton);
  if (!_themedMainButton.IsSet()) return;
  engine::Node& defaultButton = MainButtonNode();
  _mainButton = _themedMainButton.Make<EventsBookStoryScreenMainButton>(*defaultButton.Parent());
  defaultButton.Destroy();
}

void EventsBookStoryScreenButtons::ConfigureLayout(const base::Rect& canvas, const base::Rect& leftPage,
                                                   const base::Rect& rightPage) {
  _previous->ConfigureLayout(canvas, leftPage, rightPage);
  _next->ConfigureLayout(canvas, leftPage, rightPage);
}

void EventsBookStoryScreenButtons::Subscribe(base::Scope& subscriptions, const Actions& actions) {
  subscriptions.Listen(_previous->Button().Clicked, actions.Previous);
  subscriptions.Listen(_next->Button().Clicked, actions.Next);
  subscriptions.Listen(_mainButton->Button().Clicked, [this, mainButtonActions = actions.MainButton] {
    using enum EventsBookStoryScreenMainButton::State;
    switch (_mainButton->CurrentState()) {
      case Play:
        return ui::Run(mainButtonActions.Play);
      case ToTheCurrentPage:
        return ui::Run(mainButtonActions.CurrentPage);
      case NextPage:
        return ui::Run(mainButtonActions.NextPage);
      case Finished:
        return;
    }
  });
}

void EventsBookStoryScreenButtons::SetMainButtonInteractable(bool isInteractable) {
  _mainButton->Button().SetInteractable(isInteractable);
}

void EventsBookStoryScreenButtons::DisableButtons() {
  _previous->node().SetActive(false);
  _next->node().SetActive(false);
  SetMainButtonInteractable(false);
}

void EventsBookStoryScreenButtons::UpdatePlayButtonState(const EventsBookStoryPagesData& pages,
                                                         bool wasPageFinished) {
  using enum EventsBookStoryScreenMainButton::State;
  if (pages.HasFinishedAllPages()) return _mainButton->SetState(Finished);
  if (wasPageFinished) return _mainButton->SetState(NextPage);
  _mainButton->SetState(pages.IsCurrentPageFinishedOrLocked() ? ToTheCurrentPage : Play);
}

void EventsBookStoryScreenButtons::AddButtonsAnimationTo(engine::Sequence& sequence,
                                                         const EventsBookStoryPagesData& pages) {
  sequence.Append(CreateUpdatePageFlipButtonsState(pages));
}

void EventsBookStoryScreenButtons::AddNextButtonAppearanceAnimationTo(engine::Sequence& sequence) {
  sequence.Join(_next->CreateAppearanceAnimation());
}

engine::Sequence EventsBookStoryScreenButtons::CreateUpdatePageFlipButtonsState(
    const EventsBookStoryPagesData& pages) {
  engine::Sequence animation = engine::MakeSequence(*this);
  const auto updateButton = [&](EventsBookStoryScreenPageButton& button, bool isVisible) {
    if (button.node().IsSelfActive() == isVisible) return;
    constexpr float atStart = 0;
    animation.Insert(atStart, isVisible ? button.CreateAppearanceAnimation() : button.CreateHideAnimation());
  };
  const bool hasNextPage = !pages.HasReachedUpBorder(), hasPreviousPage = !pages.HasReachedLowBorder();
  updateButton(*_next, hasNextPage);
  updateButton(*_previous, hasPreviousPage);
  return animation;
}

void EventsBookStoryScreenButtons::StopAllAnimations() {
  _previous->StopAnimation();
  _next->StopAnimation();
}

}  // namespace book
