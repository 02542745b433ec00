// Creates the tab bar of the main menu. There are two layouts, one with the "Me" tab and one without it.
#pragma once

#include "engine/scene/layout.h"
#include "ui/controls/tab_bar_controller.h"

namespace menu {

class TabBarResolver final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override {
    fields("container", _container);
    fields("tabBar", _blueprint);
    fields("tabBarWithMe", _blueprintWithMe);
  }
  // Replaces the previous tab bar, if there is one.
  void Init(bool isMeEnabled) {
    if (_active) _active->node().Destroy();
    _active = (isMeEnabled ? _blueprintWithMe : _blueprint).Make<ui::TabBarController>(*_container);
  }
  ui::TabBarController& Active() const { return *_active; }

 private:
  base::Ref<engine::Node> _container;
  engine::Template _blueprint;
  engine::Template _blueprintWithMe;
  base::Ref<ui::TabBarController> _active;
};

}  // namespace menu
