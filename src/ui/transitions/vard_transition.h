// Full-screen slide transitions. A new window slides over the old one, and a closed window slides away.
// VardTransitionWithFading also darkens the window below.
//
//   manager.Open<SettingsController>(false, std::make_shared<VardTransition>(Forward, DownToUp));
//
// If the window has a TransitionWindowBehaviour, only its content moves. Otherwise, the whole window moves.
#pragma once

#include "base/geometry.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "ui/windows/window.h"

namespace engine {
class Image;
}

namespace ui {

enum class VardTransitionType { Forward = 0, Back = 1 };
enum class VardTransitionDirection { FromLeftToRight = 0, FromRightToLeft = 1, UpToDown = 2, DownToUp = 3 };

class VardTransition : public IWindowTransition {
 public:
  static constexpr float AnimationDuration = 0.3f;

  VardTransition(VardTransitionType type, VardTransitionDirection direction)
      : _type(type), _direction(direction) {}
  void Transition(engine::Node* oldWindow, engine::Node* newWindow, Action onComplete) override;

 protected:
  VardTransitionType _type;
  VardTransitionDirection _direction;
};

class VardTransitionWithFading final : public VardTransition {
 public:
  using VardTransition::VardTransition;
  void Transition(engine::Node* oldWindow, engine::Node* newWindow, Action onComplete) override;
};

// Shows no animation, but keeps the old window visible for `animationDuration` seconds.
class HideLaterTransition final : public IWindowTransition {
 public:
  explicit HideLaterTransition(float animationDuration) : _animationDuration(animationDuration) {}
  void Transition(engine::Node* oldWindow, engine::Node* newWindow, Action onComplete) override;

 private:
  float _animationDuration;
};

// Add this component to the root node of the window's layout.
class TransitionWindowBehaviour final : public engine::Component {
 public:
  // Fields: content (its position must be 0 0), blackout (optional; an inactive image that covers the
  // content)
  void Describe(engine::Fields& fields) override;
  engine::Node* GetContent() const { return _contentRect.Get(); }
  void PlayContentBlackoutFade(VardTransitionType type, float duration, const base::Curve& curve);
  void DisableBlackout();

 private:
  base::Ref<engine::Node> _contentRect;
  base::Ref<engine::Image> _contentBlackout;
};
using IAnimatedTransitionWindow = TransitionWindowBehaviour;

// Currently unused
struct AnimationUtils {
  static constexpr base::Curve CreateCurve(float x1, float y1, float x2, float y2) {
    return {x1, y1, x2, y2};
  }
};

}  // namespace ui
