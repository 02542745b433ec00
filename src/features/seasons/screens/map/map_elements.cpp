#include "features/seasons/screens/map/map_elements.h"

namespace seasons {

void MapElementWithBackground::Describe(engine::Fields& fields) {
  fields("height", _height);
  fields.Optional("scalable", _scalableContent);
  fields.Optional("objects", _backgroundObjects);
  fields.Optional("tabletOnly", _tabletOnly);
}

void MapElementWithBackground::PlaceOnMap(float y, float pathWidth, bool isTablet) {
  constexpr int InFrontOfBackground = 1;  // and behind all lower pieces
  node().SetSiblingIndex(InFrontOfBackground);
  node().SetPivot({0.5f, 0});
  node().SetAnchors({{0, 0}, {1, 0}});
  node().SetPosition({0, y});
  node().SetSizeDelta({0, node().SizeDelta().y});
  if (_tabletOnly) _tabletOnly->SetActive(isTablet);
  if (_scalableContent) _scalableContent->SetSize(engine::Axis::Horizontal, pathWidth);
}

void MapBottomObject::Describe(engine::Fields& fields) {
  MapElementWithBackground::Describe(fields);
  fields("top", _imageTop);
  fields("bottom", _imageBottom);
}

void MapBottomObject::Setup(bool isEnabled, base::Colour top, base::Colour bottom) {
  _imageTop->SetEnabled(isEnabled);
  _imageTop->SetColour(top);
  _imageBottom->SetEnabled(isEnabled);
  _imageBottom->SetColour(bottom);
}

// --- scenery

void MapNodeBackgroundObject::Describe(engine::Fields& fields) {
  fields("image", _image);
  fields("positioning", _positioning);
  fields("useDifferentOffsets", _useDifferentOffsets);
  fields("phone", _pointsPhone);
  fields("tablet", _pointsTablet);
  fields("tabletLandscape", _pointsTabletLandscape);
}

void MapNodeBackgroundObject::Setup(std::string sprite, ui::VardScreenOrientation orientation, bool isPhone) {
  _sprite = std::move(sprite);
  _isPhone = isPhone;
  ShowSprite();
  OnRotate(orientation);
}

void MapNodeBackgroundObject::ShowSprite() {
  _image->SetEnabled(!_sprite.empty());
  if (_sprite.empty()) return;
  _image->SetPicture(ui::ThemeManager::FindThemedPicture(_sprite));
}

void MapNodeBackgroundObject::OnRotate(ui::VardScreenOrientation orientation) {
  if (!_useDifferentOffsets) return;
  const float portraitX = _isPhone ? _pointsPhone : _pointsTablet;
  const bool isPortrait = ui::HaveCommonOrientation(orientation, ui::VardScreenOrientation::Portrait);
  _image->node().SetX(isPortrait ? portraitX : _pointsTabletLandscape);
}

// --- path

void MapNode::Describe(engine::Fields& fields) {
  MapElementWithBackground::Describe(fields);
  fields("pathImage", _pathImages);
  fields("holder", _levelHolders);
  fields("drop", _removeHoldersOrder);
  fields("slot", _slots);
}

void MapNode::DecreaseCapacity(int capacity) {
  if (capacity < 0 || capacity > LevelsCapacity()) return;
  const auto removedCount = static_cast<std::size_t>(LevelsCapacity() - capacity);
  const auto removalOrder = _removeHoldersOrder.size() >= removedCount ? _removeHoldersOrder : _levelHolders;
  for (std::size_t index = 0; index < removedCount; ++index) std::erase(_levelHolders, removalOrder[index]);
}

void MapNode::SetPathColor(base::Colour colour) {
  for (const base::Ref<engine::Image>& image : _pathImages)
    if (image) image->SetColour(colour);
}

void MapNode::OnOrientationChanged(ui::VardScreenOrientation orientation) {
  for (const base::Ref<MapNodeBackgroundObject>& slot : _slots) slot->OnRotate(orientation);
}

}  // namespace seasons
