// The animations of the killer rules.
#pragma once

#include "features/tutorial/animations/page_animation.h"

namespace tutorial {

// A finger uncovers the number that a cage still lacks.
class KillerTutorialAnimationStep3 final : public BaseTutorialPageAnimation {
 public:
  void Describe(engine::Fields& fields) override;  // number, pointer, start and end (markers), hintBackground

 private:
  void AddSteps(engine::Sequence& sequence) override;
  void ResetParts() override;

  base::Ref<engine::OpacityGroup> _number;
  base::Ref<engine::OpacityGroup> _pointer;
  base::Ref<engine::Node> _pointStart;
  base::Ref<engine::Node> _pointEnd;
  base::Ref<engine::OpacityGroup> _hintBackground;
};

// A picture grows into its place.
class KillerTutorialAnimationStepScale final : public BaseTutorialPageAnimation {
 public:
  void Describe(engine::Fields& fields) override { fields("image", _image); }

 private:
  void AddSteps(engine::Sequence& sequence) override;
  void ResetParts() override;

  base::Ref<engine::Node> _image;
};

}  // namespace tutorial
