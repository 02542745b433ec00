/*
 * Looks up a cell by its position alone, whatever its type is.
 */
#include "game/core/autocomplete/autocomplete_sequence.h"

#include <algorithm>

namespace game {

bool AutocompleteSequence::Contain(CellPosition position) const {
  return std::ranges::find(Items, position, &AutocompleteSequenceItem::CellPosition) != Items.end();
}

}  // namespace game
