// The arrow at the lower edge of a list: it says that there is more, and a tap brings that into view.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/controls/scroll_view.h"
#include "engine/motion/tween.h"
#include "ui/controls/vard_button.h"

namespace menu {

class MoreBelowButton final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

  // While it is offered, it is seen whenever something of the list lies below it.
  void Offer(bool isOffered);

 private:
  float LengthBelow() const;
  void Refresh();
  void ScrollOn();

  base::Ref<ui::VardButton> _button;
  base::Ref<engine::OpacityGroup> _group;
  base::Ref<engine::ScrollView> _scroll;
  bool _isOffered = false;
  bool _isShown = false;
  engine::Tween _fade;
};

}  // namespace menu
