#include "ui/texts/arabic_shaping.h"

#include <unicode/ubidi.h>
#include <unicode/uchar.h>
#include <unicode/ushape.h>

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <vector>

#include "base/text.h"

namespace ui {

namespace {
constexpr char16_t Neutral = 0xFFFC;  // stands for characters that don't affect the order

void ThrowOnError(UErrorCode error, const char* functionName) {
  if (U_FAILURE(error)) throw std::runtime_error(std::string(functionName) + ": " + u_errorName(error));
}

bool IsAsciiDigit(char32_t c) {
  return c >= '0' && c <= '9';
}

bool IsVowelMark(char32_t c) {
  return (c >= 0x064B && c <= 0x0652) || c == 0x0670;
}

// One line of a text, split into letters (with their marks) and placeholders. Each one remembers the tags
// around it, so that they can be written again after reordering.
class Line {
 public:
  explicit Line(bool keepsMarks, bool usesHinduDigits)
      : _keepsMarks(keepsMarks), _usesHinduDigits(usesHinduDigits) {}

  void Parse(std::u32string_view text) {
    for (std::size_t i = 0; i < text.size();) {
      const std::size_t end = text.find(text[i] == '<' ? U'>' : U'}', i);
      const char32_t next = i + 1 < text.size() ? text[i + 1] : 0;
      const bool isClosed = end != std::u32string_view::npos;
      if (text[i] == '<' && isClosed &&
          (u_isalpha(static_cast<UChar32>(next)) || next == '/' || next == '#')) {
        ReadTag(text.substr(i, end + 1 - i));
        i = end + 1;
      } else if (text[i] == '{' && isClosed && IsAsciiDigit(next)) {
        Add(text.substr(i, end + 1 - i), '0');
        i = end + 1;
      } else {
        ReadCharacter(text[i++]);
      }
    }
  }

  std::u32string Format() {
    const bool isArabic = std::ranges::any_of(_plainCharacters, [](char16_t c) {
      const auto direction = u_charDirection(c);
      return direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC;
    });
    if (isArabic) JoinLetters();
    std::u32string text;
    const Tags* open = &_openTags.front();
    for (const std::size_t index : GetVisualOrder(isArabic)) {
      const Letter& letter = _letters[index];
      const Tags& tags = _openTags[letter.tags];
      ChangeTags(*open, tags, text);
      open = &tags;
      text += letter.text;
    }
    ChangeTags(*open, {}, text);
    return text;
  }

 private:
  using Tags = std::vector<std::u32string>;
  struct Letter {
    std::u32string text;
    std::size_t tags = 0;
  };

  void Add(std::u32string_view text, char16_t plain) {
    _letters.push_back({std::u32string(text), _openTags.size() - 1});
    _plainCharacters += plain;
  }

  void ReadCharacter(char32_t c) {
    const auto character = static_cast<UChar32>(c);
    if (u_charType(character) == U_NON_SPACING_MARK && !_letters.empty()) {
      if (_keepsMarks || !IsVowelMark(c)) _letters.back().text += c;
      return;
    }
    const char32_t displayedCharacter = _usesHinduDigits && IsAsciiDigit(c) ? c - '0' + 0x0660 : c;
    Add({&displayedCharacter, 1}, c < 0x10000 ? static_cast<char16_t>(c) : Neutral);
  }

  static std::u32string GetTagName(const std::u32string& tag) {
    const std::size_t first = tag[1] == '/' ? 2 : 1;
    if (tag[first] == '#') return U"color";
    return tag.substr(first, tag.find_first_of(U"=>", first) - first);
  }

  void ReadTag(std::u32string_view text) {
    const std::u32string tag(text);
    if (GetTagName(tag) == U"space") return Add(text, Neutral);  // this tag has no closing tag
    Tags tags = _openTags.back();
    if (tag[1] != '/') {
      tags.push_back(tag);
    } else {
      const auto opened = std::find_if(tags.rbegin(), tags.rend(), [&](const std::u32string& other) {
        return GetTagName(other) == GetTagName(tag);
      });
      if (opened != tags.rend()) tags.erase(std::next(opened).base());
    }
    _openTags.push_back(std::move(tags));
  }

  static void ChangeTags(const Tags& oldTags, const Tags& newTags, std::u32string& text) {
    const auto [closed, opened] =
        std::mismatch(oldTags.begin(), oldTags.end(), newTags.begin(), newTags.end());
    for (auto tag = oldTags.end(); tag != closed;) text += U"</" + GetTagName(*--tag) + U">";
    for (auto tag = opened; tag != newTags.end(); ++tag) text += *tag;
  }

  // Replaces letters with their joined forms. A lam followed by an alef becomes a single character.
  void JoinLetters() {
    std::u16string joined(_plainCharacters.size(), 0);
    UErrorCode error = U_ZERO_ERROR;
    const auto length = u_shapeArabic(
        _plainCharacters.data(), static_cast<int>(_plainCharacters.size()), joined.data(),
        static_cast<int>(joined.size()),
        U_SHAPE_LETTERS_SHAPE | U_SHAPE_LENGTH_GROW_SHRINK | U_SHAPE_TEXT_DIRECTION_LOGICAL, &error);
    ThrowOnError(error, "u_shapeArabic");
    joined.resize(static_cast<std::size_t>(length));

    std::vector<Letter> letters;
    std::size_t sourceIndex = 0;
    for (const char16_t c : joined) {
      Letter& letter = letters.emplace_back(std::move(_letters[sourceIndex]));
      if (c != _plainCharacters[sourceIndex]) letter.text.front() = c;
      ++sourceIndex;
      const bool isLamAlef = c >= 0xFEF5 && c <= 0xFEFC;
      if (isLamAlef) letter.text += _letters[sourceIndex++].text.substr(1);
    }
    _letters = std::move(letters);
    _plainCharacters = std::move(joined);
  }

  // Returns a copy of the text in which the signs of numbers, as in "50%" and "+5", are replaced with digits.
  // This keeps each sign next to its number when the text is reordered.
  std::u16string ReplaceNumberSigns() const {
    std::u16string plain = _plainCharacters;
    const auto isLetterOrDigit = [&](std::size_t i) {
      return i < plain.size() && (IsAsciiDigit(plain[i]) || u_isalpha(plain[i]));
    };
    for (std::size_t i = 0; i < plain.size(); ++i) {
      const bool isAfterNumber = i > 0 && IsAsciiDigit(plain[i - 1]);
      const bool isSign = plain[i] == '+' || plain[i] == '-' || plain[i] == 0x2212;
      if (plain[i] == '%' && isAfterNumber) plain[i] = '0';
      if (isSign && i + 1 < plain.size() && IsAsciiDigit(plain[i + 1]) && !isLetterOrDigit(i - 1))
        plain[i] = '0';
    }
    return plain;
  }

  // Returns the indices of the letters in the order they appear from left to right. Also mirrors the brackets
  // in right-to-left parts.
  std::vector<std::size_t> GetVisualOrder(bool isArabic) {
    std::vector<std::size_t> order(_letters.size());
    for (std::size_t i = 0; i < order.size(); ++i) order[i] = i;
    if (!isArabic) return order;
    const std::u16string plain = ReplaceNumberSigns();
    const std::unique_ptr<UBiDi, void (*)(UBiDi*)> bidi(ubidi_open(), ubidi_close);
    UErrorCode error = U_ZERO_ERROR;
    ubidi_setPara(bidi.get(), plain.data(), static_cast<int>(plain.size()), 1, nullptr, &error);
    const UBiDiLevel* levels = ubidi_getLevels(bidi.get(), &error);
    std::vector<std::int32_t> visualMap(order.size());
    ubidi_getVisualMap(bidi.get(), visualMap.data(), &error);
    ThrowOnError(error, "ubidi");
    for (std::size_t i = 0; i < order.size(); ++i) {
      order[i] = static_cast<std::size_t>(visualMap[i]);
      std::u32string& text = _letters[order[i]].text;
      if (levels[order[i]] % 2 == 1 && plain[order[i]] != Neutral)
        text.front() = static_cast<char32_t>(u_charMirror(static_cast<UChar32>(text.front())));
    }
    return order;
  }

  bool _keepsMarks;
  bool _usesHinduDigits;
  std::vector<Letter> _letters;
  std::u16string _plainCharacters;  // one character for each letter, used for joining and ordering
  std::vector<Tags> _openTags{{}};
};
}  // namespace

std::string ShapeArabic(std::string_view text, bool keepsMarks, bool usesHinduDigits) {
  const std::u32string characters = base::ToCodePoints(text);
  std::u32string shaped;
  for (std::size_t lineStart = 0; lineStart <= characters.size();) {
    const std::size_t lineEnd = std::min(characters.find('\n', lineStart), characters.size());
    Line line(keepsMarks, usesHinduDigits);
    line.Parse(std::u32string_view(characters).substr(lineStart, lineEnd - lineStart));
    shaped += line.Format();
    if (lineEnd < characters.size()) shaped += '\n';
    lineStart = lineEnd + 1;
  }
  return base::ToUtf8(shaped);
}

}  // namespace ui
