// A strip of pages that comes to rest on whole ones.
//
//   <SnapPager content="#pages" turn="step" snapTime="0.33"/>
//
//   Node& page = _pageTemplate.Make(_pager->Content());
//   _pager->Remeasure();
//   Listen(_pager->PageChanged, [this](int page) { _dots->SetIndex(page); });
//
// It places its pages itself, from the left, each as wide as the view; hidden children of the content are no
// pages. Directions are those of its node, so a mirrored window turns them round.
#pragma once

#include <optional>

#include "base/enum_names.h"
#include "engine/controls/scroll_view.h"
#include "engine/motion/tween.h"

namespace engine {

// Where a drag ends.
enum class PageTurn {
  Flick,    // on the nearest page, or on the next one when the finger was fast
  Nearest,  // on the nearest page
  Step      // one page on, however far the finger went, if that was more sideways than up or down
};
constexpr auto NamesOf(PageTurn) {
  using enum PageTurn;
  return base::EnumNames<PageTurn>({{Flick, "flick"}, {Nearest, "nearest"}, {Step, "step"}});
}

struct PagerSettings {
  PageTurn turn = PageTurn::Flick;
  float threshold = 0;        // a Step needs at least this many units
  bool sidewaysOnly = false;  // a drag that begins more up or down than sideways moves nothing
  bool waitsForRest = false;  // nor does one that begins during a move
  float snapTime = 0.2f;
  bool timePerPage = false;  // snapTime is for each page of the way
  Ease ease = Ease::OutQuad;
  bool skipsBetween = false;  // a move over several pages starts beside its goal
  float spacing = 0;
  bool ownWidths = false;  // pages keep their widths; while all of them fit, they stand in the middle
  void Describe(Fields& fields);
};

class SnapPager final : public ScrollView {
 public:
  SnapPager() { isVertical = false; }
  void Describe(Fields& fields) override;  // and: swipes, the names of PagerSettings
  void OnDisable() override;
  void OnRectChanged() override { Remeasure(); }
  void OnDragPossible(Pointer& pointer) override;
  void OnDragBegin(Pointer& pointer) override;
  void OnDragEnd(Pointer& pointer) override;
  void OnWheel(Pointer& pointer) override;  // a page at a time

  base::Signal<> DragStarted;
  base::Signal<int, int> Swiped;        // the player turned to a page, from another; before PageChangeStarted
  base::Signal<int> PageChangeStarted;  // it begins to move to that page, maybe back to the same
  base::Signal<int> PageChanged;        // it has come to rest there

  void Remeasure();  // after pages were added, removed, shown, hidden or resized
  // For pages that another component makes and places as they come into view.
  void SetPageCount(int count);
  int CountPages() const;
  int Page() const { return _page; }  // during a move its goal
  bool IsMoving() const { return _snap.IsActive(); }
  void GoToPage(int page, bool atOnce = false);

  bool canSwipe = true;
  PagerSettings settings;

 protected:
  bool SettlesItself() const override { return false; }

 private:
  float PlaceChildren();          // answers the width of all
  float PlaceOf(int page) const;  // of the content's left edge, from the view's
  float PagesPassed() const;
  int PageToRestOn(const Pointer& pointer) const;
  void Turn(int page);
  void MoveContentTo(float place);
  void Rest();

  int _page = 0;
  std::optional<int> _pageCount;
  bool _isSnapping = false;
  Tween _snap;
};

}  // namespace engine
