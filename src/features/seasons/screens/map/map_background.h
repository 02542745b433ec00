// The layer behind the map's path: a gradient or a picture, and the scenery of all pieces of the map.
#pragma once

#include "engine/draw/gradient.h"
#include "features/seasons/screens/map/map_elements.h"

namespace seasons {

class MapBackgroundController final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: gradientObject, gradient, picture, objects
  void OnRectChanged() override { ScalePictureToCoverMap(); }

  void Setup(MapType type, const std::string& singleBack);  // also removes the old scenery
  void SetColours(const MapVisualSettings& visual);
  void AddBackgroundElement(MapElementWithBackground& element);
  engine::Node& Scenery() const { return *_objects; }

 private:
  void ScalePictureToCoverMap();

  base::Ref<engine::Node> _gradientObject;
  base::Ref<engine::Gradient> _gradient;
  base::Ref<engine::Image> _backImage;
  base::Ref<engine::Node> _objects;
  float _offset = 0;
};

}  // namespace seasons
