// Animations for a rank badge: a shine, a number that slides in, and a flip. Distances assume a badge that is
// 40 units wide and high.
#pragma once

#include "engine/scene/node.h"
#include "engine/text/text.h"
#include "ui/windows/window.h"

namespace ranks {

class WidgetRankBlickAnimator : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: blick (the shine), blickMask
  void Animate(ui::Action onComplete = {});
  virtual void Stop() { _shineAnimation.Kill(); }

 protected:
  // Moves the shine across the badge.
  engine::Sequence MakeShineAnimation(float seconds);

 private:
  base::Ref<engine::Node> _blick;
  base::Ref<engine::Node> _blickMask;
  engine::Sequence _shineAnimation;
};

class WidgetRankAnimatorWithText final : public WidgetRankBlickAnimator {
 public:
  // Fields: currentRank, newRank, ranks, container, maxScale; plus those of the base class
  void Describe(engine::Fields& fields) override;
  void SetRank(int rank);
  engine::Tween AnimateToRank(int rank);
  void Stop() override;

 private:
  base::Ref<engine::Text> _currentRankText;
  base::Ref<engine::Text> _newRankText;  // below the current number
  base::Ref<engine::Node> _rankContainer;
  base::Ref<engine::Node> _container;
  float _maxScale = 1;
  engine::Sequence _sequence;
};

// Animate() flips the badge twice, calls `onComplete`, and then moves a shine across the badge.
class WidgetRankAnimator : public WidgetRankBlickAnimator {
 public:
  // Fields: container, spriteMain, spriteAnim, maxScale; plus those of the base class
  void Describe(engine::Fields& fields) override;
  void Animate(ui::Action onComplete);
  void Stop() override { _sequence.Kill(); }

 protected:
  virtual void UpdateRankValue() {}  // called during the flip, when the badge is seen from the side

 private:
  void AppendHorizontalScaling(float mainWidth, float animatedWidth);

  base::Ref<engine::Node> _container;
  base::Ref<engine::Node> _spriteMain;
  base::Ref<engine::Node> _spriteAnim;
  float _maxScale = 1;
  engine::Sequence _sequence;
};

}  // namespace ranks
