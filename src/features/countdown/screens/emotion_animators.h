// The three characters that praise the player. Each moves its parts, which are its node's children, from
// where they rest; distances are those of pictures of 128 units.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace countdown {

class BaseEmotionAnimator : public engine::Component {
 public:
  // The first call remembers how the parts rest.
  void RestoreInitialState();
  engine::Sequence CreateEmotionTween(std::function<void()> onAnimationComplete = {});

 protected:
  virtual void Fill(engine::Sequence& sequence) = 0;
  engine::Node& Part(std::string_view name) const;

 private:
  struct AnimatorElementState {
    base::Ref<engine::Node> part;
    base::Vec2 position;
    base::Vec2 scale;
    float rotation = 0;
  };
  std::vector<AnimatorElementState> _elementStates;
};

// The sun lifts its glasses and winks: hand, glasses, mouth, eye.
class Emotion3Animator final : public BaseEmotionAnimator {
  void Fill(engine::Sequence& sequence) override;
};

// The cloud waves: eye_left, eye_right, mouth, hand_left, hand_right.
class Emotion4Animator final : public BaseEmotionAnimator {
  void Fill(engine::Sequence& sequence) override;
};

// The moon tips its hat: hat, brow_left, brow_right, eye_left, eye_right, mouth, hand, ok_hand.
class Emotion5Animator final : public BaseEmotionAnimator {
  void Fill(engine::Sequence& sequence) override;
};

}  // namespace countdown
