#include "game/core/autocomplete/autocomplete_sequence.h"

#include <algorithm>

namespace game {

bool AutocompleteSequence::Contain(CellPosition at) const {
  return std::ranges::find(Items, at, &AutocompleteSequenceItem::CellPosition) != Items.end();
}

}  // namespace game
