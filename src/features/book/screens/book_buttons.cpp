#include "features/book/screens/book_buttons.h"

#include "core/device/screen_utils.h"
#include "engine/draw/graphic.h"
#include "engine/motion/animate.h"
#include "features/events/screens/event_widgets.h"

namespace book {

using core::ScreenUtils;

namespace {
constexpr base::Curve PositionCurveMobile{0.64f, 0.04f, 0.35f, 1.2f};
constexpr base::Curve PositionCurveTablet{1, 1, 0.27f, 1.43f};
constexpr base::Curve FadeCurve{0.25f, 0.1f, 0.25f, 1};
constexpr float HiddenOffsetOnPhones = 147, HiddenOffsetOnTablets = 20, AppearanceSeconds = 0.3f;
constexpr float PressedInwards = 20, PressSeconds = 0.2f, PressColourSeconds = 0.1f;
constexpr float DiscSize = 50;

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
  _restPosition = node().Position();
}

void EventsBookStoryScreenPageButton::ConfigureLayout(const base::Rect& canvas, const base::Rect& leftPage,
                                                      const base::Rect& rightPage) {
  node().SetPosition(_restPosition);
  base::Vec2 place{node().LocalPosition().x, leftPage.Center().y};
  if (ScreenUtils::IsTablet()) {
    const float leftEdge = ScreenUtils::IsLandscape() ? leftPage.x : leftPage.Max().x;
    place.x = (_isPreviousButton ? canvas.x + leftEdge : canvas.Max().x + rightPage.Max().x) / 2;
    node().SetSize({DiscSize, DiscSize});
  }
  node().SetLocalPosition(place);
  _restPosition = node().Position();
}

engine::Tween EventsBookStoryScreenPageButton::Slide(float from, float to, float seconds) {
  const auto set = [this](float away) { node().SetX(_restPosition.x + (_isPreviousButton ? -away : away)); };
  return engine::Animate(*this, from, to, seconds, set)
      .SetEase(ScreenUtils::IsTablet() ? PositionCurveTablet : PositionCurveMobile);
}

engine::Sequence EventsBookStoryScreenPageButton::CreateMove(bool isAppearing) {
  const float away = ScreenUtils::IsTablet() ? HiddenOffsetOnTablets : HiddenOffsetOnPhones;
  engine::Sequence move = engine::MakeSequence(*this);
  move.Append(isAppearing ? Slide(away, 0, AppearanceSeconds) : Slide(0, away, AppearanceSeconds));
  if (!ScreenUtils::IsTablet()) return move;
  const auto fade = [this](float alpha) { _group->SetAlpha(alpha); };
  return move.Join(engine::Animate(*this, isAppearing ? 0 : 1, isAppearing ? 1 : 0, AppearanceSeconds, fade)
                       .SetEase(FadeCurve));
}

engine::Sequence EventsBookStoryScreenPageButton::CreateAppearanceAnimation() {
  return engine::MakeSequence(*this)
      .AppendCallback([this] { node().SetActive(true); })
      .Append(CreateMove(true));
}

engine::Sequence EventsBookStoryScreenPageButton::CreateHideAnimation() {
  return CreateMove(false).AppendCallback([this] { node().SetActive(false); });
}

void EventsBookStoryScreenPageButton::PlayPressAnimation(bool shouldEmulateClick) {
  StopAnimation();
  _currentAnimation = engine::MakeSequence(*this);
  if (!ScreenUtils::IsTablet())
    _currentAnimation.Append(Slide(0, -PressedInwards, PressSeconds))
        .Append(Slide(-PressedInwards, 0, PressSeconds));
  if (!shouldEmulateClick) return;
  const engine::StateColours& colours = _button->Colours();
  const auto paint = [this](base::Colour colour) { _button->TargetGraphic()->SetStateColour(colour); };
  _currentAnimation
      .Insert(0, engine::Animate(*this, colours.normal, colours.pressed, PressColourSeconds, paint))
      .Insert(PressSeconds,
              engine::Animate(*this, colours.pressed, colours.normal, PressColourSeconds, paint));
}

// --- EventsBookStoryScreenButtons

void EventsBookStoryScreenButtons::Describe(engine::Fields& fields) {
  fields("main", _mainButton);
  fields("previous", _previous);
  fields("next", _next);
  fields("themedMain", _themedMainButton);
}

void EventsBookStoryScreenButtons::Initialize() {
  _previous->Initialize(true);
  _next->Initialize(false);
  if (!_themedMainButton.IsSet()) return;
  engine::Node& plain = MainButtonNode();
  _mainButton = _themedMainButton.Make<EventsBookStoryScreenMainButton>(*plain.Parent());
  plain.Destroy();
}

void EventsBookStoryScreenButtons::ConfigureLayout(const base::Rect& canvas, const base::Rect& leftPage,
                                                   const base::Rect& rightPage) {
  _previous->ConfigureLayout(canvas, leftPage, rightPage);
  _next->ConfigureLayout(canvas, leftPage, rightPage);
}

void EventsBookStoryScreenButtons::Subscribe(base::Scope& input, const Actions& actions) {
  input.Listen(_previous->Button().Clicked, actions.Previous);
  input.Listen(_next->Button().Clicked, actions.Next);
  const std::array<ui::Action, 4> byState{actions.Play, actions.CurrentPage, actions.NextPage};
  input.Listen(_mainButton->Button().Clicked, [this, byState] {
    ui::Run(byState.at(static_cast<std::size_t>(_mainButton->CurrentState())));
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

void EventsBookStoryScreenButtons::UpdatePlayButtonState(const EventsBookStoryPagesData& data,
                                                         bool wasPageFinished) {
  using enum EventsBookStoryScreenMainButton::State;
  if (data.HasFinishedAllPages()) return _mainButton->SetState(Finished);
  if (wasPageFinished) return _mainButton->SetState(NextPage);
  _mainButton->SetState(data.IsCurrentPageFinishedOrLocked() ? ToTheCurrentPage : Play);
}

void EventsBookStoryScreenButtons::AddButtonsAnimationTo(engine::Sequence& sequence,
                                                         const EventsBookStoryPagesData& data) {
  sequence.Append(CreateUpdatePageFlipButtonsState(data));
}

void EventsBookStoryScreenButtons::AddNextButtonAppearanceAnimationTo(engine::Sequence& sequence) {
  sequence.Join(_next->CreateAppearanceAnimation());
}

engine::Sequence EventsBookStoryScreenButtons::CreateUpdatePageFlipButtonsState(
    const EventsBookStoryPagesData& data) {
  engine::Sequence changes = engine::MakeSequence(*this);
  const auto update = [&](EventsBookStoryScreenPageButton& button, bool isVisible) {
    if (button.node().IsSelfActive() != isVisible)
      changes.Insert(0, isVisible ? button.CreateAppearanceAnimation() : button.CreateHideAnimation());
  };
  update(*_next, !data.HasReachedUpBorder());
  update(*_previous, !data.HasReachedLowBorder());
  return changes;
}

void EventsBookStoryScreenButtons::StopAllAnimations() {
  _previous->StopAnimation();
  _next->StopAnimation();
}

}  // namespace book
