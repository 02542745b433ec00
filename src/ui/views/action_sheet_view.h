// The base of sheets from which the player chooses: on phones they rise from the lower edge over a dimmed
// screen, on tablets they pop over the button that they belong to.
//
//   sheet.TargetRect = &newGameButton.node();      // before it is opened; forgotten when it hides
#pragma once

#include "engine/motion/tween.h"
#include "ui/views/base_window_view.h"

namespace engine {
class Image;
}

namespace ui {

class BaseActionSheetView : public BaseWindowView, public IShowAnimation, public IHideAnimation {
 public:
  static constexpr float AnimationDuration = 0.3f;

  // tabletAnimation, content (with an OpacityGroup; at rest its position is 0 0), back (dims the screen)
  void Describe(engine::Fields& fields) override;
  void OnOrientationChanged(VardScreenOrientation orientation) override;
  void PlayShow(Action showLogic, Action onComplete) override;
  void PlayHide(Action hideLogic, Action onComplete) override;

  base::Ref<engine::Node> TargetRect;

 protected:
  void UpdateColor(base::Colour dimmed);  // of the screen behind, for this opening
  // For a sheet with two shapes, before each opening: the one that comes now.
  void UseContent(engine::OpacityGroup& content, bool popsOverTarget);

 private:
  bool PopsOverTarget() const;
  engine::Routine PlaceOnTarget(Action onPlaced);
  void RiseOverTarget(const Action& onComplete);
  void RiseFromEdge(Action onComplete);

  bool _tabletAnimation = false;
  base::Ref<engine::OpacityGroup> _content;
  base::Ref<engine::Image> _back;
  engine::Tween _rise;  // over the target
};

}  // namespace ui
