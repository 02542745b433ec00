// Animates the three characters that praise the player. Distances assume that a character is 128 units wide
// and high.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace countdown {

class BaseEmotionAnimator : public engine::Component {
 public:
  // Restores the initial state of all parts. The first call only saves this state.
  void RestoreInitialState();
  engine::Sequence CreateEmotionTween(std::function<void()> onAnimationComplete = {});

 protected:
  virtual void FillSequence(engine::Sequence& sequence) = 0;
  engine::Node& GetPart(std::string_view name) const;

 private:
  struct AnimatorElementState {
    base::Ref<engine::Node> part;
    base::Vec2 position;
    base::Vec2 scale;
    float rotation = 0;
  };
  std::vector<AnimatorElementState> _elementStates;
};

// Animates a sun that lifts its glasses and winks. Requires the child nodes hand, glasses, mouth and eye.
class Emotion3Animator final : public BaseEmotionAnimator {
  void FillSequence(engine::Sequence& sequence) override;
};

// Animates a cloud that waves its hands. Requires the child nodes eye_left, eye_right, mouth, hand_left and
// hand_right.
class Emotion4Animator final : public BaseEmotionAnimator {
  void FillSequence(engine::Sequence& sequence) override;
};

// Animates a moon that tips its hat. Requires the child nodes hat, brow_left, brow_right, eye_left,
// eye_right, mouth, hand and ok_hand.
class Emotion5Animator final : public BaseEmotionAnimator {
  void FillSequence(engine::Sequence& sequence) override;
};

}  // namespace countdown
