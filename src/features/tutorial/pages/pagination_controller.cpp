#include "features/tutorial/pages/pagination_controller.h"

namespace tutorial {

void PaginationController::Describe(engine::Fields& fields) {
  fields("dots", _dots);
  fields.Optional("scroll", _scroll);
  fields("button", _button);
}

void PaginationController::OnCreate() {
  if (!_scroll) return;
  _dots->Initialize(Count(), _scroll->CurrentPage());
  Listen(_scroll->PageChanged, [this](int page) { SetToggle(page); });
  Listen(_scroll->PageChangeEnded, [this](int) { _isPressed = false; });
  Listen(_button->Clicked, [this] { OnClick(); });
}

void PaginationController::SetToggle(int index) {
  if (index >= 0 && index < Count()) _dots->SetIndex(index);
}

void PaginationController::OnClick() {
  if (_isPressed || Count() < 2) return;
  const int next = _dots->Index() + _step;
  if (next < 0 || next >= Count()) _step = -_step;
  _isPressed = true;
  _scroll->TurnPage(_step);
}

}  // namespace tutorial
