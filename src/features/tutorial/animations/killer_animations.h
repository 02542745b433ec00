// The animations in the tutorial for killer Sudoku.
#pragma once

#include "features/tutorial/animations/page_animation.h"

namespace tutorial {

// A finger reveals the missing digit of a cage.
class KillerTutorialAnimationStep3 final : public BaseTutorialPageAnimation {
 public:
  // Fields: number, pointer, start and end (nodes that mark positions), hintBackground
  void Describe(engine::Fields& fields) override;

 private:
  void AddSteps(engine::Sequence& sequence) override;
  void ResetParts() override;

  base::Ref<engine::OpacityGroup> _number;
  base::Ref<engine::OpacityGroup> _pointer;
  base::Ref<engine::Node> _pointStart;
  base::Ref<engine::Node> _pointEnd;
  base::Ref<engine::OpacityGroup> _hintBackground;
};

// A picture grows to its full size.
class KillerTutorialAnimationStepScale final : public BaseTutorialPageAnimation {
 public:
  void Describe(engine::Fields& fields) override { fields("image", _image); }

 private:
  void AddSteps(engine::Sequence& sequence) override;
  void ResetParts() override;

  base::Ref<engine::Node> _image;
};

}  // namespace tutorial
