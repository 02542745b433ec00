#include "features/book/screens/book_buttons.h"

#include "core/device/screen_utils.h"
#include "engine/draw/graphic.h"
#include "engine/motion/animate.h"
#include "features/events/screens/event_text.h"

namespace book {

using core::ScreenUtils;

namespace {
constexpr base::Curve PositionCurveMobile{0.64f, 0.04f, 0.35f, 1.2f};
constexpr base::Curve PositionCurveTablet{1, 1, 0.27f, 1.43f};
constexpr base::Curve FadeCurve{0.25f, 0.1f, 0.25f, 1};
constexpr float HiddenOffsetOnPhones = 147, HiddenOffsetOnTablets = 20, AppearanceSeconds = 0.3f;
constexpr float PressOffset = 20, PressSeconds = 0.2f, PressColourSeconds = 0.1f;
constexpr float TabletButtonSize = 50;

constexpr std::array MainButtonKeys{"um_book_play", "um_book_story_return", "um_book_story_next"};
}  // namespace

// --- EventsBookStoryScreenMainButton

void EventsBookStoryScreenMainButton::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("text", _text);
}

void EventsBookStoryScreenMainButton::SetState(State state) {
  _currentState = state;
  if (state == State::Finished) return node().SetActive(false);
  _text->SetNewKey(MainButtonKeys.at(static_cast<std::size_t>(state)));
}

// --- EventsBookStoryScreenPageButton

void EventsBookStoryScreenPageButton::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("group", _group);
}

void EventsBookStoryScreenPageButton::Initialize(bool isPreviousButton) {
  _isPreviousButton = isPreviousButton;
  _positionWithoutAnimation = node().Position();
}

void EventsBookStoryScreenPageButton::ConfigureLayout(const base::Rect& canvas, const base::Rect& leftPage,
                                                      const base::Rect& rightPage) {
  node().SetPosition(_positionWithoutAnimation);
  base::Vec2 position{node().LocalPosition().x, leftPage.Center().y};
  if (ScreenUtils::IsTablet()) {
    // In portrait mode, the right page is centred, and the buttons are beside this page.
    const float leftEdgeOfRightPage = leftPage.Max().x;
    const float leftEdge = ScreenUtils::IsLandscape() ? leftPage.x : leftEdgeOfRightPage;
    const float bookEdge = _isPreviousButton ? leftEdge : rightPage.Max().x;
    const float canvasEdge = _isPreviousButton ? canvas.x : canvas.Max().x;
    position.x = (canvasEdge + bookEdge) / 2;
    node().SetSize({TabletButtonSize, TabletButtonSize});
  }
  node().SetLocalPosition(position);
  _positionWithoutAnimation = node().Position();
}

engine::Tween EventsBookStoryScreenPageButton::AnimateOffset(float fromOffset, float toOffset,
                                                             float seconds) {
  const auto setOffset = [this](float offset) {
    node().SetX(_positionWithoutAnimation.x + (_isPreviousButton ? -offset : offset));
  };
  return engine::Animate(*this, fromOffset, toOffset, seconds, setOffset)
      .SetEase(ScreenUtils::IsTablet() ? PositionCurveTablet : PositionCurveMobile);
}

engine::Sequence EventsBookStoryScreenPageButton::CreateMoveAnimation(MoveKind kind) {
  const bool isAppearing = kind == MoveKind::Appear;
  const float hiddenOffset = ScreenUtils::IsTablet() ? HiddenOffsetOnTablets : HiddenOffsetOnPhones;
  engine::Sequence animation = engine::MakeSequence(*this);
  const float startOffset = isAppearing ? hiddenOffset : 0;
  animation.Append(AnimateOffset(startOffset, hiddenOffset - startOffset, AppearanceSeconds));
  if (!ScreenUtils::IsTablet()) return animation;
  const auto setAlpha = [this](float alpha) { _group->SetAlpha(alpha); };
  const float startAlpha = isAppearing ? 0 : 1;
  return animation.Join(
      engine::Animate(*this, startAlpha, 1 - startAlpha, AppearanceSeconds, setAlpha).SetEase(FadeCurve));
}

engine::Sequence EventsBookStoryScreenPageButton::CreateAppearanceAnimation() {
  return engine::MakeSequence(*this)
      .AppendCallback([this] { node().SetActive(true); })
      .Append(CreateMoveAnimation(MoveKind::Appear));
}

engine::Sequence EventsBookStoryScreenPageButton::CreateHideAnimation() {
  return CreateMoveAnimation(MoveKind::Hide).AppendCallback([this] { node().SetActive(false); });
}

void EventsBookStoryScreenPageButton::PlayPressAnimation(bool shouldEmulateClick) {
  StopAnimation();
  _currentAnimation = engine::MakeSequence(*this);
  if (!ScreenUtils::IsTablet())
    _currentAnimation.Append(AnimateOffset(0, -PressOffset, PressSeconds))
        .Append(AnimateOffset(-PressOffset, 0, PressSeconds));
  if (!shouldEmulateClick) return;
  const engine::StateColours& colours = _button->Colours();
  const auto setColour = [this](base::Colour colour) { _button->TargetGraphic()->SetStateColour(colour); };
  _currentAnimation
      .Insert(0, engine::Animate(*this, colours.normal, colours.pressed, PressColourSeconds, setColour))
      .Insert(PressSeconds,
              engine::Animate(*this, colours.pressed, colours.normal, PressColourSeconds, setColour));
}

// --- EventsBookStoryScreenButtons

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
