// One page of the rules: its animation, if it has one, and its text, which scrolls when it is too long.
#pragma once

#include "base/scope.h"
#include "engine/canvas/canvas.h"
#include "engine/controls/scroll_view.h"
#include "engine/draw/mask.h"
#include "features/tutorial/animations/page_animation.h"

namespace tutorial {

class RectTransformListener final : public engine::Component {
 public:
  void OnRectChanged() override { RectTransformChanged.Invoke(node()); }
  base::Signal<engine::Node&> RectTransformChanged;
};

class DefaultTutorialPageNew final : public engine::Component {
 public:
  // scroll, mask, gradient (shown while there is more to read), scrollGroup, content, animation
  void Describe(engine::Fields& fields) override;
  void OnEnable() override;
  void OnDisable() override { _whileEnabled.Clear(); }
  void OnRectChanged() override { FitText(); }

  void PlayAnimation();
  void StopAnimation();
  void ResetAnimation();
  // When a tablet is turned, an animation that is under way begins again.
  void RestartAnimation();

 private:
  void FitText();

  base::Ref<engine::ScrollView> _scroll;
  base::Ref<engine::Mask> _mask;
  base::Ref<engine::OpacityGroup> _gradient;
  base::Ref<engine::OpacityGroup> _canvasGroupScroll;
  base::Ref<RectTransformListener> _content;
  base::Ref<BaseTutorialPageAnimation> _animation;
  engine::Tween _restart;
  base::Scope _whileEnabled;
};

// For a text whose length is known soon after it is made: decides once whether it scrolls.
class TutorialPageScrollEnabler final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // scroll, mask, separator, extraSpace (may be left out)
  void OnCreate() override;

 private:
  base::Ref<engine::ScrollView> _scrollRect;
  base::Ref<engine::Mask> _mask;
  base::Ref<engine::Node> _lineSeparator;
  base::Ref<engine::Node> _extraSpaceForScroll;
};

}  // namespace tutorial
