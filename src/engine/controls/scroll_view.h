// A window onto larger content. A finger drags it, a wheel turns it, and it runs on and springs back by
// itself; disabled, it stays where it is, and code may still move the content.
//
//   _list->SetNormalisedPosition({0, 1});    // to the top, before the call returns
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
  // viewport (clips; none: this node), content (somewhere below it), horizontal, vertical, clamped, inertia
  void Describe(Fields& fields) override;
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;
  // Raised with the normalised position, for drags, code, tweens and layout alike.
  base::Signal<base::Vec2> Moved;

  // May be called by hand, to hand on a drag that began elsewhere. Of several fingers the last one that began
  // to drag moves it, and the others are ignored until they begin again.
  void OnDragPossible(Pointer& pointer) override;
  void OnDragBegin(Pointer& pointer) override;
  void OnDrag(Pointer& pointer) override;
  void OnDragEnd(Pointer& pointer) override;
  void OnWheel(Pointer& pointer) override;
  // For drags that were not handed on for a while: the next step starts where content and finger are now.
  void Grab(const Pointer& pointer);

  Node& Viewport() const;
  Node& Content() const;
  base::Vec2 NormalisedPosition() const;  // x 0 left to 1 right, y 1 top to 0 bottom
  void SetNormalisedPosition(base::Vec2 position);
  void SetContentPosition(base::Vec2 position);
  base::Vec2 Velocity() const { return _velocity; }  // of the content, in the viewport's units a second
  void SetVelocity(base::Vec2 velocity) { _velocity = velocity; }
  void Stop() { _velocity = {}; }  // ends inertia
  bool isHorizontal = true;
  bool isVertical = true;
  bool isClamped = false;  // else elastic ends
  bool hasInertia = true;

 protected:
  // How far the content, moved by that much, would be beyond its ends; in the viewport's units.
  base::Vec2 Overshoot(base::Vec2 move) const;
  base::Rect ContentBounds() const;  // in the viewport's units
  void MoveContent(base::Vec2 by);
  void TellMoves();
  bool IsDragging() const { return _finger.has_value(); }
  bool IsDraggedBy(const Pointer& pointer) const { return _finger == pointer.id; }
  void StopDragging() { _finger.reset(); }
  // Whether it runs on and springs back by itself.
  virtual bool SettlesItself() const { return true; }

 private:
  base::Vec2 OnlyFreeAxes(base::Vec2 move) const;
  void MeasureSpeed();
  void Settle(float seconds);

  base::Ref<Node> _viewport;
  base::Ref<Node> _content;
  base::Subscription _layoutWatch;
  base::Vec2 _velocity;
  base::Vec2 _grabbedContent;  // its lower left corner when it was grabbed, and the finger then
  base::Vec2 _grabbedPoint;
  base::Vec2 _lastCorner;  // in the last frame
  base::Rect _toldContent;
  base::Vec2 _toldView{-1, -1};
  std::optional<int> _finger;  // the one that drags
};

}  // namespace engine
