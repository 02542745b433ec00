// The base class for selection sheets. On phones, the sheet slides up from the bottom edge. On tablets, it
// can also appear over the button that opened it.
//
//   sheet.TargetRect = &newGameButton.node();  // set it before each opening
#pragma once

#include "engine/motion/tween.h"
#include "ui/windows/base_window_view.h"

namespace engine {
class Image;
}

namespace ui {

class BaseActionSheetView : public BaseWindowView, public IShowAnimation, public IHideAnimation {
 public:
  static constexpr float AnimationDuration = 0.3f;

  // Fields: tabletAnimation, content (an OpacityGroup; its position must be 0 0), back (dims the screen);
  // plus those of BaseWindowView
  void Describe(engine::Fields& fields) override;
  void OnOrientationChanged(VardScreenOrientation orientation) override;
  void PlayShow(Action showLogic, Action onComplete) override;
  void PlayHide(Action hideLogic, Action onComplete) override;

  base::Ref<engine::Node> TargetRect;

 protected:
  void UpdateColor(base::Colour dimmingColour);  // sets the colour that dims the screen
  // For sheets with two designs, which don't set the fields `content` and `back`: chooses the design to show
  // when the sheet opens next.
  void UseContent(engine::OpacityGroup& content, engine::Image& back, bool appearsOverTarget);
  virtual void OnMovedToTarget() {}  // is also called after each rotation of the device

 private:
  bool AppearsOverTarget() const;
  engine::Routine MoveToTarget(Action onMoved);
  void PlayRiseOverTarget(const Action& onComplete);
  void PlayRiseFromEdge(Action onComplete);
  void RestoreAfterHiding(base::Vec2 position);

  bool _tabletAnimation = false;
  base::Ref<engine::OpacityGroup> _content;
  base::Ref<engine::Image> _back;
  engine::Tween _riseAnimation;  // the animation of a sheet that appears over its target
};

}  // namespace ui
