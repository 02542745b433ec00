// Basic types for the board of a running level.
#pragma once

#include <type_traits>

namespace game {

// `x` is the column and `y` the row, counted from 0 at the top left. Arrays with one value per cell use the
// index x + y * Width.
struct CellPosition {
  int x = 0;
  int y = 0;
  friend bool operator==(CellPosition, CellPosition) = default;
};

// A rectangle of cells, usually one of the board's boxes. `End` is exclusive.
struct Nonet {
  CellPosition Start;
  CellPosition End;
  friend bool operator==(const Nonet&, const Nonet&) = default;
};

// Returns the box that contains the cell. `width` and `height` are the size of a box in cells.
constexpr Nonet NonetOf(CellPosition position, int width, int height) {
  const CellPosition start{position.x - position.x % width, position.y - position.y % height};
  return {start, {start.x + width, start.y + height}};
}

// `Constant` cells can't be changed by the player.
enum class CellState { Empty = 0, Error = 1, Ok = 2, Constant = 3 };

// Who placed a digit or note. The player can't change or undo digits placed by a hint or autocomplete.
enum class PlacedBy { Player, Hint, Autocomplete };

enum class FailReason { None = 0, Mistakes = 1, Time = 2 };

// The following enums are sets of flags. Combine flags with | and &, and test them with Has().
enum class EventType {
  None = 0,
  Undone = 1,
  Hint = 2,
  NonetComplete = 4,
  HLineComplete = 8,
  VLineComplete = 16,
  AllComplete = 32,
  CageComplete = 64,
  Update = 128,  // the cell itself didn't change, but it may now count as correct or wrong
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
// Returns true if all bits of `flag` are set in `value`.
template <FlagSet E>
constexpr bool Has(E value, E flag) {
  return (value & flag) == flag;
}

// Describes a change to one cell. BoardModel's signals pass it to their subscribers.
struct CellChangedMeta {
  EventType Type = EventType::None;
  game::CellPosition CellPosition;
  // The box that contains the cell. Empty if the board has no boxes, or if the change can't have completed
  // the box.
  game::Nonet Nonet;
};

}  // namespace game
