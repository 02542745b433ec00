// A progress ring with rounded ends. Each end is a dot on a node that rotates around the ring's centre.
#pragma once

#include "engine/draw/image.h"

namespace ui {

class RadialProgressBar final : public engine::Component {
 public:
  // Fields:
  //   background, bar: the whole ring, and the part that fills up
  //   start, end: nodes that rotate around the centre and carry the rounded ends
  //   startDot, endDot: the rounded ends
  //   origin: where the ring starts (0 bottom, 1 right, 2 top, 3 left)
  //   clockwise
  void Describe(engine::Fields& fields) override;

  void Setup();
  void SetProgress(float progress);  // 0 to 1; leaves a small gap in the ring until it reaches 1
  float Progress() const { return _loadingBar->FillAmount(); }
  float GetAngle(float progress) const;
  void SetColor(base::Colour colour, bool isFront);
  void SetActive(bool isActive) { node().SetActive(isActive); }

 private:
  base::Ref<engine::Image> _background;
  base::Ref<engine::Image> _loadingBar;
  base::Ref<engine::Node> _startPivot;
  base::Ref<engine::Node> _endPivot;
  base::Ref<engine::Image> _dotStatic;
  base::Ref<engine::Image> _dotDynamic;
  int _origin = static_cast<int>(engine::Image::Origin::Top);
  bool _isClockwise = true;
};

}  // namespace ui
