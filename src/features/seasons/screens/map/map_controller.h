// The map in its scroll view: it builds it, goes to a level or a bridge, and opens a bridge while the player
// watches. It knows nothing of events. Heights count from the foot of the map.
#pragma once

#include "engine/controls/scroll_view.h"
#include "features/seasons/screens/map/map_builder.h"

namespace seasons {

class MapController final : public engine::Component {
 public:
  // scroll, holder (its content), background, visual, scrollDuration and scrollEase (after a bridge has
  // opened)
  void Describe(engine::Fields& fields) override;
  void OnColoursChanged() override;

  void CreateMap(const MapBuildSettings& settings, MapLevel::OnClick onCellClick, bool isTablet,
                 bool isLandscape);
  void Clear();

  engine::Node& Scenery() const { return _background->Scenery(); }
  int LevelsCount() const { return static_cast<int>(_map.Levels.size()); }
  MapLevel& GetLevel(int index) const { return *_map.Levels.at(static_cast<std::size_t>(index)); }
  void SetLevelState(int index, MapLevelStateType state, bool isAnimated = false, ui::Action onDone = {});
  void SetLevelProgress(int index, float progress, MapLevelStateType state);

  MapStageBridge* GetBridgeByIndex(int index) const;  // the one above that stage, or none
  bool IsUnlockAnimation(int bridgeIndex) const { return GetBridgeByIndex(bridgeIndex) != nullptr; }
  bool RunUnlockAnimation(int bridgeIndex, ui::Action onDone);  // false while another one plays

  // To the middle of the view, as far as that stays within the stage. `onDone` follows only an animation.
  void GoToLevel(int index, int stage, bool isAnimated, ui::Action onDone = {});
  void GoToBridge(int stage);  // the one below that stage, at the top of the view
  void OnRotate(ui::VardScreenOrientation orientation, ui::Action onDone);

 private:
  float ViewHeight() const { return _scroll->Viewport().Size().y; }
  float GetBridgeY(int stage) const;
  float ToPercent(float y) const;  // the scroll position at which the view begins there
  void JumpTo(float percent);
  void ScrollPastBridge(const MapStageBridge& bridge, ui::Action onDone);
  void OnScrolled(base::Vec2 position);
  engine::Routine SettleAfterRotation(ui::Action onDone);

  base::Ref<engine::ScrollView> _scroll;
  base::Ref<engine::Node> _holder;
  base::Ref<MapBackgroundController> _background;
  MapVisualSettings _visual;
  float _scrollAnimationDuration = 1.5f;
  engine::Ease _scrollAnimationEase = engine::Ease::InOutCubic;

  BuiltMap _map;
  MapType _type = MapType::WithBackObjects;
  bool _isTablet = false;
  base::Subscription _scrolled;
  engine::Tween _scrolling;
  float _scrollPosition = 0;  // kept through a rotation
  bool _isAnimationPlaying = false;
  bool _isRotation = false;
};

}  // namespace seasons
