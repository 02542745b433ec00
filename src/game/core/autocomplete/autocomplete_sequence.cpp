#include "game/core/autocomplete/autocomplete_sequence.h"

#include <algorithm>

namespace game {

bool AutocompleteSequence::Contain(int x, int y) const {
  return std::ranges::find(Items, CellPosition{x, y}, &AutocompleteSequenceItem::CellPosition) != Items.end();
}

Nonet AutocompleteSequence::GetNonet(const AutocompleteSequenceItem& item) const {
  const CellPosition at = item.CellPosition;
  const CellPosition start{at.x - at.x % _nonetWidth, at.y - at.y % _nonetHeight};
  return {start, {start.x + _nonetWidth, start.y + _nonetHeight}};
}

}  // namespace game
