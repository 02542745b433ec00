#include "features/daily/screens/results/result_star.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/scene/fields.h"

namespace daily {

void ResultStar::Describe(engine::Fields& fields) {
  fields("fill", _fill);
  fields("preview", _preview);
  fields("sky", _sky);
  fields("rays", _rays);
  fields("light", _light);
  fields.Optional("lake", _lake);
}

void ResultStar::SetProgress(float progress) {
  constexpr float Bottom = 0.1f, Top = 0.915f;  // the lower and upper end of the star within its picture
  _progress = progress;
  const bool isFull = progress >= 1;
  _fill->SetFillAmount(isFull ? 1 : std::lerp(Bottom, Top, progress));
}

float ResultStar::WindowTop() const {
  return _sky->node().WorldCorners()[1].y;
}

void ResultStar::SetRestPosition() {
  _restPosition = node().WorldPosition();
  _sky->CentreOn(node());
  constexpr float RaysWidth = 0.7f;  // a fraction of the sky's width
  const base::Rect sky = _sky->node().LocalRect();
  const float raysCentreY = node().BoundsIn(_sky->node()).Center().y;
  const float raysHeight = std::max(raysCentreY - sky.y, sky.Max().y - raysCentreY);
  _light->SetReach({std::max(raysHeight, sky.width * RaysWidth), raysHeight});
  OnLateUpdate();
}

void ResultStar::OnLateUpdate() {
  if (!_restPosition) return;
  ShrinkWhileLeavingWindow();
  if (_lake) _lake->PlaceBelow(node());
  FadeRaysWhileScrolled();
}

void ResultStar::ShrinkWhileLeavingWindow() {
  constexpr float MinScale = 0.4f;
  const auto corners = node().WorldCorners();
  const float bottom = corners[0].y, top = corners[1].y;
  const float visibleHeight = WindowTop() - bottom;
  const float heightAtScaleZero = (top - bottom) * 2 / 3;
  _preview->SetScale(std::clamp(visibleHeight - heightAtScaleZero, MinScale, 1.0f));
}

void ResultStar::FadeRaysWhileScrolled() {
  constexpr float SmallestVisibleChange = 0.01f;
  _rays->node().SetWorldPosition(node().WorldPosition());
  const float scrolledDistance = std::abs(_restPosition->y - node().WorldPosition().y);
  const float raysAlpha = 1 - std::min(scrolledDistance, 1.0f);
  if (std::abs(raysAlpha - _rays->Alpha()) > SmallestVisibleChange) _rays->SetAlpha(raysAlpha);
}

void ResultStar::ReturnToRestPosition() {
  const auto restPosition = std::exchange(_restPosition, std::nullopt);
  if (!restPosition || node().WorldPosition().y < WindowTop()) return;
  _preview->SetWorldPosition(*restPosition);
  _preview->SetScale(1);
}

}  // namespace daily
