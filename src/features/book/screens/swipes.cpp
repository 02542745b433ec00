/*
 * Both components judge a drag by its unit direction, so their thresholds don't depend on its
 * length. The scroll area decides once per drag, at the first movement, and invokes ScrollStarted
 * if the drag is vertical. The detector then forgets the start position it noted at DragStarted,
 * so the end of that drag can't also turn a page.
 */
#include "features/book/screens/swipes.h"

#include "ui/texts/localization_controller.h"

namespace book {

namespace {
base::Vec2 Normalise(base::Vec2 offset) {
  // An offset of almost zero has no usable direction, and dividing by a zero length would give
  // NaN. The zero vector returned instead fails the default minimum of either gesture.
  constexpr float MinLength = 0.00001f;
  return offset.Length() > MinLength ? offset / offset.Length() : base::Vec2{};
}
}  // namespace

void EventsBookStoryScrollArea::Describe(engine::Fields& fields) {
  fields("view", _view);
  fields("yMin", _scrollYMinDetection);
  fields("xMax", _scrollXMaxDetection);
}

void EventsBookStoryScrollArea::OnDragBegin(engine::Pointer& pointer) {
  _isScrolling.reset();
  _view->OnDragBegin(pointer);
}

void EventsBookStoryScrollArea::OnDrag(engine::Pointer& pointer) {
  const bool isFirstMovement = !_isScrolling.has_value();
  if (isFirstMovement) {
    const base::Vec2 direction = Normalise(pointer.delta);
    const bool isVerticalDrag =
        std::abs(direction.y) > _scrollYMinDetection && std::abs(direction.x) < _scrollXMaxDetection;
    // The decision holds until the next OnDragBegin, even if the drag changes direction. With the
    // defaults, (0.6, 0.8) scrolls, but an exact diagonal doesn't, because its |x| of about 0.707
    // isn't below 0.7.
    _isScrolling = isVerticalDrag;
    if (isVerticalDrag) ScrollStarted.Invoke();
  }
  if (*_isScrolling) _view->OnDrag(pointer);
}

void EventsBookStoryScreenSwipeDetector::Describe(engine::Fields& fields) {
  fields("area", _dragListeners);
  fields("scrollArea", _scrollArea);
  fields("xMin", _swipeXMinDetection);
  fields("yMax", _swipeYMaxDetection);
}

void EventsBookStoryScreenSwipeDetector::Configure(bool isEnabled,
                                                   const ui::LocalizationController& localization) {
  if (!isEnabled) return;
  // This relies on DragStarted arriving before ScrollStarted in the same drag, since a later
  // DragStarted would set the position again.
  Listen(_scrollArea->ScrollStarted, [this] { _dragStartPosition.reset(); });
  for (const auto& area : _dragListeners) {
    Listen(area->DragStarted,
           [this](engine::Pointer& pointer) { _dragStartPosition = pointer.pressPosition; });
    Listen(area->DragEnded, [this, &localization](engine::Pointer& pointer) {
      if (!pointer.isCancelled) OnEndDrag(pointer.position, localization.IsArabic());
    });
  }
}

void EventsBookStoryScreenSwipeDetector::OnEndDrag(base::Vec2 position, bool isArabic) {
  if (!_dragStartPosition) return;
  const base::Vec2 direction = Normalise(position - *_dragStartPosition);
  _dragStartPosition.reset();
  const bool isSwipe =
      std::abs(direction.x) > _swipeXMinDetection && std::abs(direction.y) <= _swipeYMaxDetection;
  if (!isSwipe) return;
  const bool isLeftSwipe = direction.x < 0;
  // A left swipe means next, or previous in Arabic, where both values are true and therefore
  // equal.
  if (isLeftSwipe != isArabic)
    SwipedToNext.Invoke();
  else
    SwipedToPrevious.Invoke();
}

}  // namespace book
