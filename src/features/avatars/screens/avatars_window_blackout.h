// A plain colour over all of a window, behind which its content comes and goes.
#pragma once

#include "engine/draw/image.h"
#include "ui/views/vard_transition.h"

namespace avatars {

// On the root of a window.
class AvatarsWindowBlackout final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // content, blackout

  void SetContentShown(bool isShown) { _content->SetActive(isShown); }
  void SetBlackoutShown(bool isShown) { _blackout->node().SetActive(isShown); }
  void SetBlackoutColor(base::Colour colour) { _blackout->SetColour(colour); }
  engine::Tween GetShowBlackoutTween(float duration);  // from nothing
  // From what it is. Its end switches the blackout off, unless the caller sets an OnComplete of their own.
  engine::Tween GetHideBlackoutTween(float duration);

 private:
  base::Ref<engine::Node> _content;
  base::Ref<engine::Image> _blackout;
};

// Beside a blackout: the window comes out of it and goes back into it.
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

// The blackout of the window that comes, or going back of the one that goes, fades in and out again; its
// content is switched in between. A window without one changes at once.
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
