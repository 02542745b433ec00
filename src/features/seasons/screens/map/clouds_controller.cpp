#include "features/seasons/screens/map/clouds_controller.h"

#include <algorithm>

#include "engine/motion/animate.h"

namespace seasons {

void CloudsController::DeviceValues::Describe(engine::Fields& fields) {
  fields("open", open);
  fields("top", top);
  fields("bottom", bottom);
}

void CloudsController::Describe(engine::Fields& fields) {
  fields("left", _cloudsLeft);
  fields("right", _cloudsRight);
  fields("transparent", _transparentClouds);
  fields("solid", _solidClouds);
  fields("lockedPos", _lockedPos);
  fields("phone", _phone);
  fields("tablet", _tablet);
  fields("tabletLandscape", _tabletLandscape);
}

void CloudsController::SetDevice(bool isTablet, bool isLandscape) {
  _isTablet = isTablet;
  _isLandscape = isLandscape;
  _viewState = ViewState::None;
}

void CloudsController::SetColors(base::Colour transparent, base::Colour solid) {
  for (const base::Ref<engine::Image>& cloud : _transparentClouds) cloud->SetColour(transparent);
  for (const base::Ref<engine::Image>& cloud : _solidClouds) cloud->SetColour(solid);
}

void CloudsController::ApplyScrollRectValues(float viewHeight, float contentHeight, float selfPoint) {
  const float scrollRange = std::max(contentHeight - viewHeight, 1.0f);
  _topPercent = (selfPoint - viewHeight + Device().top * viewHeight) / scrollRange;
  _bottomPercent = (selfPoint - viewHeight + Device().bottom * viewHeight) / scrollRange;
}

CloudsController::ViewState CloudsController::GetViewState(float scrollPosition) const {
  if (scrollPosition > _bottomPercent) return ViewState::Unlocked;
  if (scrollPosition < _topPercent) return ViewState::Locked;
  return ViewState::PartlyOpen;
}

void CloudsController::SetPercent(float scrollPosition, bool isAnimated) {
  constexpr float JumpTime = 0.01f;
  constexpr float FollowTime = 0.1f;
  if (!_isUnlocked) return;
  const ViewState previousState = _viewState;
  _viewState = GetViewState(scrollPosition);
  const bool mustMove = _viewState != previousState || _viewState == ViewState::PartlyOpen;
  if (!mustMove) return;
  constexpr bool IsOpen = true, IsClosed = false;
  const float openX = GetPos(IsOpen);
  const float closedX = GetPos(IsClosed);
  if (_viewState == ViewState::Unlocked) return MoveClouds(openX, isAnimated ? JumpTime : 0);
  if (_viewState == ViewState::Locked) return MoveClouds(closedX, JumpTime);
  const float scrollRange = _topPercent - _bottomPercent;
  const float closedFraction = scrollRange == 0 ? 0 : (scrollPosition - _bottomPercent) / scrollRange;
  MoveClouds(openX + closedFraction * (closedX - openX), FollowTime);
}

void CloudsController::MoveClouds(float x, float seconds) {
  const auto setPositions = [this](float left) {
    _cloudsLeft->SetX(left);
    _cloudsRight->SetX(-left);
  };
  _moveAnimation.Complete();
  if (seconds <= 0) return setPositions(x);
  _moveAnimation = engine::Animate(*this, _cloudsLeft->Position().x, x, seconds, setPositions).SetUnscaled();
}

}  // namespace seasons
