// The dots below the pages of a tutorial. Each tap turns one page: forwards until the last page, and then
// back until the first one.
#pragma once

#include "engine/controls/button.h"
#include "features/tutorial/pages/tutorial_scroll.h"
#include "ui/controls/pagination.h"

namespace tutorial {

class PaginationController final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: dots, scroll, button
  void OnCreate() override;

  int Count() const { return _scroll ? _scroll->PagesCount() : 0; }
  void SetToggle(int index);
  void OnClick();

 private:
  base::Ref<ui::Pagination> _dots;
  base::Ref<TutorialScroll> _scroll;
  base::Ref<engine::Button> _button;
  bool _isPressed = false;  // ignore taps while the page is still moving
  int _step = 1;
};

}  // namespace tutorial
