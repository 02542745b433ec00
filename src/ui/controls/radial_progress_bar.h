// A ring that tells how far a level or a stage has come. Its two round ends are dots on nodes that turn about
// its middle.
#pragma once

#include "engine/draw/image.h"

namespace ui {

class RadialProgressBar final : public engine::Component {
 public:
  // background, bar, start and end (they turn), startDot, endDot, origin (bottom 0, right 1, top 2, left 3),
  // clockwise
  void Describe(engine::Fields& fields) override;

  void Setup();
  void SetProgress(float progress);  // 0..1; what is almost complete leaves a gap
  float Progress() const { return _loadingBar->FillAmount(); }
  float GetAngle(float amount) const;
  void SetColor(base::Colour colour, bool isFront);
  void SetActive(bool isActive) { node().SetActive(isActive); }

 private:
  base::Ref<engine::Image> _background;
  base::Ref<engine::Image> _loadingBar;
  base::Ref<engine::Node> _start;
  base::Ref<engine::Node> _end;
  base::Ref<engine::Image> _dotStatic;
  base::Ref<engine::Image> _dotDynamic;
  int _origin = static_cast<int>(engine::Image::Origin::Top);
  bool _isClockwise = true;
};

}  // namespace ui
