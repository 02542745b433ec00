// The holiday screen's fade-in animation, and the hand that shows new players where to tap.
#pragma once

#include "engine/draw/image.h"
#include "ui/windows/window.h"

namespace holiday {

class EventPreparationScreenAppearAnimation final : public engine::Component, public ui::IShowAnimation {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: cover (covers the whole screen and fades out)
  void PlayShow(ui::Action showLogic, ui::Action onComplete) override;
  void SetPaused(bool isPaused);  // if true, the cover stays visible
  bool IsPaused() const { return _isPaused; }

 private:
  base::Ref<engine::Image> _cover;
  engine::Tween _fade;
  bool _isPaused = false;
};

// A hand that repeatedly taps on the pivot of its parent node.
class EventPreparationTutorialHand final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: image
  void StartAnimation();
  void StopAnimation();

 private:
  void Reset();

  base::Ref<engine::Image> _image;
  engine::Sequence _pressAnimation;
};

}  // namespace holiday
