#include "game/screen/pad/landscape_input_view.h"

#include <cmath>

#include "base/runtime.h"
#include "base/text.h"

namespace game {

void LandscapeInputView::Describe(engine::Fields& fields) {
  InputViewBase::Describe(fields);
  fields("grid", _numbersContainer);
  fields("spacing", _spacing);
  fields("spacingForGiant", _spacingForGiant);
  fields.Optional("bar", _inGameBarCanvas);
}

void LandscapeInputView::CheckNumber(int number) const {
  if (number >= 1 && number <= static_cast<int>(NumberButtons().size())) return;
  base::LogError("LandscapeInputView", base::Format("NumberButton with number \"{0}\" not found!", number));
}

std::vector<engine::OpacityGroup*> LandscapeInputView::GetControls() const {
  std::vector<engine::OpacityGroup*> controls = InputViewBase::GetControls();
  if (_inGameBarCanvas) controls.push_back(_inGameBarCanvas.Get());
  return controls;
}

void LandscapeInputView::OnRectChanged() {
  if (IsInitialized()) ResizeGrid(Model().MaxNumber);
}

void LandscapeInputView::ArrangeNumbers(int digitCount) {
  ResizeGrid(digitCount);
  while (static_cast<int>(NumberButtons().size()) < digitCount) MakeNumber(_numbersContainer->node());
}

void LandscapeInputView::ResizeGrid(int digitCount) {
  if (digitCount == 0) return;
  engine::Grid& grid = *_numbersContainer;
  const int columns = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(digitCount))));
  // Six digits need only two rows of three.
  const int rows = digitCount == 6 ? 2 : columns;
  grid.spacing = columns >= 4 ? _spacingForGiant : _spacing;
  grid.limit = engine::Grid::Limit::Columns;
  grid.count = columns;
  const base::Vec2 totalSpacing =
      grid.spacing * base::Vec2{static_cast<float>(columns - 1), static_cast<float>(rows - 1)};
  const base::Vec2 availableSize = grid.node().Size() - totalSpacing;
  grid.cell = {availableSize.x / static_cast<float>(columns), availableSize.y / static_cast<float>(rows)};
  grid.node().RequestLayout();
}

}  // namespace game
