// Animations for a rank badge: a shine, a number that slides in, and a flip. Distances assume a badge that is
// 40 units wide and high.
#pragma once

#include "engine/scene/node.h"
#include "engine/text/text.h"
#include "ui/windows/window.h"

namespace ranks {

// A shine that moves across the badge.
struct BadgeShine {
  void Describe(engine::Fields& fields);  // Fields: blick (the shine), blickMask
  engine::Sequence MakeAnimation(engine::Component& owner, float seconds) const;

  base::Ref<engine::Node> Blick;
  base::Ref<engine::Node> BlickMask;
};

class WidgetRankBlickAnimator final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override { _shine.Describe(fields); }
  void Animate(ui::Action onComplete = {});
  void Stop() { _sequence.Kill(); }

 private:
  BadgeShine _shine;
  engine::Sequence _sequence;
};

class WidgetRankAnimatorWithText final : public engine::Component {
 public:
  // Fields: currentRank, newRank, ranks, container, maxScale; plus those of BadgeShine
  void Describe(engine::Fields& fields) override;
  void SetRank(int rank);
  engine::Tween AnimateToRank(int rank);
  void Stop();

 private:
  BadgeShine _shine;
  base::Ref<engine::Text> _currentRankText;
  base::Ref<engine::Text> _newRankText;  // below the current number
  base::Ref<engine::Node> _rankContainer;
  base::Ref<engine::Node> _container;
  float _maxScale = 1;
  engine::Sequence _sequence;
  engine::Sequence _shineAnimation;
};

// Animate() flips the badge twice, calls `onComplete`, and then moves a shine across the badge. No layout
// uses this at the moment.
class WidgetRankAnimator : public engine::Component {
 public:
  // Fields: container, spriteMain, spriteAnim, maxScale; plus those of BadgeShine
  void Describe(engine::Fields& fields) override;
  void Animate(ui::Action onComplete);
  void Stop() { _sequence.Kill(); }

 protected:
  virtual void UpdateRankValue() {}  // called during the flip, when the badge is seen from the side

 private:
  BadgeShine _shine;
  base::Ref<engine::Node> _container;
  base::Ref<engine::Node> _spriteMain;
  base::Ref<engine::Node> _spriteAnim;
  float _maxScale = 1;
  engine::Sequence _sequence;
};

}  // namespace ranks
