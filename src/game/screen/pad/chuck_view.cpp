#include "game/screen/pad/chuck_view.h"

#include <algorithm>

namespace game {

void ChuckView::Init(int maxValue, int index) {
  // A board with 16 digits has 9 of them on its first page. Use the spacing of a board with 9 digits for this
  // page.
  const int key = index == 0 && maxValue == 16 ? 9 : maxValue;
  const auto settings = std::ranges::find(_settingsDict, key, &std::pair<int, ChuckSettings>::first);
  auto* row = node().Get<engine::Row>();
  if (settings == _settingsDict.end() || !row) return;
  row->padding = settings->second.Padding;
  row->spacing = settings->second.Spacing;
  node().RequestLayout();
}

}  // namespace game
