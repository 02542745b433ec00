// The pieces of a map: its path with scenery, and the objects below and above it.
#pragma once

#include "engine/draw/image.h"
#include "features/seasons/screens/map/map_settings.h"
#include "ui/themes/themed_components.h"

namespace seasons {

class MapElementWithBackground : public engine::Component {
 public:
  // Fields: height; optional: scalable, objects, tabletOnly
  void Describe(engine::Fields& fields) override;

  void PlaceOnMap(float y, float pathWidth, bool isTablet);  // `y` is the height of the lower edge
  float MapElementHeight() const { return _height; }         // the pictures may be taller
  // Returns the scenery that belongs to the map's background layer, or null.
  engine::Node* BackgroundObjects() const { return _backgroundObjects.Get(); }

 private:
  float _height = 0;
  base::Ref<engine::Node> _scalableContent;
  base::Ref<engine::Node> _backgroundObjects;
  base::Ref<engine::Node> _tabletOnly;
};

class MapBottomObject final : public MapElementWithBackground {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: top, bottom; plus those of the base class
  void Setup(bool isEnabled, base::Colour top, base::Colour bottom);

 private:
  base::Ref<engine::Image> _imageTop;
  base::Ref<engine::Image> _imageBottom;
};

enum class MapSlotPosition { Left = 0, Right = 1, Bottom = 2 };
constexpr auto NamesOf(MapSlotPosition) {
  using enum MapSlotPosition;
  return base::EnumNames<MapSlotPosition>({{Left, "left"}, {Right, "right"}, {Bottom, "bottom"}});
}

// A picture of scenery beside the path.
class MapNodeBackgroundObject final : public ui::ThemedComponent {
 public:
  // Fields:
  //
  //   image, positioning
  //   phone, tablet, tabletLandscape: the image's x position on each kind of screen
  //   useDifferentOffsets: if false, these x positions are ignored
  void Describe(engine::Fields& fields) override;
  MapSlotPosition Positioning() const { return _positioning; }
  // An empty `sprite` hides the image.
  void Setup(std::string sprite, ui::VardScreenOrientation orientation, bool isPhone);
  void OnRotate(ui::VardScreenOrientation orientation);

 private:
  void OnApply(const ui::ThemeManager&) override { ShowSprite(); }
  void ShowSprite();

  base::Ref<engine::Image> _image;
  MapSlotPosition _positioning = MapSlotPosition::Left;
  bool _useDifferentOffsets = true;
  float _pointsPhone = 0;
  float _pointsTablet = 0;
  float _pointsTabletLandscape = 0;
  std::string _sprite;
  bool _isPhone = true;
};

// A piece of the map's path. It has positions for several levels.
class MapNode final : public MapElementWithBackground {
 public:
  // Fields, in addition to those of the base class. All are lists:
  //
  //   pathImage
  //   holder: the levels' parent nodes, in the order of the path
  //   drop: the same nodes, in the order in which DecreaseCapacity() removes them
  //   slot: the scenery beside the path
  void Describe(engine::Fields& fields) override;

  int LevelsCapacity() const { return static_cast<int>(_levelHolders.size()); }
  void DecreaseCapacity(int capacity);
  const std::vector<base::Ref<engine::Node>>& LevelHolders() const { return _levelHolders; }
  const std::vector<base::Ref<MapNodeBackgroundObject>>& Slots() const { return _slots; }
  void SetPathColor(base::Colour colour);
  void OnOrientationChanged(ui::VardScreenOrientation orientation);

 private:
  std::vector<base::Ref<engine::Image>> _pathImages;
  std::vector<base::Ref<engine::Node>> _levelHolders;
  std::vector<base::Ref<engine::Node>> _removeHoldersOrder;
  std::vector<base::Ref<MapNodeBackgroundObject>> _slots;
};

}  // namespace seasons
