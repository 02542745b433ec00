#include "features/tutorial/pages/tutorial_page.h"

#include "core/device/screen_utils.h"

namespace tutorial {

namespace {
constexpr float RestartDelay = 0.3f;  // seconds
constexpr float MeasuringDelay = 0.1f;

// Makes the text scrollable if it is too long, and returns whether the player can scroll it.
bool EnableScrollingIfNeeded(engine::ScrollView& scroll, engine::Mask& mask) {
  scroll.isVertical = scroll.node().Size().y < scroll.Content().Size().y;
  mask.SetEnabled(scroll.isVertical);
  return scroll.isVertical;
}
}  // namespace

void DefaultTutorialPageNew::Describe(engine::Fields& fields) {
  fields("scroll", _scroll);
  fields("mask", _mask);
  fields("gradient", _gradient);
  fields("scrollGroup", _canvasGroupScroll);
  fields("content", _content);
  fields.Optional("animation", _animation);
}

void DefaultTutorialPageNew::OnEnable() {
  _subscriptions.Listen(_content->RectTransformChanged, [this](engine::Node&) { UpdateScrolling(); });
}

void DefaultTutorialPageNew::UpdateScrolling() {
  if (_content->node().Size().y <= 0 || _scroll->node().Size().y <= 0) return;
  const bool isScrollable = EnableScrollingIfNeeded(*_scroll, *_mask);
  _gradient->SetAlpha(isScrollable ? 1 : 0);
  _canvasGroupScroll->SetInteractable(isScrollable);
  _canvasGroupScroll->SetAcceptsTouches(isScrollable);
}

void DefaultTutorialPageNew::PlayAnimation() {
  _restartTimer.Kill();
  if (_animation) _animation->Play();
}

void DefaultTutorialPageNew::StopAnimation() {
  _restartTimer.Kill();
  if (_animation) _animation->Stop();
}

void DefaultTutorialPageNew::ResetAnimation() {
  _restartTimer.Kill();
  if (_animation) _animation->Reset();
}

void DefaultTutorialPageNew::RestartAnimation() {
  if (!core::ScreenUtils::IsTablet() || !_animation || _animation->IsFinished()) return;
  StopAnimation();
  _restartTimer = After(RestartDelay, [this] {
    _animation->Reset();
    _animation->Play();
  });
}

void TutorialPageScrollEnabler::Describe(engine::Fields& fields) {
  fields("scroll", _scrollRect);
  fields("mask", _mask);
  fields("separator", _lineSeparator);
  fields.Optional("extraSpace", _extraSpaceForScroll);
}

void TutorialPageScrollEnabler::OnCreate() {
  After(MeasuringDelay, [this] {
    const bool isScrollable = EnableScrollingIfNeeded(*_scrollRect, *_mask);
    _lineSeparator->SetActive(isScrollable);
    if (_extraSpaceForScroll) _extraSpaceForScroll->SetActive(isScrollable);
  });
}

}  // namespace tutorial
