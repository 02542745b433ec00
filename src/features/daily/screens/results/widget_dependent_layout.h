// Components that adapt the layout of a result screen to whether it shows widgets.
#pragma once

#include "engine/scene/component.h"
#include "ui/device/device_specific.h"

namespace daily {

// Gives its node a different layout size if the screen shows widgets.
class DailyChallengeWinScreenWidgetsDependentLayoutElement final : public ui::DeviceSpecificComponent {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: withWidgets, withoutWidgets
  void SetHasWidgets(bool hasWidgets);

 private:
  void OnAwake() override { SetHasWidgets(_hasWidgets); }
  void OnOrientationChanged(ui::VardScreenOrientation) override { SetHasWidgets(_hasWidgets); }

  ui::DeviceSpecificValue<ui::LayoutElementSettings> _withWidgets;
  ui::DeviceSpecificValue<ui::LayoutElementSettings> _withoutWidgets;
  bool _hasWidgets = false;
};

// An empty space. On tablets, its height depends on the height of the safe area. If the screen shows no
// widgets, this only applies if `withoutWidgetsToo` is true.
class DailyChallengeWinScreenDynamicEmptySpace final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: share, safeArea, withoutWidgetsToo
  void UpdateHeight(bool hasWidgets);

 private:
  ui::DeviceSpecificFloat _heightFraction;
  base::Ref<engine::Node> _safeArea;
  bool _withoutWidgetsToo = false;
};

}  // namespace daily
