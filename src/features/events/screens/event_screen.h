// The full screen of a live event. It comes out of the ground into which the menu has faded, and goes back
// into it.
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
  // Last: the event counts as left before its screen fades.
  void HideLogic(ui::Action onComplete) override;

 private:
  base::Ref<engine::Image> _cover;
  bool _isFadingOut = false;
};

}  // namespace events
