// Base class for the full screens of live events. When it opens, it appears from the plain background into
// which the menu has faded. When it closes, it fades into the same background.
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
  // Overrides must call this at the end. The event screen then counts as closed before it fades out.
  void HideLogic(ui::Action onComplete) override;

 private:
  base::Ref<engine::Image> _cover;
  bool _isFadingOut = false;
};

}  // namespace events
