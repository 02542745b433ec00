// The base class for widgets on the win screen. A widget that shows values from WinScreenSettings must
// override Configure().
#pragma once

#include "engine/scene/fields.h"
#include "game/flow/hooks/widget_controller.h"
#include "game/flow/hooks/window_records.h"

namespace menu {

class SettingsDrivenWidget : public game::AbstractWidgetController {
 public:
  void Describe(engine::Fields& fields) override {
    fields("group", _group);
    fields("content", _contentParent);
  }
  // Fills the widget with content. Returns false if there is nothing to show; the widget is then removed.
  virtual bool Configure(const game::WinScreenSettings& /*info*/, ui::Action /*openStatistics*/) {
    return true;
  }

  engine::OpacityGroup& Group() const override { return *_group; }
  engine::Node& ContentParent() const override { return *_contentParent; }
  void Subscribe() override {}
  void Unsubscribe() override {}
  void Show() override { OnShow.Invoke(); }
  void Hide() override { OnHide.Invoke(); }

 private:
  base::Ref<engine::OpacityGroup> _group;
  base::Ref<engine::Node> _contentParent;
};

}  // namespace menu
