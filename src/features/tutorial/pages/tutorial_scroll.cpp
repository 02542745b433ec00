#include "features/tutorial/pages/tutorial_scroll.h"

#include <algorithm>
#include <cmath>

#include "engine/engine.h"
#include "engine/motion/animate.h"
#include "ui/texts/localization_controller.h"

namespace tutorial {

namespace {
constexpr float MinimumVisibleDrag = 0.01f;  // fraction of a page
}

void TutorialScroll::Page::Describe(engine::Fields& fields) {
  fields("picture", ImagePart);
  fields("text", TextPart);
}

void TutorialScroll::Describe(engine::Fields& fields) {
  fields("page", _pages);
  fields("pictureShare", _imageDurationCoefficient);
  fields("duration", _duration);
  fields("roundRatio", _roundRatio);
  fields("curve", _curve);
}

// --- touches

void TutorialScroll::OnDragBegin(engine::Pointer& pointer) {
  _draggingPointerId = pointer.id;
  // If the page is still moving, finish this movement first. Otherwise, the rest of it would count as part of
  // the drag.
  _tween.Complete();
  _toNext = _isBeginDragSent = false;
}

void TutorialScroll::OnDrag(engine::Pointer& pointer) {
  if (!IsEnabled() || pointer.id != _draggingPointerId) return;
  const auto* localization = ui::LocalizationController::Instance();
  const bool isRightToLeft = localization && localization->IsArabic();
  const float direction = isRightToLeft ? -1 : 1;
  const float screenWidth = static_cast<float>(engine().GetDevice().Width());
  const float lastPageX = static_cast<float>(std::min(1 - PagesCount(), 0));
  _x = std::clamp(_x + pointer.delta.x * direction / screenWidth, lastPageX, 0.0f);
  const bool isDragVisible = std::abs(TargetX() - _x) >= MinimumVisibleDrag;
  if (isDragVisible && !_isBeginDragSent) {
    _isBeginDragSent = true;
    BeginDrag.Invoke(pointer);
  }
  CalculatePositions();
}

void TutorialScroll::OnDragEnd(engine::Pointer& pointer) {
  if (pointer.id != _draggingPointerId) return;
  const float draggedDistance = TargetX() - _x;
  // Only horizontal swipes change the page. Check the direction of the whole swipe, because a thumb moves in
  // an arc.
  const base::Vec2 movement = pointer.position - pointer.pressPosition;
  const bool isHorizontal = std::abs(movement.x) > std::abs(movement.y);
  const bool isFarEnough = std::abs(draggedDistance) > _roundRatio;
  if (isHorizontal && isFarEnough)
    MoveToDirection(draggedDistance);
  else
    MoveToSlideIndex();
}

// --- movements

void TutorialScroll::SetPage(int page) {
  _slideIndex = page;
  MoveToSlideIndex();
}

void TutorialScroll::TurnPage(int direction) {
  _isBeginDragSent = true;
  MoveToDirection(static_cast<float>(direction));
}

void TutorialScroll::MoveToDirection(float direction) {
  _toNext = true;
  SetPage(std::clamp(_slideIndex + (direction >= 0 ? 1 : -1), 0, std::max(PagesCount() - 1, 0)));
}

void TutorialScroll::MoveToSlideIndex() {
  if (IsMovedByPlayer()) PageChanged.Invoke(_slideIndex);
  _tween.Kill();
  const float seconds = _duration * std::min(std::abs(TargetX() - _x), 1.0f);
  _tween = engine::Animate(*this, _x, TargetX(), seconds, [this](float x) {
    _x = x;
    CalculatePositions();
  });
  _tween.OnComplete([this] {
    if (IsMovedByPlayer()) PageChangeEnded.Invoke(_slideIndex);
  });
}

void TutorialScroll::CalculatePositions() {
  constexpr float WholeDuration = 1;
  const float imagePosition = GetEasedPosition(_imageDurationCoefficient);
  const float textPosition = GetEasedPosition(WholeDuration);
  float pageIndex = 0;
  for (const Page& page : _pages) {
    Place(*page.ImagePart, imagePosition + pageIndex);
    Place(*page.TextPart, textPosition + pageIndex);
    ++pageIndex;
  }
}

float TutorialScroll::GetEasedPosition(float durationFraction) const {
  const float neighbourX = _x >= TargetX() ? TargetX() + 1 : TargetX() - 1;
  const float startX = _toNext ? neighbourX : TargetX();
  const float movedDistance = std::abs(startX - _x);
  const float direction = _x >= startX ? 1 : -1;
  return startX + direction * _curve.At(std::min(movedDistance / durationFraction, 1.0f));
}

void TutorialScroll::Place(engine::OpacityGroup& part, float pagesAway) const {
  part.node().SetX(pagesAway * node().Size().x);
  part.SetAlpha(1 - std::min(std::abs(pagesAway), 1.0f));
  part.node().SetActive(part.Alpha() > 0);
}

}  // namespace tutorial
