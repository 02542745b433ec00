// Finds the positions at which a line of text may be broken, according to the Unicode rules.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct UBreakIterator;

namespace engine {

class LineBreaker {
 public:
  LineBreaker() = default;
  LineBreaker(const LineBreaker&) = delete;
  LineBreaker& operator=(const LineBreaker&) = delete;
  ~LineBreaker();

  // Stores for each code point whether a line may be broken after it.
  void FindBreaks(std::u32string_view text, std::vector<bool>& mayBreakAfter);

 private:
  void SetText(std::u32string_view text);

  std::array<UBreakIterator*, 2> _iterators{};  // for each set of rules; null until a text needs it
  std::u16string _utf16;                        // the current text
  std::vector<std::uint32_t> _codePoints;       // for each UTF-16 code unit, the index of its code point
};

}  // namespace engine
