// The scrollable map of an event. All heights are measured from the bottom of the map.
#pragma once

#include "engine/controls/scroll_view.h"
#include "features/seasons/screens/map/map_builder.h"

namespace seasons {

class MapController final : public engine::Component {
 public:
  // Fields:
  //
  //   scroll, background, visual
  //   holder: the content of the scroll view
  //   scrollDuration, scrollEase: for scrolling past a bridge that has just been unlocked
  void Describe(engine::Fields& fields) override;
  void OnColoursChanged() override;

  void CreateMap(const MapBuildSettings& settings, MapLevel::OnClick onCellClick, bool isTablet,
                 bool isLandscape);
  void Clear();

  engine::Node& Scenery() const { return _background->Scenery(); }
  int LevelsCount() const { return static_cast<int>(_map.Levels.size()); }
  MapLevel& GetLevel(int index) const { return *_map.Levels.at(static_cast<std::size_t>(index)); }
  void SetLevelState(int index, MapLevelStateType state, bool isAnimated = false, ui::Action onDone = {});
  // Adds a progress ring to the current level if it has been started. Call this only once for each map.
  void SetLevelProgress(int index, float progress, MapLevelStateType state);

  MapStageBridge* GetBridgeByIndex(int index) const;  // the bridge above stage `index`, or null
  // Returns true if there is a bridge that can be unlocked with an animation.
  bool IsUnlockAnimation(int bridgeIndex) const { return GetBridgeByIndex(bridgeIndex) != nullptr; }
  bool RunUnlockAnimation(int bridgeIndex, ui::Action onDone);  // false if another animation is playing

  // Scrolls the level to the middle of the view, or as close to it as possible without showing other stages.
  // The last level is shown further down.
  // `onAnimationDone` is only called if the scrolling is animated.
  void GoToLevel(int index, int stage, bool isAnimated, ui::Action onAnimationDone = {});
  // Scrolls until the bridge below `stage` is at the top of the view.
  void GoToBridge(int stage);
  void OnRotate(ui::VardScreenOrientation orientation, ui::Action onDone);

 private:
  float ViewHeight() const { return _scroll->Viewport().Size().y; }
  float GetBridgeY(int stage) const;
  float ToScrollPosition(float y) const;  // scroll position at which `y` is the lower edge of the view
  void SetScrollPosition(float scrollPosition);
  void ScrollPastBridge(const MapStageBridge& bridge, ui::Action onDone);
  void OnScrolled(base::Vec2 position);
  engine::Routine FinishRotation(ui::Action onDone);

  base::Ref<engine::ScrollView> _scroll;
  base::Ref<engine::Node> _holder;
  base::Ref<MapBackgroundController> _background;
  MapVisualSettings _visualSettings;
  float _scrollAnimationDuration = 1.5f;
  engine::Ease _scrollAnimationEase = engine::Ease::InOutCubic;

  BuiltMap _map;
  MapType _type = MapType::WithBackObjects;
  bool _isTablet = false;
  base::Subscription _scrollSubscription;
  engine::Tween _scrollAnimation;
  float _scrollPosition = 0;  // restored after a rotation
  bool _isAnimationPlaying = false;
  bool _isRotation = false;
};

}  // namespace seasons
