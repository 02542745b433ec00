// The cells that the game fills by itself, in the order in which it does.
#pragma once

#include <vector>

#include "game/core/board/board_terms.h"

namespace game {

// `Final` and `Series` name whole sequences: one that ends the board, one of several cells.
enum class AutocompleteType { Block = 0, Row = 1, Column = 2, Final = 3, Series = 4 };

struct AutocompleteSequenceItem {
  game::CellPosition CellPosition;
  AutocompleteType Type = AutocompleteType::Block;  // the unit that had one open cell left
  friend bool operator==(const AutocompleteSequenceItem&, const AutocompleteSequenceItem&) = default;
};

class AutocompleteSequence {
 public:
  AutocompleteSequence(int nonetWidth, int nonetHeight)
      : _nonetWidth(nonetWidth), _nonetHeight(nonetHeight) {}

  int Count() const { return static_cast<int>(Items.size()); }
  const AutocompleteSequenceItem& operator[](int i) const { return Items[i]; }
  auto begin() const { return Items.begin(); }
  auto end() const { return Items.end(); }

  void Add(CellPosition position, AutocompleteType type) { Items.push_back({position, type}); }
  void Clear() {
    Items.clear();
    IsLast = false;
  }
  bool Contain(CellPosition at) const;
  Nonet GetNonet(const AutocompleteSequenceItem& item) const {
    return NonetOf(item.CellPosition, _nonetWidth, _nonetHeight);
  }

  std::vector<AutocompleteSequenceItem> Items;
  bool IsLast = false;  // it fills the rest of the board

 private:
  int _nonetWidth;
  int _nonetHeight;
};

}  // namespace game
