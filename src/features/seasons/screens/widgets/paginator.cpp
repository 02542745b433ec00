/*
 * Turns taps on one button into forward or backward requests; the dots and the direction follow
 * only when Select() reports the new page.
 */
#include "features/seasons/screens/widgets/paginator.h"

#include <algorithm>

namespace seasons {

void LiveOpsPaginator::Describe(engine::Fields& fields) {
  fields("dots", _dots);
  fields("button", _button);
}

void LiveOpsPaginator::OnCreate() {
  Listen(_button->Clicked, [this] { OnPaginatorClick.Invoke(_isForwardMove); });
}

void LiveOpsPaginator::Configure(int count) {
  _count = count;
  _isForwardMove = true;
  _dots->Initialize(count, 0);
  _button->SetInteractable(count > 1);
}

void LiveOpsPaginator::Select(int index) {
  const bool isFirst = index == 0;
  // With three pages, index 2 switches to backward, 1 keeps the direction, and 0 switches to
  // forward.
  const bool isLast = index == _count - 1;
  if (isFirst) _isForwardMove = true;
  if (isLast) _isForwardMove = false;
  if (_count > 0) _dots->SetIndex(std::min(index, _count - 1));
}

}  // namespace seasons
