// The background of the holiday scene.
#pragma once

#include "engine/draw/image.h"
#include "features/holiday/rules/field_settings.h"

namespace holiday {

class EventPreparationField final : public engine::Component {
 public:
  // Fields: centre, left, right. The pivots of `left` and `right` are at the edge that touches the centre.
  void Describe(engine::Fields& fields) override;
  void OnRectChanged() override { ConfigureFieldLayout(); }

  void Init(const EventPreparationFieldSettings& settings, const EventPreparationFieldTabletSettings& sides);
  void SetMaterial(const std::shared_ptr<engine::Material>& material);
  base::Signal<> LayoutChanged;

  float BgScaleFactor() const { return _scale; }  // canvas units per unit of the background picture
  base::Vec2 CentreSize() const { return _centre->node().Size(); }
  base::Vec2 LandscapeSize() const { return _landscapeSize * _scale; }

 private:
  void ConfigureFieldLayout();

  base::Ref<engine::Image> _centre;
  base::Ref<engine::Image> _left;
  base::Ref<engine::Image> _right;
  base::Vec2 _landscapeSize;
  float _scale = 1;
};

}  // namespace holiday
