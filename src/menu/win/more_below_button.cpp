#include "menu/win/more_below_button.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/motion/animate.h"
#include "engine/scene/fields.h"

namespace menu {

namespace {
constexpr float LeastWorthAnArrow = 32;  // less is only the margin of the last card
constexpr float ShareOfViewScrolled = 0.55f;
constexpr float ArrowFadeDuration = 0.2f;
constexpr float ArrowScrollDuration = 0.4f;
}  // namespace

void MoreBelowButton::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("scroll", _scroll);
}

void MoreBelowButton::OnCreate() {
  Listen(_scroll->Moved, [this](base::Vec2) { Refresh(); });
  Listen(_button->Clicked, [this] { ScrollOn(); });
  node().Get<engine::OpacityGroup>()->SetAlpha(0);
}

void MoreBelowButton::Offer(bool isOffered) {
  _isOffered = isOffered;
  Refresh();
}

float MoreBelowButton::LengthBelow() const {
  const float room = _scroll->Content().Size().y - _scroll->Viewport().Size().y;
  return std::max(room, 0.0f) * _scroll->NormalisedPosition().y;
}

void MoreBelowButton::Refresh() {
  const bool isShown = _isOffered && LengthBelow() > LeastWorthAnArrow;
  if (std::exchange(_isShown, isShown) == isShown) return;
  _button->node().SetActive(true);
  _fade.Kill();
  _fade = engine::FadeTo(*node().Get<engine::OpacityGroup>(), isShown ? 1.0f : 0.0f, ArrowFadeDuration);
  _fade.OnComplete([this] { _button->node().SetActive(_isShown); });
}

void MoreBelowButton::ScrollOn() {
  const float below = LengthBelow();
  if (below <= 0) return;
  const float left = below - _scroll->Viewport().Size().y * ShareOfViewScrolled;
  const base::Vec2 position = _scroll->NormalisedPosition();
  _scroll->Stop();
  engine::ScrollTo(*_scroll, {position.x, left > LeastWorthAnArrow ? position.y * left / below : 0},
                   ArrowScrollDuration);
}

}  // namespace menu
