// Base class for the full screens of live events. The menu fades out to a plain background, from which the
// event screen then fades in. When the event screen closes, it fades out to the same background.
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
  // Overrides must call this last, so that the event screen counts as closed before it starts to fade out.
  void HideLogic(ui::Action onComplete) override;

 private:
  base::Ref<engine::Image> _cover;
  bool _isFadingOut = false;
};

}  // namespace events
