// Shows a part of larger content. The player moves the content with a finger or the mouse wheel. It continues
// to move after a flick and springs back at its ends. If the component is disabled, the player can't move the
// content, but code still can.
//
//   _list->SetNormalisedPosition({0, 1});    // moves to the top immediately
//   Listen(_list->Moved, [this](base::Vec2) { _hint->node().SetActive(false); });
#pragma once

#include <optional>

#include "base/signal.h"
#include "engine/input/pointer.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace engine {

class ScrollView : public Component,
                   public IDragPossible,
                   public IDragBegin,
                   public IDrag,
                   public IDragEnd,
                   public IWheel {
 public:
  // Fields: viewport (clips the content; by default this node), content (a node below the viewport),
  // horizontal, vertical, clamped, inertia
  void Describe(Fields& fields) override;
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;
  // Raised with the normalised position after the content has moved or a size has changed, whatever the
  // reason was.
  base::Signal<base::Vec2> Moved;

  // Another component may call these functions to forward a drag that began elsewhere. If several fingers
  // drag, the content follows the one that started last. The others are ignored until they start a new drag.
  void OnDragPossible(Pointer& pointer) override;
  void OnDragBegin(Pointer& pointer) override;
  void OnDrag(Pointer& pointer) override;
  void OnDragEnd(Pointer& pointer) override;
  void OnWheel(Pointer& pointer) override;
  // Call this if drags weren't forwarded for a while. The next movement then starts at the current position
  // of the content and the finger.
  void Grab(const Pointer& pointer);

  Node& Viewport() const;
  Node& Content() const;
  base::Vec2 NormalisedPosition() const;  // x from 0 (left) to 1 (right), y from 0 (bottom) to 1 (top)
  void SetNormalisedPosition(base::Vec2 position);
  void SetContentPosition(base::Vec2 position);
  base::Vec2 Velocity() const { return _velocity; }  // of the content, in units of the viewport per second
  void SetVelocity(base::Vec2 velocity) { _velocity = velocity; }
  void Stop() { _velocity = {}; }  // ends the movement after a flick
  bool isHorizontal = true;
  bool isVertical = true;
  bool isClamped = false;  // if true, the content can't be pulled beyond its ends
  bool hasInertia = true;

 protected:
  // Returns how far the content would be beyond its ends after this move, in units of the viewport.
  base::Vec2 Overshoot(base::Vec2 move) const;
  base::Rect ContentBounds() const;  // in units of the viewport
  void MoveContent(base::Vec2 by);
  void TellMoves();
  bool IsDragging() const { return _finger.has_value(); }
  bool IsDraggedBy(const Pointer& pointer) const { return _finger == pointer.id; }
  void StopDragging() { _finger.reset(); }
  // Whether the content continues to move after a flick and springs back by itself.
  virtual bool SettlesItself() const { return true; }

 private:
  base::Vec2 OnlyFreeAxes(base::Vec2 move) const;
  void MeasureSpeed();
  void Settle(float seconds);

  base::Ref<Node> _viewport;
  base::Ref<Node> _content;
  base::Subscription _layoutWatch;
  base::Vec2 _velocity;
  // The lower left corner of the content when the drag began; `_grabbedPoint` is the finger's position then.
  base::Vec2 _grabbedContent;
  base::Vec2 _grabbedPoint;
  base::Vec2 _lastCorner;  // the lower left corner of the content in the last frame
  base::Rect _reportedContent;
  base::Vec2 _reportedView{-1, -1};
  std::optional<int> _finger;  // the finger that drags the content
};

}  // namespace engine
