// A button that turns the story book's page. On phones it is a tab at the edge of the screen, on tablets a
// disc beside the book.
#pragma once

#include "engine/canvas/opacity_group.h"
#include "engine/motion/tween.h"
#include "ui/controls/vard_button.h"

namespace book {

class EventsBookStoryScreenPageButton final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: button, group
  ui::VardButton& Button() const { return *_button; }
  void Initialize(bool isPreviousButton);
  // All rectangles are in the coordinates of the parent node.
  void ConfigureLayout(const base::Rect& canvas, const base::Rect& leftPage, const base::Rect& rightPage);

  engine::Sequence CreateAppearanceAnimation();
  engine::Sequence CreateHideAnimation();
  void PlayPressAnimation(bool shouldEmulateClick);
  void StopAnimation() { _currentAnimation.Complete(); }

 private:
  // Animates the button's distance from its normal position. Positive values move it outwards.
  engine::Tween AnimateOffset(float fromOffset, float toOffset, float seconds);
  enum class MoveKind { Appear, Hide };
  engine::Sequence CreateMoveAnimation(MoveKind kind);

  base::Ref<ui::VardButton> _button;
  base::Ref<engine::OpacityGroup> _group;
  bool _isPreviousButton = false;
  base::Vec2 _positionWithoutAnimation;
  engine::Sequence _currentAnimation;
};

}  // namespace book
