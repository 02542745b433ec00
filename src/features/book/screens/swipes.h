// Distinguishes two gestures: a horizontal drag over the book turns a page, and a vertical drag over the text
// of a chapter scrolls the text.
#pragma once

#include "engine/controls/scroll_view.h"
#include "ui/controls/drag_listener.h"

namespace ui {
class LocalizationController;
}

namespace book {

// Lies above a scroll view, and only forwards drags that begin vertically.
class EventsBookStoryScrollArea final : public engine::Component,
                                        public engine::IDragPossible,
                                        public engine::IDragBegin,
                                        public engine::IDrag,
                                        public engine::IDragEnd,
                                        public engine::IWheel {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: view, yMin and xMax (limits for the direction)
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
  // Fields: area (list), scrollArea, xMin and yMax (limits for the direction).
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
