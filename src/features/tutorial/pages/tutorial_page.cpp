#include "features/tutorial/pages/tutorial_page.h"

#include "core/device/screen_utils.h"

namespace tutorial {

namespace {
constexpr float RestartDelay = 0.3f;  // seconds
constexpr float MeasuringDelay = 0.1f;

// Makes the text scrollable if it is too long. Returns whether it is.
bool ScrollOnlyIfTooLong(engine::ScrollView& scroll, engine::Mask& mask) {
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
  _whileEnabled.Listen(_content->RectTransformChanged, [this](engine::Node&) { FitText(); });
}

void DefaultTutorialPageNew::FitText() {
  if (_content->node().Size().y <= 0 || _scroll->node().Size().y <= 0) return;
  const bool overflows = ScrollOnlyIfTooLong(*_scroll, *_mask);
  _gradient->SetAlpha(overflows ? 1 : 0);
  _canvasGroupScroll->SetInteractable(overflows);
  _canvasGroupScroll->SetBlocksInput(overflows);
}

void DefaultTutorialPageNew::PlayAnimation() {
  _restart.Kill();
  if (_animation) _animation->Play();
}

void DefaultTutorialPageNew::StopAnimation() {
  _restart.Kill();
  if (_animation) _animation->Stop();
}

void DefaultTutorialPageNew::ResetAnimation() {
  _restart.Kill();
  if (_animation) _animation->Reset();
}

void DefaultTutorialPageNew::RestartAnimation() {
  if (!core::ScreenUtils::IsTablet() || !_animation || _animation->IsFinished()) return;
  StopAnimation();
  _restart = After(RestartDelay, [this] {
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
    const bool scrolls = ScrollOnlyIfTooLong(*_scrollRect, *_mask);
    _lineSeparator->SetActive(scrolls);
    if (_extraSpaceForScroll) _extraSpaceForScroll->SetActive(scrolls);
  });
}

}  // namespace tutorial
