// A solid-colour overlay that hides a window's content while the window appears or disappears.
#pragma once

#include "engine/draw/image.h"
#include "ui/transitions/vard_transition.h"

namespace avatars {

// Add this component to the root node of a window.
class AvatarsWindowBlackout final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: content, blackout

  void SetContentShown(bool isShown) { _content->SetActive(isShown); }
  void SetBlackoutShown(bool isShown) { _blackout->node().SetActive(isShown); }
  void SetBlackoutColor(base::Colour colour) { _blackout->SetColour(colour); }
  engine::Tween GetShowBlackoutTween(float duration);  // starts fully transparent
  // Starts with the current opacity. The blackout is turned off at the end, unless the caller sets another
  // OnComplete callback.
  engine::Tween GetHideBlackoutTween(float duration);

 private:
  base::Ref<engine::Node> _content;
  base::Ref<engine::Image> _blackout;
};

// Reveals a window by fading out the blackout that covers it, and hides the window by fading the blackout in
// again.
class AvatarsScreenAnimation final : public engine::Component,
                                     public ui::IShowAnimation,
                                     public ui::IHideAnimation {
 public:
  void Describe(engine::Fields& fields) override { fields("blackout", _blackout); }
  void PlayShow(ui::Action showLogic, ui::Action onComplete) override;
  void PlayHide(ui::Action hideLogic, ui::Action onComplete) override;

 private:
  base::Ref<AvatarsWindowBlackout> _blackout;
  engine::Tween _tween;
};

// Switches between two windows behind a blackout that fades in and out again.
class AvatarsWindowTransitionWithBlackout final : public ui::IWindowTransition {
 public:
  AvatarsWindowTransitionWithBlackout(ui::VardTransitionType type, base::Colour blackoutColor, float duration)
      : _type(type), _blackoutColor(blackoutColor), _halfDuration(duration / 2) {}
  void Transition(engine::Node* oldWindow, engine::Node* newWindow, ui::Action onComplete) override;

 private:
  ui::VardTransitionType _type;
  base::Colour _blackoutColor;
  float _halfDuration;
  engine::Sequence _sequence;
};

}  // namespace avatars
