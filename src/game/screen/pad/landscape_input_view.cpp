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

void LandscapeInputView::LogIfButtonMissing(int number) const {
  const bool hasButton = number >= 1 && number <= static_cast<int>(NumberButtons().size());
  if (hasButton) return;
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
  engine::GridSettings grid = _numbersContainer->Settings();
  const int columnCount = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(digitCount))));
  constexpr int DigitsForTwoRows = 6;
  constexpr int MinColumnsOfGiantBoard = 4;
  const int rowCount = digitCount == DigitsForTwoRows ? 2 : columnCount;
  grid.spacing = columnCount >= MinColumnsOfGiantBoard ? _spacingForGiant : _spacing;
  grid.limit = engine::GridSettings::Limit::Columns;
  grid.count = columnCount;
  const base::Vec2 gapCounts{static_cast<float>(columnCount - 1), static_cast<float>(rowCount - 1)};
  const base::Vec2 buttonCounts{static_cast<float>(columnCount), static_cast<float>(rowCount)};
  const base::Vec2 sizeWithoutGaps = _numbersContainer->node().Size() - grid.spacing * gapCounts;
  grid.cell = sizeWithoutGaps / buttonCounts;
  _numbersContainer->SetSettings(grid);
}

}  // namespace game
