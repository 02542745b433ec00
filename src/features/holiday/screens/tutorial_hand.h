// A hand that repeatedly taps on the pivot of its parent node.
#pragma once

#include "engine/draw/image.h"
#include "engine/motion/tween.h"

namespace holiday {

class EventPreparationTutorialHand final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: image
  void StartAnimation();
  void StopAnimation();

 private:
  void Reset();

  base::Ref<engine::Image> _image;
  engine::Sequence _pressAnimation;
};

}  // namespace holiday
