// Gives the canvas of its node the reference size for the device and how it is held.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace ui {

class CanvasScalerUtil final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // phone, phoneLandscape, tablet, tabletLandscape
  void OnCreate() override { ApplyReferenceResolution(); }
  void ApplyReferenceResolution();

 private:
  base::Vec2 _phone{375, 667};
  base::Vec2 _phoneLandscape{667, 375};
  base::Vec2 _tablet{768, 1024};
  base::Vec2 _tabletLandscape{1024, 768};
};

}  // namespace ui
