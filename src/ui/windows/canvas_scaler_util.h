// Sets a canvas's reference size depending on the device type and the screen orientation.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace ui {

class CanvasScalerUtil final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: phone, phoneLandscape, tablet, tabletLandscape
  void OnCreate() override { ApplyReferenceResolution(); }
  void ApplyReferenceResolution();

 private:
  base::Vec2 _phone{375, 667};
  base::Vec2 _phoneLandscape{667, 375};
  base::Vec2 _tablet{768, 1024};
  base::Vec2 _tabletLandscape{1024, 768};
};

}  // namespace ui
