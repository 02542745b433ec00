#include "ui/controls/zoomable_pan.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "engine/scene/node.h"

namespace ui {

namespace {
constexpr float MinimumPinchChange = 1e-6f;  // in pixels; ignore smaller changes of the finger distance
constexpr float SmallestPinch = 1;           // in pixels; don't zoom while the fingers are closer than this
constexpr float SmallestMove = 1e-5f;
constexpr float SpringBackTime = 1;
}  // namespace

void ZoomablePan::Describe(engine::Fields& fields) {
  fields.Optional("content", _content);
  fields("minZoom", _minZoom);
  fields("maxZoom", _maxZoom);
  fields("elastic", _elasticPan);
}

void ZoomablePan::SetLimits(float minZoom, float maxZoom) {
  _minZoom = minZoom;
  _maxZoom = maxZoom;
}

void ZoomablePan::ResetZoom() {
  _touches.clear();
  _lastDelta = 0;
  _zoomBegan = false;
  _lastZoom = _content ? _content->Scale().x : 1;
  _springBack.Stop();
}

// --- touches

base::Vec2 ZoomablePan::GetAvgPos() const {
  base::Vec2 sum;
  for (const engine::Pointer* touch : _touches) sum += touch->position;
  return sum / static_cast<float>(_touches.size());
}

void ZoomablePan::OnPointerDown(engine::Pointer& pointer) {
  _touches.push_back(&pointer);
  _springBack.Stop();
  if (_touches.size() >= 2) _lastDelta = (_touches[0]->position - _touches[1]->position).Length();
  _lastAvgPos = GetAvgPos();
}

void ZoomablePan::OnPointerUp(engine::Pointer& pointer) {
  std::erase(_touches, &pointer);
  if (_touches.empty()) {
    if (_elasticPan) _springBack = Start(SpringBack());
    return;
  }
  _lastAvgPos = GetAvgPos();
  // If there were three fingers, the first two may now be a different pair, so measure their distance again.
  if (_touches.size() >= 2) _lastDelta = (_touches[0]->position - _touches[1]->position).Length();
  if (_touches.size() > 1) return;
  _zoomBegan = false;
  ZoomEnd.Invoke();
}

void ZoomablePan::OnUpdate() {
  if (_touches.empty() || !_content) return;
  if (_touches.size() >= 2) UpdateZoom();
  UpdatePan(GetAvgPos());
}

// --- zoom

void ZoomablePan::UpdateZoom() {
  const base::Vec2 first = _touches[0]->position;
  const base::Vec2 second = _touches[1]->position;
  const float delta = (first - second).Length();
  if (std::abs(_lastDelta - delta) < MinimumPinchChange || delta < SmallestPinch) return;
  if (_lastDelta >= SmallestPinch) {
    if (!std::exchange(_zoomBegan, true)) ZoomBegin.Invoke((first + second) / 2);
    SetZoom(delta / _lastDelta * _lastZoom);
  }
  _lastDelta = delta;
}

float ZoomablePan::ZoomValue() const {
  return std::clamp(_lastZoom, _minZoom, _maxZoom);
}

void ZoomablePan::SetZoom(float zoom) {
  const float clamped = std::clamp(zoom, _minZoom, _maxZoom);
  const float applied = _elasticPan ? zoom : clamped;
  // Keep the point under the fingers in place.
  const base::Vec2 fixed = ScreenToWorld(engine(), _lastAvgPos);
  const base::Vec2 position = fixed + (_content->WorldPosition() - fixed) * (applied / _lastZoom);
  _content->SetScale(applied);
  _content->SetWorldPosition(_elasticPan ? position : ClampPanPosition(position, applied));
  _lastZoom = applied;
  Zoom.Invoke(clamped);
}

// --- pan

void ZoomablePan::UpdatePan(base::Vec2 centre) {
  if ((centre - _lastAvgPos).Length() < SmallestMove) return;
  const base::Vec2 move = ScreenToWorld(engine(), centre) - ScreenToWorld(engine(), _lastAvgPos);
  const base::Vec2 position = _content->WorldPosition() + move;
  const base::Vec2 allowed = _elasticPan ? position : ClampPanPosition(position, _lastZoom);
  _content->SetWorldPosition(allowed);
  _lastAvgPos = centre;
  ContentMoved.Invoke(allowed);
}

base::Vec2 ZoomablePan::ClampPanPosition(base::Vec2 position, float zoom) const {
  const base::Vec2 middle = node().WorldPosition();
  if (zoom <= 1) return middle;
  // Calculate in units of this node, separately for each axis. Content that is larger than the node must
  // cover it completely. Smaller content stays centred.
  const base::Rect pan = node().LocalRect();
  const base::Vec2 units = _content->WorldScale() / _content->Scale() * zoom / node().WorldScale();
  const base::Vec2 extent = _content->Size() * units;
  const base::Vec2 pivot = _content->Pivot();
  const auto clamp = [](float place, float from, float to, float size, float pivotAt) {
    // If the content is mirrored along this axis, `size` is negative.
    const float before = size < 0 ? -size * (1 - pivotAt) : size * pivotAt;
    const float after = std::abs(size) - before;
    return std::abs(size) <= to - from ? 0 : std::clamp(place, to - after, from + before);
  };
  const base::Vec2 place = node().WorldTransform().Inverse().Apply(position);
  return node().WorldTransform().Apply({clamp(place.x, pan.x, pan.x + pan.width, extent.x, pivot.x),
                                        clamp(place.y, pan.y, pan.y + pan.height, extent.y, pivot.y)});
}

// Moves the content back within its limits. `fraction` reaches 1 after SpringBackTime, so the content always
// ends up exactly at its target.
engine::Routine ZoomablePan::SpringBack() {
  const float targetZoom = ZoomValue();
  const base::Vec2 target = ClampPanPosition(_content->WorldPosition(), targetZoom);
  float elapsed = 0;
  while (_content &&
         ((_content->WorldPosition() - target).Length() >= SmallestMove || _lastZoom != targetZoom)) {
    elapsed = std::min(elapsed + engine().DeltaTime(), SpringBackTime);
    const float fraction = elapsed / SpringBackTime;
    _lastZoom = base::Lerp(_lastZoom, targetZoom, fraction);
    _content->SetScale(_lastZoom);
    _content->SetWorldPosition(base::Lerp(_content->WorldPosition(), target, fraction));
    co_await engine::NextFrame();
  }
}

}  // namespace ui
