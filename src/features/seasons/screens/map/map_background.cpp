#include "features/seasons/screens/map/map_background.h"

#include <algorithm>

#include "engine/draw/picture.h"

namespace seasons {

void MapBackgroundController::Describe(engine::Fields& fields) {
  fields("gradientObject", _gradientObject);
  fields("gradient", _gradient);
  fields("picture", _backImage);
  fields("objects", _objects);
}

void MapBackgroundController::Setup(MapType type, const std::string& singleBack) {
  _offset = 0;
  _objects->DestroyChildren();
  _gradientObject->SetActive(type == MapType::WithBackObjects);
  _backImage->node().SetActive(type == MapType::WithBackImage);
  if (type == MapType::WithBackImage) _backImage->SetPicture(singleBack);
  ScalePictureToCoverMap();
}

// Scales the picture so that it covers the whole map and keeps its proportions.
void MapBackgroundController::ScalePictureToCoverMap() {
  const engine::Picture* picture = _backImage->GetPicture();
  if (!picture) return;
  const base::Vec2 size = picture->Pixels().Size();
  const float scale = std::max(node().Size().x / size.x, node().Size().y / size.y);
  _backImage->node().SetSize(size * scale);
}

void MapBackgroundController::SetColours(const MapVisualSettings& visual) {
  _gradient->SetColours(visual.GradientTop, visual.GradientBottom);
  _backImage->SetColour(visual.BackColor);
}

void MapBackgroundController::AddBackgroundElement(MapElementWithBackground& element) {
  if (engine::Node* objects = element.BackgroundObjects()) {
    objects->SetParent(_objects.Get());
    objects->SetAsFirstSibling();  // scenery further down covers the scenery above it
    objects->SetPivot({0.5f, 0});
    objects->SetAnchors({{0.5f, 0}, {0.5f, 0}});
    objects->SetPosition({0, _offset});
  }
  _offset += element.MapElementHeight();
}

}  // namespace seasons
