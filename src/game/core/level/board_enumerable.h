// Iterates over the boards in a JSON array. The caller provides the function that converts a JSON object to a
// board.
//
//   for (const Board& board : BoardEnumerable<Board>(text, ParseBoard)) …
#pragma once

#include <functional>
#include <iterator>
#include <optional>
#include <string_view>

namespace game {

// Removes the next JSON object from the start of `text` and returns it. Returns std::nullopt at the end of
// the array, or if `text` is invalid.
std::optional<std::string_view> TakeNextObject(std::string_view& text);

template <class TBoard>
class BoardEnumerable {
 public:
  using ParseFunction = std::function<TBoard(std::string_view object)>;

  // `text` must outlive this object.
  BoardEnumerable(std::string_view text, ParseFunction parseBoard)
      : _text(text), _parseBoard(std::move(parseBoard)) {}

  class Iterator {
   public:
    explicit Iterator(const BoardEnumerable& boards) : _boards(&boards), _remaining(boards._text) { ++*this; }
    TBoard operator*() const { return _boards->_parseBoard(*_object); }
    Iterator& operator++() {
      _object = TakeNextObject(_remaining);
      return *this;
    }
    bool operator==(std::default_sentinel_t) const { return !_object; }

   private:
    const BoardEnumerable* _boards;
    std::string_view _remaining;
    std::optional<std::string_view> _object;
  };
  Iterator begin() const { return Iterator(*this); }
  std::default_sentinel_t end() const { return {}; }

  // Counts the JSON objects without converting them. The result is cached.
  int Count() const {
    if (_count < 0) {
      _count = 0;
      for (std::string_view remaining = _text; TakeNextObject(remaining);) ++_count;
    }
    return _count;
  }

 private:
  std::string_view _text;
  ParseFunction _parseBoard;
  mutable int _count = -1;
};

}  // namespace game
