// Turns a page as paper does. Its node is the open book, and draws above the two pages that lie still.
//
// A mask whose edge is the fold lets only the spine's side through. Inside it lies the part of the page that
// is still flat, and on that the flap: the page's other side, turned so that its corner is where the finger
// would be. Shadows along the fold and around the flap lift it from the book.
#pragma once

#include "engine/canvas/canvas.h"
#include "features/book/rules/page_curl.h"
#include "ui/windows/window.h"

namespace book {

class EventsBookStoryBookAnimation final : public engine::Component {
 public:
  // clip (the mask), inside (its child), chapterSide and backSide (the two sides of the page), flapShadow,
  // flapShade (clips flapFold to the flap), flapFold and bookFold (shadows of the fold)
  void Describe(engine::Fields& fields) override;

  void EnableAnimatedContentParent() { _chapterSide->SetActive(true); }  // to fill it before a turn
  engine::Sequence CreateFlip(FlipMode mode);  // a whole turn; an empty one while another runs

  // For a corner that a finger carries.
  void DragPageToPoint(FlipMode mode, base::Vec2 point);
  void UpdateBookToPoint(base::Vec2 point);
  void ReleasePageWithoutAnimation();
  void ReleasePageWithAnimation(ui::Action onFinished);  // it falls to the nearer side
  void StopAllAnimations() { _release.Complete(); }
  base::Signal<> Flipped;

 private:
  engine::Node& Flap() const { return _mode == FlipMode::RightToLeft ? *_backSide : *_chapterSide; }
  void ArrangeSides();
  void ShowTurning(bool isTurning);

  base::Ref<engine::Node> _clip;
  base::Ref<engine::Node> _inside;
  base::Ref<engine::Node> _chapterSide;
  base::Ref<engine::Node> _backSide;
  base::Ref<engine::OpacityGroup> _flapShadow;
  base::Ref<engine::Node> _flapShade;
  base::Ref<engine::OpacityGroup> _flapFold;
  base::Ref<engine::OpacityGroup> _bookFold;

  PageCurl _curl;
  FlipMode _mode = FlipMode::RightToLeft;
  std::optional<base::Vec2> _corner;  // while it is carried
  engine::Sequence _release;
};

}  // namespace book
