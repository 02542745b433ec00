// Base class for full-screen windows of live events. They fade in from a plain background, and fade out to it
// again.
#pragma once

#include "ui/packs/unused_pictures.h"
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
  void OnUnload() override { ui::FreeUnusedPictures(engine()); }

 private:
  base::Ref<engine::Image> _fadeCover;
  bool _mustFadeOut = false;
};

}  // namespace events
