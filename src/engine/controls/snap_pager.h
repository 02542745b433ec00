// A strip of pages, each as wide as the view, that comes to rest on whole ones.
//
//   Node& page = _pageTemplate.Make(_pager->Content());
//   _pager->Remeasure();
//   Listen(_pager->PageChanged, [this](int page) { _dots->SetIndex(page); });
//
// It places its pages itself, from the left; hidden children of the content are no pages.
#pragma once

#include "engine/controls/scroll_view.h"
#include "engine/motion/tween.h"

namespace engine {

class SnapPager final : public ScrollView {
 public:
  SnapPager() { isVertical = false; }
  void Describe(Fields& fields) override;  // and: snapTime, swipes
  void OnDisable() override;
  void OnRectChanged() override { Remeasure(); }
  void OnDragPossible(Pointer& pointer) override;
  void OnDragBegin(Pointer& pointer) override;
  void OnDragEnd(Pointer& pointer) override;
  void OnWheel(Pointer& pointer) override;  // a page at a time
  base::Signal<int> PageChangeStarted;      // it begins to move to that page, maybe back to the same
  base::Signal<int> PageChanged;            // it has come to rest there

  void AddPage(Node& page);
  void Remeasure();  // after pages were added, removed, shown, hidden or resized
  int CountPages() const;
  int Page() const { return _page; }
  void GoToPage(int page, bool atOnce = false);
  bool canSwipe = true;

 protected:
  bool SettlesItself() const override { return false; }

 private:
  float PlaceOf(int page) const;  // of the content's left edge, from the view's
  int PageToRestOn() const;
  void Rest();

  int _page = 0;
  float _snapTime = 0.2f;
  bool _isSnapping = false;
  Tween _snap;
};

}  // namespace engine
