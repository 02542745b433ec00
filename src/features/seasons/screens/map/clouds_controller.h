// Two banks of clouds that cover a bridge on the map. Once the bridge is unlocked, they open as the player
// scrolls towards it.
#pragma once

#include <vector>

#include "engine/draw/image.h"

namespace seasons {

class CloudsController final : public engine::Component {
 public:
  // Fields:
  //
  //   left, right: the two banks of clouds
  //   transparent, solid: lists of images
  //   lockedPos: x position of the left bank while the bridge is locked
  //   phone, tablet, tabletLandscape: groups with the fields open, top and bottom
  void Describe(engine::Fields& fields) override;

  void SetDevice(bool isTablet, bool isLandscape);
  void SetColors(base::Colour transparent, base::Colour solid);
  void SetState(bool isUnlocked) { _isUnlocked = isUnlocked; }
  // `selfPoint` is the height of the bridge's lower edge on the map.
  void ApplyScrollRectValues(float viewHeight, float contentHeight, float selfPoint);
  // `scrollPosition` ranges from 0 (bottom of the map) to 1.
  void SetPercent(float scrollPosition, bool isAnimated);
  void CloseLogic() { _moveAnimation.Kill(); }

  // Returns the x position of the left bank. The right bank is its mirror image.
  float GetPos(bool isUnlocked) const { return isUnlocked ? Device().open : _lockedPos; }
  // If the bridge is unlocked, the clouds depend on how far the player has scrolled up. They are closed at
  // scroll positions below ClosedBelow(), completely open above OpenAbove(), and partly open in between.
  float ClosedBelow() const { return _topPercent; }
  float OpenAbove() const { return _bottomPercent; }

 private:
  enum class ViewState { None = 0, Locked = 1, PartlyOpen = 2, Unlocked = 3 };
  struct DeviceValues {
    float open = 0;
    // The clouds move while the bridge is between these positions on the screen (0 is the top edge, 1 the
    // bottom edge).
    float top = 0;
    float bottom = 1;
    void Describe(engine::Fields& fields);
  };
  const DeviceValues& Device() const {
    if (!_isTablet) return _phone;
    return _isLandscape ? _tabletLandscape : _tablet;
  }
  ViewState GetViewState(float scrollPosition) const;
  void MoveClouds(float x, float seconds);

  base::Ref<engine::Node> _cloudsLeft;
  base::Ref<engine::Node> _cloudsRight;
  std::vector<base::Ref<engine::Image>> _transparentClouds;
  std::vector<base::Ref<engine::Image>> _solidClouds;
  float _lockedPos = 0;
  DeviceValues _phone{-72.5f, 0.06f}, _tablet{-100, 0.04f}, _tabletLandscape{-163, 0.04f};

  bool _isUnlocked = false, _isTablet = false, _isLandscape = false;
  ViewState _viewState = ViewState::None;
  // The scroll positions at which the bridge reaches DeviceValues::top and DeviceValues::bottom.
  float _topPercent = 0, _bottomPercent = 0;
  engine::Tween _moveAnimation;
};

}  // namespace seasons
