// The boards of a pack that is one JSON array, read one by one: a long pack never stands in memory as a
// whole. How an object becomes a board is up to who asks.
//
//   for (const Board& board : BoardEnumerable<Board>(text, ParseBoard)) …
#pragma once

#include <functional>
#include <iterator>
#include <optional>
#include <string_view>

namespace game {

// Cuts the next object of an array off `text`; none at its end, or where no array is.
std::optional<std::string_view> TakeNextObject(std::string_view& text);

template <class TBoard>
class BoardEnumerable {
 public:
  using Convert = std::function<TBoard(std::string_view object)>;

  // The text must outlive the sequence.
  BoardEnumerable(std::string_view text, Convert convert) : _text(text), _convert(std::move(convert)) {}

  class Iterator {
   public:
    explicit Iterator(const BoardEnumerable& boards) : _boards(&boards), _rest(boards._text) { ++*this; }
    TBoard operator*() const { return _boards->_convert(*_object); }
    Iterator& operator++() {
      _object = TakeNextObject(_rest);
      return *this;
    }
    bool operator==(std::default_sentinel_t) const { return !_object; }

   private:
    const BoardEnumerable* _boards;
    std::string_view _rest;
    std::optional<std::string_view> _object;
  };
  Iterator begin() const { return Iterator(*this); }
  std::default_sentinel_t end() const { return {}; }

  // Walks the text once, without making boards, and remembers.
  int Count() const {
    if (_count < 0) {
      _count = 0;
      for (std::string_view rest = _text; TakeNextObject(rest);) ++_count;
    }
    return _count;
  }

 private:
  std::string_view _text;
  Convert _convert;
  mutable int _count = -1;
};

}  // namespace game
