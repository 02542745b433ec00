#include "game/screen/pad/chuck_view.h"

#include <algorithm>

namespace game {

void ChuckView::Init(int digitCount, int pageIndex) {
  // A board with 16 digits has 9 of them on its first page, so use the spacing for 9 digits there.
  constexpr int DigitsOnGiantBoard = 16;
  constexpr int DigitsOnItsFirstPage = 9;
  const bool isFirstPageOfGiantBoard = pageIndex == 0 && digitCount == DigitsOnGiantBoard;
  const int settingsKey = isFirstPageOfGiantBoard ? DigitsOnItsFirstPage : digitCount;
  const auto settings = std::ranges::find(_settingsDict, settingsKey, &std::pair<int, ChuckSettings>::first);
  auto* digitButtonRow = node().Get<engine::Row>();
  if (settings == _settingsDict.end() || !digitButtonRow) return;
  engine::LinearLayoutSettings rowSettings = digitButtonRow->Settings();
  rowSettings.padding = settings->second.Padding;
  rowSettings.spacing = settings->second.Spacing;
  digitButtonRow->SetSettings(rowSettings);
}

}  // namespace game
