// The opening of the win screen, up to the confetti: the board flies in, or what a feature celebrates grows.
// Prepared when the window opens; it goes on when no advertisement is in the way.
#pragma once

#include <memory>

#include "engine/canvas/canvas.h"
#include "engine/motion/tween.h"
#include "engine/text/text.h"
#include "ui/windows/window.h"

namespace menu {

class WinGameFieldRoot;
class WinScreenRaysView;
class WinScreenView;

class WinScreenAnimationDataProvider final : public engine::Component {
 public:
  // contentScroll, shadow, background, buttons, title, bestScore, rays
  void Describe(engine::Fields& fields) override;

  base::Ref<engine::Node> ContentScroll;
  base::Ref<engine::OpacityGroup> Shadow;  // of the board
  base::Ref<engine::OpacityGroup> BgCanvas;
  base::Ref<engine::OpacityGroup> ButtonsCanvas;
  base::Ref<engine::Text> TitleText;
  base::Ref<engine::OpacityGroup> BestScoreGroup;
  base::Ref<WinScreenRaysView> Rays;
  base::Curve CurveWin{0.64f, 0.04f, 0.35f, 1};
};

class IWinScreenAnimationFlow {
 public:
  virtual ~IWinScreenAnimationFlow() = default;  // ends its tweens
  virtual void Prepare() = 0;
  virtual void Animate() = 0;
};

// The one for what stands above the widgets.
std::unique_ptr<IWinScreenAnimationFlow> MakeWinAnimation(WinScreenView& view,
                                                          WinScreenAnimationDataProvider& data,
                                                          WinGameFieldRoot* root, ui::Action onDone);

}  // namespace menu
