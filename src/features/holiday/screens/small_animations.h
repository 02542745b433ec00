// The screen's fade-in, and the hand that invites a new player to play.
#pragma once

#include "engine/draw/image.h"
#include "ui/windows/window.h"

namespace holiday {

class EventPreparationScreenAppearAnimation final : public engine::Component, public ui::IShowAnimation {
 public:
  void Describe(engine::Fields& fields) override;  // cover (over all of the screen; it fades away)
  void PlayShow(ui::Action showLogic, ui::Action onComplete) override;
  void SetHeld(bool isHeld);  // meanwhile the cover stays
  bool IsHeld() const { return _isHeld; }

 private:
  base::Ref<engine::Image> _cover;
  engine::Tween _fade;
  bool _isHeld = false;
};

// Its finger presses on its parent's pivot.
class EventPreparationTutorialHand final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // image
  void StartAnimation();
  void StopAnimation();

 private:
  void Reset();

  base::Ref<engine::Image> _image;
  engine::Sequence _pressing;
};

}  // namespace holiday
