// The small words of a running board: where a cell is, in what state, and why a game stands still.
#pragma once

#include <type_traits>

namespace game {

// Column from the left, row from the top, both from 0. Board arrays are indexed by x + y * Width.
struct CellPosition {
  int x = 0;
  int y = 0;
  friend bool operator==(CellPosition, CellPosition) = default;
};

// A box: its first cell and its exclusive end.
struct Nonet {
  CellPosition Start;
  CellPosition End;
  friend bool operator==(const Nonet&, const Nonet&) = default;
};

// The box of so many columns and rows that holds the cell.
constexpr Nonet NonetOf(CellPosition at, int width, int height) {
  const CellPosition start{at.x - at.x % width, at.y - at.y % height};
  return {start, {start.x + width, start.y + height}};
}

enum class CellState { Empty = 0, Error = 1, Ok = 2, Constant = 3 };

// What a player enters can be taken back; what the game places is locked.
enum class PlacedBy { Player, Hint, Autocomplete };

enum class FailReason { None = 0, Mistakes = 1, Time = 2 };

// The sets of flags below are combined with | and & and asked with Has().
enum class EventType {
  None = 0,
  Undone = 1,
  Hint = 2,
  NonetComplete = 4,
  HLineComplete = 8,
  VLineComplete = 16,
  AllComplete = 32,
  CageComplete = 64,
  Update = 128,  // the cell itself did not change, only how it is judged
  Autocomplete = 256
};

enum class TimerFreezeFactors {
  None = 0,
  GameWindowNotOnTop = 1,
  AdsShown = 2,
  ApplicationPaused = 4,
  ApplicationNotFocused = 8
};

enum class BoardState { None = 0, AutocompleteAnimation = 1 };

template <class E>
concept FlagSet =
    std::is_same_v<E, EventType> || std::is_same_v<E, TimerFreezeFactors> || std::is_same_v<E, BoardState>;

template <FlagSet E>
constexpr E operator|(E a, E b) {
  return static_cast<E>(static_cast<int>(a) | static_cast<int>(b));
}
template <FlagSet E>
constexpr E operator&(E a, E b) {
  return static_cast<E>(static_cast<int>(a) & static_cast<int>(b));
}
template <FlagSet E>
constexpr E operator~(E a) {
  return static_cast<E>(~static_cast<int>(a));
}
template <FlagSet E>
constexpr E& operator|=(E& a, E b) {
  return a = a | b;
}
// True when every bit of `flag` is set.
template <FlagSet E>
constexpr bool Has(E value, E flag) {
  return (value & flag) == flag;
}

// What a board tells its listeners about one changed cell.
struct CellChangedMeta {
  EventType Type = EventType::None;
  game::CellPosition CellPosition;
  game::Nonet Nonet;  // the cell's box when completion was judged, else empty
};

}  // namespace game
