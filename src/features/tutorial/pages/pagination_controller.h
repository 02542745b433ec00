// The dots below the rules. All of them are one button, which walks to the last page and back to the first.
#pragma once

#include "features/tutorial/pages/tutorial_scroll.h"
#include "ui/controls/pagination.h"

namespace tutorial {

class PaginationController final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // dots, scroll, button
  void OnCreate() override;

  int Count() const { return _scroll ? _scroll->PagesCount() : 0; }
  void SetToggle(int index);
  void OnClick();

 private:
  base::Ref<ui::Pagination> _dots;
  base::Ref<TutorialScroll> _scroll;
  base::Ref<engine::Button> _button;
  bool _isPressed = false;  // its move is running
  int _step = 1;
};

}  // namespace tutorial
