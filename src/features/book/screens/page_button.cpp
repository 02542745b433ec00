#include "features/book/screens/page_button.h"

#include "core/device/screen_utils.h"
#include "engine/draw/graphic.h"
#include "engine/motion/animate.h"

namespace book {

using core::ScreenUtils;

namespace {
constexpr base::Curve PositionCurveMobile{0.64f, 0.04f, 0.35f, 1.2f};
constexpr base::Curve PositionCurveTablet{1, 1, 0.27f, 1.43f};
constexpr base::Curve FadeCurve{0.25f, 0.1f, 0.25f, 1};
constexpr float HiddenOffsetOnPhones = 147, HiddenOffsetOnTablets = 20, AppearanceSeconds = 0.3f;
constexpr float PressOffset = 20, PressSeconds = 0.2f, PressColourSeconds = 0.1f;
constexpr float TabletButtonSize = 50;
}  // namespace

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

}  // namespace book
