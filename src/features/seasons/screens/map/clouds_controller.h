// The two banks of clouds over a bridge. Once that is unlocked they follow the scrolling: closed while it is
// at the top of the screen, parted by the time it has sunk to the bottom.
#pragma once

#include <vector>

#include "engine/draw/image.h"

namespace seasons {

class CloudsController final : public engine::Component {
 public:
  // left, right, the lists transparent and solid (of images), lockedPos, and for phone, tablet and
  // tabletLandscape each: open, top, bottom
  void Describe(engine::Fields& fields) override;

  void SetDevice(bool isTablet, bool isLandscape);
  void SetColors(base::Colour transparent, base::Colour solid);
  void SetState(bool isUnlocked) { _isUnlocked = isUnlocked; }
  // `selfPoint`: the height of the bridge's lower edge in the content.
  void ApplyScrollRectValues(float viewHeight, float contentHeight, float selfPoint);
  void SetPercent(float percent, bool animated);  // the scroll position: 0 at the foot of the map
  void CloseLogic() { _move.Kill(); }

  float GetPos(bool isUnlocked) const { return isUnlocked ? Device().open : _lockedPos; }  // of the left bank
  float TopPercent() const { return _topPercent; }
  float BottomPercent() const { return _bottomPercent; }

 private:
  enum class ViewState { None = 0, Locked = 1, Mid = 2, Unlocked = 3 };
  struct DeviceValues {
    float open = 0;
    float top = 0;  // shares of the screen, from its top, between which they move
    float bottom = 1;
    void Describe(engine::Fields& fields);
  };
  const DeviceValues& Device() const {
    return !_isTablet ? _phone : _isLandscape ? _tabletLandscape : _tablet;
  }
  void MoveBanks(float x, float seconds);

  base::Ref<engine::Node> _cloudsLeft;
  base::Ref<engine::Node> _cloudsRight;
  std::vector<base::Ref<engine::Image>> _transparentClouds;
  std::vector<base::Ref<engine::Image>> _solidClouds;
  float _lockedPos = 0;
  DeviceValues _phone{-72.5f, 0.06f}, _tablet{-100, 0.04f}, _tabletLandscape{-163, 0.04f};

  bool _isUnlocked = false, _isTablet = false, _isLandscape = false;
  ViewState _viewState = ViewState::None;
  float _topPercent = 0, _bottomPercent = 0;
  engine::Tween _move;
};

}  // namespace seasons
