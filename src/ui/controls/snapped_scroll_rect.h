// Strips of pages that the finger drags: one settles on the nearest page, the other turns one page a drag.
// For a strip whose pages are as wide as the view, engine::SnapPager is simpler.
#pragma once

#include "engine/controls/scroll_view.h"
#include "engine/motion/tween.h"

namespace ui {

// Settles on the nearest of the content's children, in a second for each page of distance.
class SnappedScrollRect final : public engine::ScrollView {
 public:
  SnappedScrollRect() { isVertical = false; }
  void OnStart() override { Refresh(); }
  void OnDragBegin(engine::Pointer& pointer) override;
  void OnDragEnd(engine::Pointer& pointer) override;

  void Refresh();  // after children were added or removed
  base::Signal<> BeginDrag;
  base::Signal<> EndDrag;
  base::Signal<> Snapped;

 protected:
  bool SettlesItself() const override { return false; }

 private:
  int _itemsCount = 0;
  engine::Tween _anim;
};

// Tells when a drag of its node begins and ends. It may stand beside a ScrollView.
class DragListener final : public engine::Component,
                           public engine::IDragBegin,
                           public engine::IDrag,
                           public engine::IDragEnd {
 public:
  base::Signal<engine::Pointer&> DragStarted;
  base::Signal<engine::Pointer&> DragEnded;
  void OnDragBegin(engine::Pointer& pointer) override { DragStarted.Invoke(pointer); }
  void OnDrag(engine::Pointer&) override {}
  void OnDragEnd(engine::Pointer& pointer) override { DragEnded.Invoke(pointer); }
};

// Marks a child of a ScrollSnap's content as a slide.
class ScrollSnapSlide final : public engine::Component {};

// Turns one slide a drag, however far that went. Content narrower than the view stands in its middle.
class ScrollSnap final : public engine::Component {
 public:
  static constexpr float MoveDuration = 0.33f;
  void Describe(engine::Fields& fields) override;  // listener, viewport, content (with a Row)
  void OnCreate() override;
  void OnDestroy() override { _scrollAnimation.Kill(); }

 private:
  std::vector<engine::Node*> Slides() const;
  void MoveTo(int slide);
  void OnContentRect();

  base::Ref<DragListener> _dragListener;
  base::Ref<engine::Node> _viewPortRect;
  base::Ref<engine::Node> _contentRect;
  engine::Tween _scrollAnimation;
  base::Vec2 _slideContentStartPosition;
  base::Vec2 _knownSize;  // of the content
  int _currentSlideIndex = 0;
};

}  // namespace ui
