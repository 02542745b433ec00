// The lower end of a list of widgets, where they disappear while the player scrolls. If more widgets follow,
// an arrow appears. Tapping it scrolls down.
#pragma once

#include <vector>

#include "engine/canvas/opacity_group.h"
#include "engine/controls/scroll_view.h"
#include "engine/draw/mask.h"
#include "game/flow/hooks/widget_controller.h"
#include "ui/controls/vard_button.h"

namespace menu {

class ListEnd final : public engine::Component {
 public:
  // Fields: scroll, mask (hides the widgets below the list), button, arrow (appears together with the last
  // widget)
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;
  void OnLateUpdate() override;

 private:
  std::vector<game::AbstractWidgetController*> FindWidgets() const;
  float ScrollableHeight() const;
  float FindScrollDistance() const;
  void ScrollDown();

  base::Ref<engine::ScrollView> _scroll;
  base::Ref<engine::Mask> _mask;
  base::Ref<ui::VardButton> _button;
  base::Ref<engine::OpacityGroup> _arrow;
};

}  // namespace menu
