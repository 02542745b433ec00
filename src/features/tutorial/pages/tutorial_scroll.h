// The pager of the rules. A page is a picture and a text; both slide and fade, the picture a little ahead.
// Any drag that can be seen turns the page, unless the finger went no more sideways than up or down.
//
//   <TutorialScroll> <page picture="#rules/picture" text="#rules/words"/> … </TutorialScroll>
#pragma once

#include <vector>

#include "engine/canvas/canvas.h"
#include "engine/input/pointer.h"
#include "ui/themes/design_constants.h"

namespace tutorial {

class TutorialScroll final : public engine::Component,
                             public engine::IDragBegin,
                             public engine::IDrag,
                             public engine::IDragEnd {
 public:
  void Describe(engine::Fields& fields) override;  // page, pictureShare, duration, roundRatio, curve
  void OnCreate() override { CalculatePositions(); }
  void OnRectChanged() override { CalculatePositions(); }
  void OnDragBegin(engine::Pointer& pointer) override;
  void OnDrag(engine::Pointer& pointer) override;
  void OnDragEnd(engine::Pointer& pointer) override;

  base::Signal<engine::Pointer&> BeginDrag;  // the page has visibly left its place
  base::Signal<int> PageChanged;             // it is known where the move ends
  base::Signal<int> PageChangeEnded;

  int PagesCount() const { return static_cast<int>(_pages.size()); }
  int CurrentPage() const { return _slideIndex; }
  void SetPage(int page);
  // One page on, or back for a negative direction.
  void Turn(int direction);
  void OnNextButton() { Turn(1); }
  void OnPreviousButton() { Turn(-1); }
  void StopAnimation() { _tween.Kill(); }

 private:
  struct Page {
    base::Ref<engine::OpacityGroup> ImagePart;
    base::Ref<engine::OpacityGroup> TextPart;
    void Describe(engine::Fields& fields);  // picture, text
  };

  float TargetX() const { return -static_cast<float>(_slideIndex); }
  void MoveToDirection(float direction);
  void MoveToSlideIndex();
  void CalculatePositions();
  void Place(engine::OpacityGroup& part, float pagesAway) const;

  std::vector<Page> _pages;
  float _imageDurationCoefficient = 0.75f;  // the picture arrives after this share of the move
  float _duration = 0.4f;
  float _roundRatio = 0.01f;  // of a page
  base::Curve _curve = ui::DesignConstants::CurveFadeOut;

  int _finger = 0;  // the last one that began to drag; the others are ignored
  int _slideIndex = 0;
  float _x = 0;                   // in pages: 0 shows the first, -1 the second
  bool _toNext = false;           // the move goes from one page to its neighbour
  bool _isBeginDragSent = false;  // this gesture or move tells of its page
  engine::Tween _tween;
};

}  // namespace tutorial
