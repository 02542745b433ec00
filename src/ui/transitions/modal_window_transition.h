// Transitions for windows that tablets show as cards over a dimmed screen, such as the options. With `New`,
// the card rises from the bottom. With `Change`, it slides in from the right and covers the previous one.
//
//   manager.Open<OptionsController>(/*isPopup*/ false,
//                                   std::make_shared<ModalWindowTransition>(Forward, ModalOpenType::New));
//   manager.Back(std::make_shared<ModalWindowTransition>(Back, ModalOpenType::New));
#pragma once

#include "ui/transitions/vard_transition.h"

namespace engine {
class Graphic;
class Mask;
class OpacityGroup;
}  // namespace engine

namespace ui {

enum class ModalOpenType { New = 0, Change = 1 };

class ModalWindowTransition final : public IWindowTransition {
 public:
  static constexpr float AnimationDuration = 0.3f;
  static constexpr float NavigationBarColorChangedDuration = 0.15f;
  static constexpr float NavigationBarColorChangedDelay = 0.15f;
  static constexpr float ScaleFactor = 0.95f;
  static constexpr float Offset = 12;

  ModalWindowTransition(VardTransitionType type, ModalOpenType openType) : _type(type), _openType(openType) {}
  void Transition(engine::Node* oldWindow, engine::Node* newWindow, Action onComplete) override;

 private:
  VardTransitionType _type;
  ModalOpenType _openType;
};

// Lets a window appear as a card in front of a dimmed screen. Add this component to the root node of the
// window's layout.
class ModalWindowBehaviour final : public engine::Component {
 public:
  // Fields:
  //   content: the node of the card; its position must be 0 0
  //   contentBlackout: darkens the card while another one slides over it from the right
  //   fullBlackout: darkens the card when another one rises in front of it
  //   background: dims the screen
  //   mask, maskGraphic
  void Describe(engine::Fields& fields) override;
  void OnDisable() override;

  engine::Node* GetContent() const { return _contentRect.Get(); }
  void PlayBackgroundFade(VardTransitionType type, float duration, const base::Curve& curve);
  void DisableBackground();
  void EnableBackground();
  void PlayModalFullBlackout(VardTransitionType type, float duration, const base::Curve& curve);
  void PlayModalContentBlackout(VardTransitionType type, float duration, const base::Curve& curve);
  void SetMask(bool isOn);

 private:
  base::Ref<engine::Node> _contentRect;
  base::Ref<engine::OpacityGroup> _modalContentBlackout;
  base::Ref<engine::OpacityGroup> _modalFullBlackout;
  base::Ref<engine::Graphic> _background;
  base::Ref<engine::Mask> _mask;
  base::Ref<engine::Graphic> _maskGraphic;
};
using IAnimatedModalWindow = ModalWindowBehaviour;

}  // namespace ui
