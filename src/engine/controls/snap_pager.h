// A horizontal row of pages that the player swipes through. It always comes to rest on a whole page.
//
//   <SnapPager content="#pages" turn="step" snapTime="0.33"/>
//
//   Node& page = _pageTemplate.Make(_pager->Content());
//   _pager->Remeasure();
//   Listen(_pager->PageChanged, [this](int page) { _dots->SetIndex(page); });
//
// The pager arranges its pages from left to right, or from right to left if the window is mirrored for
// languages such as Arabic. By default, each page is as wide as the view. Inactive children of the content
// don't count as pages.
#pragma once

#include <optional>

#include "base/enum_names.h"
#include "engine/controls/scroll_view.h"
#include "engine/motion/tween.h"

namespace engine {

// The page on which the pager stops after a drag.
enum class PageTurn {
  Flick,    // the nearest page, or the next one in the direction of a fast movement
  Nearest,  // the nearest page
  Step      // the next or previous page, even after a short drag, if it was more horizontal than vertical
};
constexpr auto NamesOf(PageTurn) {
  using enum PageTurn;
  return base::EnumNames<PageTurn>({{Flick, "flick"}, {Nearest, "nearest"}, {Step, "step"}});
}

struct PagerSettings {
  PageTurn turn = PageTurn::Flick;
  float minDragLength = 0;               // for Step: the minimum length of a drag, in units
  bool ignoresVerticalDrags = false;     // ignores drags that start out more vertical than horizontal
  bool ignoresDragsWhileMoving = false;  // ignores drags that start while the pager is moving
  float snapTime = 0.2f;
  bool isSnapTimePerPage = false;  // `snapTime` is the time per page instead of the time for the whole move
  Ease ease = Ease::OutQuad;
  // If the target is several pages away, jumps to the page next to it and only animates the last step.
  bool skipsPagesBetween = false;
  float spacing = 0;
  // Pages keep their own widths. If all of them fit into the view, they are centred.
  bool keepsPageWidths = false;
  void Describe(Fields& fields);
};

class SnapPager final : public ScrollView {
 public:
  SnapPager() { isVertical = false; }
  // Fields: swipes (true if the player can swipe), those of ScrollView, and those of PagerSettings
  void Describe(Fields& fields) override;
  void OnDisable() override;
  void OnRectChanged() override { Remeasure(); }
  void OnDragPossible(Pointer& pointer) override;
  void OnDragBegin(Pointer& pointer) override;
  void OnDragEnd(Pointer& pointer) override;
  void OnWheel(Pointer& pointer) override;  // turns one page at a time

  base::Signal<> DragStarted;
  // Raised when the player has turned to another page, before PageChangeStarted. The arguments are the new
  // and the previous page.
  base::Signal<int, int> Swiped;
  base::Signal<int> PageChangeStarted;  // a move to this page starts, even if it is the current page
  base::Signal<int> PageChanged;        // the move has ended at this page

  void Remeasure();  // call this after adding, removing, showing, hiding or resizing pages
  // Use this if another component creates and positions the pages when they come into view.
  void SetPageCount(int count);
  int CountPages() const;
  int Page() const { return _page; }  // the target page during a move
  bool IsMoving() const { return _pageAnimation.IsActive(); }
  void GoToPage(int page);
  void JumpToPage(int page);  // without an animation

  bool canSwipe = true;
  PagerSettings settings;

 protected:
  bool MovesByItself() const override { return false; }

 private:
  float ArrangePages();              // returns the total width
  float PositionOf(int page) const;  // the position of the content's left edge, relative to the view
  float GetPagePosition() const;
  int ChooseTargetPage(const Pointer& pointer) const;
  int GetPageStep(const Pointer& pointer) const;
  void TurnToPage(int page);
  void StartPageChange(int page);
  void MoveContentTo(float position);
  void FinishPageChange();

  int _page = 0;
  std::optional<int> _virtualPageCount;
  bool _isChangingPage = false;
  Tween _pageAnimation;
};

}  // namespace engine
