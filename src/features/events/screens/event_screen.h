// Base class for full-screen windows of live events. They fade in from a plain background, and fade out to it
// again.
//
// The window manager may recreate such a screen after closing a window above it. The recreated screen has no
// event. It stays empty, and closes itself in the next frame.
#pragma once

#include "ui/packs/unused_pictures.h"
#include "ui/windows/window_view_controller.h"

namespace engine {
class Image;
}

namespace events {

class EventInstance;

class EventScreen : public ui::AbstractWindowViewController {
 public:
  void Hide(bool beforePopup, bool playAnimation, ui::Action onComplete) final;
  bool OnBackKey() final;

 protected:
  virtual const EventInstance* FindEvent() const = 0;  // null if the screen was recreated

  // These functions are only called if there is an event. Except for HideEvent(), they aren't called after
  // the event was retired.
  virtual void ShowEvent() = 0;
  virtual void HideEvent() = 0;         // called before the screen fades out
  virtual void SubscribeToButtons() {}  // called when the screen begins to accept input
  virtual void OnReady() = 0;           // called one frame later; from then on, popups can be opened
  virtual void OnBackButton() = 0;      // called when the player presses the back key

  // Calls OnReady() in the next frame, unless the screen is covered by then.
  engine::Routine ContinueInNextFrame();

 private:
  void OnInit() final;
  void ShowLogic(ui::Action onComplete) final;
  void HideLogic(ui::Action onComplete) final;
  void OnUnload() final { ui::FreeUnusedPictures(engine()); }
  void OnSubscribe() final;
  bool HasRunningEvent() const;

  base::Ref<engine::Image> _fadeCover;
  bool _mustFadeOut = false;
};

}  // namespace events
