// An ordered list of the cells that autocomplete will fill.
#pragma once

#include <vector>

#include "game/core/board/board_terms.h"

namespace game {

// `Block`, `Row` and `Column`: the cell is the last unsolved one in its box, row or column. `Final` and
// `Series` describe a whole sequence: one that completes the board, or one that fills several cells.
enum class AutocompleteType { Block = 0, Row = 1, Column = 2, Final = 3, Series = 4 };

struct AutocompleteSequenceItem {
  game::CellPosition CellPosition;
  // Why the cell can be filled: `Block`, `Row` or `Column`.
  AutocompleteType Type = AutocompleteType::Block;
  friend bool operator==(const AutocompleteSequenceItem&, const AutocompleteSequenceItem&) = default;
};

class AutocompleteSequence {
 public:
  AutocompleteSequence(int nonetWidth, int nonetHeight)
      : _nonetWidth(nonetWidth), _nonetHeight(nonetHeight) {}

  int Count() const { return static_cast<int>(Items.size()); }
  const AutocompleteSequenceItem& operator[](int index) const { return Items[index]; }
  auto begin() const { return Items.begin(); }
  auto end() const { return Items.end(); }

  void Add(CellPosition position, AutocompleteType type) { Items.push_back({position, type}); }
  void Clear() {
    Items.clear();
    IsLast = false;
  }
  bool Contain(CellPosition position) const;
  Nonet GetNonet(const AutocompleteSequenceItem& item) const {
    return NonetOf(item.CellPosition, _nonetWidth, _nonetHeight);
  }

  std::vector<AutocompleteSequenceItem> Items;
  bool IsLast = false;  // the sequence completes the board

 private:
  int _nonetWidth;
  int _nonetHeight;
};

}  // namespace game
