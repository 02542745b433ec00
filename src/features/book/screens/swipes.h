// Distinguishes two gestures: a horizontal drag over the book turns a page, and a vertical drag over the text
// of a chapter scrolls the text.
#pragma once

#include "engine/controls/scroll_view.h"
#include "ui/controls/drag_listener.h"

namespace ui {
class LocalizationController;
}

namespace book {

// Covers a scroll view, and only forwards drags that begin vertically.
class EventsBookStoryScrollArea final : public engine::Component,
                                        public engine::IDragPossible,
                                        public engine::IDragBegin,
                                        public engine::IDrag,
                                        public engine::IDragEnd,
                                        public engine::IWheel {
 public:
  // Fields: view, yMin, xMax. A drag scrolls if |y| > yMin and |x| < xMax, where x and y are the components
  // of its direction as a unit vector.
  void Describe(engine::Fields& fields) override;
  base::Signal<> ScrollStarted;

  void OnDragPossible(engine::Pointer& pointer) override { _view->OnDragPossible(pointer); }
  void OnDragBegin(engine::Pointer& pointer) override;
  void OnDrag(engine::Pointer& pointer) override;
  void OnDragEnd(engine::Pointer& pointer) override { _view->OnDragEnd(pointer); }
  void OnWheel(engine::Pointer& pointer) override { _view->OnWheel(pointer); }

 private:
  base::Ref<engine::ScrollView> _view;
  float _scrollYMinDetection = 0.7f;
  float _scrollXMaxDetection = 0.7f;
  std::optional<bool> _isScrolling;  // decided by the first movement of a drag
};

// Detects horizontal swipes by the direction of a drag, regardless of its length. In Arabic, the directions
// are reversed.
class EventsBookStoryScreenSwipeDetector final : public engine::Component {
 public:
  // Fields: area (list), scrollArea, xMin, yMax. A drag is a swipe if |x| > xMin and |y| <= yMax, where x and
  // y are the components of its direction as a unit vector.
  void Describe(engine::Fields& fields) override;
  void Configure(bool isEnabled, const ui::LocalizationController& localization);
  base::Signal<> SwipedToPrevious;
  base::Signal<> SwipedToNext;

 private:
  void OnEndDrag(base::Vec2 position, bool isArabic);

  std::vector<base::Ref<ui::DragListener>> _dragListeners;
  base::Ref<EventsBookStoryScrollArea> _scrollArea;
  float _swipeXMinDetection = 0.5f;
  float _swipeYMaxDetection = 0.4f;
  std::optional<base::Vec2> _dragStartPosition;  // set during a drag that may be a swipe
};

}  // namespace book
