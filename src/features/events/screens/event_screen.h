// Base class for full-screen windows of live events. The menu fades out to a plain background, and the event
// screen fades in from it. When the event screen closes, it fades out to the same background.
#pragma once

#include "ui/windows/window_view_controller.h"

namespace engine {
class Image;
}

namespace events {

class EventScreen : public ui::AbstractWindowViewController {
 public:
  void Hide(bool beforePopup, bool playAnimation, ui::Action onComplete) override;

 protected:
  void OnInit() override;
  void ShowLogic(ui::Action onComplete) override;
  // Overrides must first mark the event screen as closed, and then call this function, which starts to fade
  // it out.
  void HideLogic(ui::Action onComplete) override;

 private:
  base::Ref<engine::Image> _fadeCover;
  bool _isFadingOut = false;
};

}  // namespace events
