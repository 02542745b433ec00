#include "engine/text/text_tags.h"

#include <array>
#include <optional>

#include "base/number_text.h"
#include "base/text.h"

namespace engine {

namespace {
using base::Colour;

enum class TagKind { Bold, Colour, Alpha, Size, FixedAdvance, ExtraAdvance, Raise, LineHeight, Space };
constexpr std::array TagNames{std::pair{std::string_view("b"), TagKind::Bold},
                              std::pair{std::string_view("color"), TagKind::Colour},
                              std::pair{std::string_view("alpha"), TagKind::Alpha},
                              std::pair{std::string_view("size"), TagKind::Size},
                              std::pair{std::string_view("mspace"), TagKind::FixedAdvance},
                              std::pair{std::string_view("cspace"), TagKind::ExtraAdvance},
                              std::pair{std::string_view("voffset"), TagKind::Raise},
                              std::pair{std::string_view("line-height"), TagKind::LineHeight},
                              std::pair{std::string_view("space"), TagKind::Space}};

struct Tag {
  TagKind kind = TagKind::Bold;
  bool isClosing = false;
  Colour colour;
  float number = 0;
  std::string_view unit;  // empty, "em" or "%"
};

bool ParseLength(std::string_view text, Tag& tag) {
  const auto number = base::TakeNumber<float>(text);
  tag.number = number.value_or(0);
  tag.unit = text;
  const bool isPercentage = tag.kind == TagKind::LineHeight && tag.unit == "%";
  const bool isInEms = tag.kind == TagKind::FixedAdvance && tag.unit == "em";
  return number && (tag.unit.empty() || isPercentage || isInEms);
}

// Parses an alpha value, which is written like the last two digits of a colour, for example "#80".
std::optional<Colour> ParseAlpha(std::string_view text) {
  if (text.size() != 3) return std::nullopt;
  return Colour::Parse("#FFFFFF" + std::string(text.substr(1)));
}

// Stores the argument of a tag. Returns false if it is invalid for this kind of tag.
bool ParseArgument(std::string_view argument, Tag& tag) {
  if (tag.kind == TagKind::Bold) return argument.empty();
  const bool isAlpha = tag.kind == TagKind::Alpha;
  const bool isColour = tag.kind == TagKind::Colour;
  if (!isAlpha && !isColour) return ParseLength(argument, tag);
  const std::optional<Colour> colour = isAlpha ? ParseAlpha(argument) : Colour::Parse(argument);
  if (colour) tag.colour = *colour;
  return colour.has_value();
}

std::optional<TagKind> FindTagKind(std::string_view name) {
  for (const auto& [tagName, kind] : TagNames)
    if (tagName == name) return kind;
  return std::nullopt;
}

// Parses the text between two angle brackets. Returns std::nullopt if it isn't a tag. The caller then shows
// it as normal text.
std::optional<Tag> ParseTag(std::string_view body) {
  const bool isColour = body.starts_with('#');
  if (isColour) {
    const std::optional<Colour> colour = Colour::Parse(body);
    return colour ? std::optional(Tag{.kind = TagKind::Colour, .colour = *colour}) : std::nullopt;
  }
  Tag tag;
  tag.isClosing = body.starts_with('/');
  if (tag.isClosing) body.remove_prefix(1);
  const std::size_t equalsSign = body.find('=');
  const std::string_view name = body.substr(0, equalsSign);
  const std::string_view argument = equalsSign == std::string_view::npos ? "" : body.substr(equalsSign + 1);
  const std::optional<TagKind> kind = FindTagKind(name);
  if (!kind) return std::nullopt;
  tag.kind = *kind;
  const bool isValid = tag.isClosing ? argument.empty() : ParseArgument(argument, tag);
  return isValid ? std::optional(tag) : std::nullopt;
}

void ApplyTag(const Tag& tag, CharacterStyle& style) {
  switch (tag.kind) {
    case TagKind::Bold:
      style.isBold = true;
      break;
    case TagKind::Colour:
      style.colour = tag.colour;
      style.hasColour = true;
      break;
    case TagKind::Alpha:
      style.colour.a = tag.colour.a;
      break;
    case TagKind::Size:
      style.size = tag.number;
      break;
    case TagKind::FixedAdvance:
      style.advance = tag.number;
      style.isAdvanceInEms = tag.unit == "em";
      break;
    case TagKind::ExtraAdvance:
      style.extraAdvance = tag.number;
      break;
    case TagKind::Raise:
      style.verticalOffset = tag.number;
      break;
    case TagKind::LineHeight:
      style.lineHeight = tag.unit == "%" ? tag.number / 100 : tag.number;
      style.isLineHeightRelative = tag.unit == "%";
      break;
    case TagKind::Space:
      break;
  }
}

// The tags that are currently open, in order. A closing tag ends the last open tag of its kind, even if other
// tags were opened after it. The array has a fixed size, because some text changes in every frame and
// shouldn't allocate memory. If too many tags are open, further ones are ignored.
class OpenTags {
 public:
  void Update(const Tag& tag) {
    if (!tag.isClosing) {
      if (_count < _open.size()) _open[_count++] = tag;
      return;
    }
    for (std::size_t i = _count; i-- > 0;) {
      if (_open[i].kind != tag.kind) continue;
      std::move(_open.begin() + i + 1, _open.begin() + _count, _open.begin() + i);
      --_count;
      return;
    }
  }
  CharacterStyle Style() const {
    CharacterStyle style;
    for (std::size_t i = 0; i < _count; ++i) ApplyTag(_open[i], style);
    return style;
  }

 private:
  std::array<Tag, 32> _open;
  std::size_t _count = 0;
};
}  // namespace

void TaggedText::Parse(std::string_view text) {
  characters.clear();
  styleOf.clear();
  styles.assign(1, {});
  gaps.clear();
  OpenTags open;
  std::uint16_t style = 0;
  while (!text.empty()) {
    const std::size_t bracket = text.find('<');
    const std::size_t end = bracket == std::string_view::npos ? bracket : text.find('>', bracket);
    const auto tag =
        end == std::string_view::npos ? std::nullopt : ParseTag(text.substr(bracket + 1, end - bracket - 1));
    std::size_t plainTextEnd = std::min(bracket, text.size());
    const bool isOrdinaryBracket = !tag && bracket != std::string_view::npos;
    if (isOrdinaryBracket) ++plainTextEnd;
    base::AppendCodePoints(characters, text.substr(0, plainTextEnd));
    styleOf.resize(characters.size(), style);
    text.remove_prefix(tag ? end + 1 : plainTextEnd);
    if (!tag) continue;
    if (tag->kind == TagKind::Space) {
      gaps.push_back({characters.size(), tag->number});
      continue;
    }
    open.Update(*tag);
    const CharacterStyle newStyle = open.Style();
    const auto existing = std::find(styles.begin(), styles.end(), newStyle);
    style = static_cast<std::uint16_t>(existing - styles.begin());
    if (existing == styles.end()) styles.push_back(newStyle);
  }
}

}  // namespace engine
