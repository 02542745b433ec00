// Animations that play on a completed postcard while it is in view.
#pragma once

#include "engine/draw/image.h"
#include "engine/motion/animate.h"

namespace seasons {

class LiveOpsPostcardAnimationBase : public engine::Component {
 public:
  virtual void Initialize(int stage) { Stage = stage; }
  virtual void StartAnimation() = 0;
  virtual void StopAnimation() = 0;

  int Stage = 0;
};

// A simple animation for postcards that have none of their own: the picture blinks.
class LiveOpsPostcardAnimationMock final : public LiveOpsPostcardAnimationBase {
 public:
  void Describe(engine::Fields& fields) override { fields("postcard", _postcard); }
  void StartAnimation() override {
    if (!_blink.IsActive())
      _blink =
          engine::FadeTo(*_postcard, 0, 0.5f).SetEase(engine::Ease::InOutBack).SetLoops(-1).SetUnscaled();
  }
  void StopAnimation() override {
    if (!_blink.IsActive()) return;
    _blink.Kill();
    _postcard->SetAlpha(1);
  }

 private:
  base::Ref<engine::Image> _postcard;
  engine::Tween _blink;
};

}  // namespace seasons
