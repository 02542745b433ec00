// What a badge can do: shine, slide its number on to the next rank, flip. Distances are those of a badge of
// 40; a larger one is scaled as a whole.
#pragma once

#include "engine/scene/node.h"
#include "engine/text/text.h"
#include "ui/windows/window.h"

namespace ranks {

class WidgetRankBlickAnimator : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // blick, blickMask
  void Animate(ui::Action onComplete = {});
  virtual void Stop() { _shine.Kill(); }

 protected:
  // The shine crosses the badge.
  engine::Sequence MakeShine(float seconds);

 private:
  base::Ref<engine::Node> _blick;
  base::Ref<engine::Node> _blickMask;
  engine::Sequence _shine;
};

class WidgetRankAnimatorWithText final : public WidgetRankBlickAnimator {
 public:
  void Describe(engine::Fields& fields) override;  // …, currentRank, newRank, ranks, container, maxScale
  void SetRank(int rank);
  engine::Tween AnimateToRank(int rank);
  void Stop() override;

 private:
  base::Ref<engine::Text> _currentRankText;
  base::Ref<engine::Text> _newRankText;  // lies below the current one
  base::Ref<engine::Node> _rankContainer;
  base::Ref<engine::Node> _container;
  float _maxScale = 1;
  engine::Sequence _sequence;
};

// Flips twice, then shines; it is complete when the shine begins.
class WidgetRankAnimator : public WidgetRankBlickAnimator {
 public:
  void Describe(engine::Fields& fields) override;  // …, container, spriteMain, spriteAnim, maxScale
  void Animate(ui::Action onComplete);
  void Stop() override { _sequence.Kill(); }

 protected:
  virtual void UpdateRankValue() {}  // while it stands on its edge for the first time

 private:
  void AppendSqueeze(float main, float anim);

  base::Ref<engine::Node> _container;
  base::Ref<engine::Node> _spriteMain;
  base::Ref<engine::Node> _spriteAnim;
  float _maxScale = 1;
  engine::Sequence _sequence;
};

}  // namespace ranks
