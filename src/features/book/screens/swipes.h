// Tells two drags apart: sideways over the book turns a page, up or down over a chapter's text scrolls that.
#pragma once

#include "engine/controls/scroll_view.h"
#include "ui/controls/drag_listener.h"

namespace ui {
class LocalizationController;
}

namespace book {

// Lies over a scroll view and hands on only those drags that begin upwards or downwards.
class EventsBookStoryScrollArea final : public engine::Component,
                                        public engine::IDragPossible,
                                        public engine::IDragBegin,
                                        public engine::IDrag,
                                        public engine::IDragEnd,
                                        public engine::IWheel {
 public:
  void Describe(engine::Fields& fields) override;  // view, yMin and xMax (of the drag's direction)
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
  std::optional<bool> _isScrolling;  // a drag's first step decides
};

// Only the direction of a drag counts, not its length. In Arabic the book opens the other way.
class EventsBookStoryScreenSwipeDetector final : public engine::Component {
 public:
  // the list area, scrollArea, xMin and yMax (of the direction)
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
  std::optional<base::Vec2> _dragStartPosition;  // none once the drag scrolls
};

}  // namespace book
