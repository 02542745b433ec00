#include "ui/device/placing.h"

#include "core/device/screen_utils.h"
#include "ui/device/follow_size.h"

namespace ui {

// --- CenterRectTransform

void CenterRectTransform::Describe(engine::Fields& fields) {
  fields("topBorder", _topBorder);
  fields("bottomBorder", _bottomBorder);
}

void CenterRectTransform::CenterBetweenBorders() {
  const engine::Node* parent = node().Parent();
  if (!_topBorder || !_bottomBorder || !parent) return;
  const float lowerEdge = _bottomBorder->BoundsIn(*parent).Max().y;
  const float upperEdge = _topBorder->BoundsIn(*parent).y;
  const base::Vec2 edges{lowerEdge, upperEdge};
  constexpr float MinimumChange = 0.01f;
  if ((edges - _lastEdges).Length() < MinimumChange) return;
  _lastEdges = edges;
  node().SetLocalPosition({node().LocalPosition().x, (lowerEdge + upperEdge) / 2});
}

// --- PercentOfParentHeight

void PercentOfParentHeight::Describe(engine::Fields& fields) {
  fields("percent", _percent);
  fields.Optional("safeArea", _safeArea);
  fields("changeOnLandscape", _changeOnLandscape);
  fields("percentOnLandscape", _percentOnLandscape);
}

void PercentOfParentHeight::OnCreate() {
  ListenToParentSize(*this, [this] { UpdatePosition(); });
  if (_safeArea) Listen(_safeArea->Applied, [this] { UpdatePosition(); });
}

void PercentOfParentHeight::SetPercent(float percent) {
  _percent = percent;
  UpdatePosition();
}

void PercentOfParentHeight::SetPercentOnLandscape(float percent) {
  _percentOnLandscape = percent;
  UpdatePosition();
}
void PercentOfParentHeight::SetChangeOnLandscape(bool changes) {
  _changeOnLandscape = changes;
  UpdatePosition();
}

void PercentOfParentHeight::UpdatePosition() {
  const engine::Node* parent = node().Parent();
  if (!IsCreated() || !parent) return;
  const bool usesLandscapePercent = _changeOnLandscape && core::ScreenUtils::IsLandscape();
  const float percent = usesLandscapePercent ? _percentOnLandscape : _percent;
  const float height = parent->Size().y;
  const engine::Node* bottomStrip = _safeArea && _safeArea->IsApplied() ? _safeArea->Bottom() : nullptr;
  const float bottomMargin = bottomStrip ? bottomStrip->Size().y : 0;
  const float distanceFromBottom = percent * height / 100 + bottomMargin;
  const float anchorY = height * node().GetAnchors().min.y;
  node().SetY(distanceFromBottom - anchorY);
}

}  // namespace ui
