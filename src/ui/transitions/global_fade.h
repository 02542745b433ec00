// An overlay that covers the whole screen while the scene changes.
//
//   GlobalFade::Instance()->Show([&] { scenes.Load("Menu"); });  // the new scene then calls Hide()
//
// Every Show needs a Hide. Fades can't be cancelled: each one plays to its end and then calls its callback.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "ui/windows/window.h"

namespace engine {
class Image;
}

namespace ui {

class GlobalFade final : public engine::Component {
 public:
  static constexpr float DurationShow = 0.25f;
  static constexpr float DurationHide = 0.25f;
  void Describe(engine::Fields& fields) override;  // Fields: overlay (an inactive image), color

  // Call this once in the scene that contains the overlay, which then survives all scene changes.
  void Init();
  static GlobalFade* Instance();  // of the running game; null before Init

  // Calls IsShowing() for the overlay of the running game. Returns false before Init.
  static bool IsCoveringScreen() { return Instance() && Instance()->IsShowing(); }

  bool IsShowing() const { return _isShowing; }
  void Show(Action onComplete = {});
  void Hide(Action onComplete = {});
  void ShowInstant();

 private:
  void ShowOverlay(float alpha);

  base::Ref<engine::Image> _overlay;
  base::Colour _fadeColour;  // used by the next Show or Hide
  bool _isShowing = false;
};

}  // namespace ui
