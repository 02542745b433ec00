#include "features/math/screens/draggable_element.h"

#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace math {

namespace {
constexpr float LongPress = 0.2f;  // seconds
constexpr float DampCoef = 0.05f;  // seconds in which it nearly catches up
}  // namespace

void DraggableElement::Describe(engine::Fields& fields) {
  fields("offset", _dragOffset);
}

void DraggableElement::OnPointerDown(engine::Pointer& pointer) {
  _wasCarried = false;
  _lift = pointer.id == engine::Input::Mouse ? base::Vec2() : _dragOffset;
  _longPress.Kill();
  _longPress = After(LongPress, [this, pixels = pointer.position] { Grab(pixels); });
}

void DraggableElement::OnDragBegin(engine::Pointer& pointer) {
  Grab(pointer.position);
  _wasCarried = true;
}

void DraggableElement::OnPointerUp(engine::Pointer& pointer) {
  const bool isSlowTap = _isGrab && !_wasCarried && !pointer.isCancelled;
  if (_isGrab) pointer.isClick = false;
  Release();
  if (isSlowTap) TappedSlowly.Invoke();
}

void DraggableElement::Grab(base::Vec2 pixels) {
  _longPress.Kill();
  if (std::exchange(_isGrab, true)) return;
  DragStarted.Invoke();
  MoveTo(pixels);
  Start(Follow());
}

void DraggableElement::MoveTo(base::Vec2 pixels) {
  _targetPos = engine::ScreenToLocal(*node().Parent(), pixels) + _lift;
}

base::Vec2 DraggableElement::PointerPosition() const {
  return node().Parent()->World().Apply(_targetPos - _lift);
}

// A critically damped spring, solved exactly for the length of each frame.
engine::Routine DraggableElement::Follow() {
  constexpr float Stiffness = 2 / DampCoef;
  for (base::Vec2 velocity;; co_await engine::NextFrame()) {
    const base::Vec2 distance = node().LocalPosition() - _targetPos;
    if (distance.Length() <= 0.01f) continue;
    const float time = engine().DeltaTime();
    const float decay = std::exp(-Stiffness * time);
    const base::Vec2 push = (velocity + distance * Stiffness) * time;
    velocity = (velocity - push * Stiffness) * decay;
    node().SetLocalPosition(_targetPos + (distance + push) * decay);
  }
}

void DraggableElement::Release() {
  _longPress.Kill();
  if (!std::exchange(_isGrab, false)) return;
  StopRoutines();
  node().SetLocalPosition(_targetPos);
  DragEnded.Invoke();
}

}  // namespace math
