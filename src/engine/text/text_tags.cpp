#include "engine/text/text_tags.h"

#include <array>
#include <optional>

#include "base/number_text.h"
#include "base/text.h"

namespace engine {

namespace {
using base::Colour;

enum class Kind { Bold, Colour, Alpha, Size, FixedAdvance, ExtraAdvance, Raise, LineHeight, Space };
constexpr std::array Names{std::pair{std::string_view("b"), Kind::Bold},
                           std::pair{std::string_view("color"), Kind::Colour},
                           std::pair{std::string_view("alpha"), Kind::Alpha},
                           std::pair{std::string_view("size"), Kind::Size},
                           std::pair{std::string_view("mspace"), Kind::FixedAdvance},
                           std::pair{std::string_view("cspace"), Kind::ExtraAdvance},
                           std::pair{std::string_view("voffset"), Kind::Raise},
                           std::pair{std::string_view("line-height"), Kind::LineHeight},
                           std::pair{std::string_view("space"), Kind::Space}};

struct Tag {
  Kind kind = Kind::Bold;
  bool isClosing = false;
  Colour colour;
  float number = 0;
  std::string_view unit;  // empty, "em" or "%"
};

bool ReadLength(std::string_view text, Tag& tag) {
  const auto number = base::TakeNumber<float>(text);
  tag.number = number.value_or(0);
  tag.unit = text;
  const bool takesPart = tag.kind == Kind::LineHeight && tag.unit == "%";
  const bool takesEms = tag.kind == Kind::FixedAdvance && tag.unit == "em";
  return number && (tag.unit.empty() || takesPart || takesEms);
}

// Parses the text between two angle brackets. Returns std::nullopt if it isn't a tag. It is then shown as
// text.
std::optional<Tag> ParseTag(std::string_view body) {
  Tag tag;
  if (!body.empty() && body[0] == '#') {
    const auto colour = Colour::Parse(body);
    if (!colour) return std::nullopt;
    tag.kind = Kind::Colour;
    tag.colour = *colour;
    return tag;
  }
  tag.isClosing = !body.empty() && body[0] == '/';
  if (tag.isClosing) body.remove_prefix(1);
  const std::size_t equals = body.find('=');
  const std::string_view value = equals == std::string_view::npos ? "" : body.substr(equals + 1);
  const auto* known = std::find_if(Names.begin(), Names.end(),
                                   [&](const auto& name) { return name.first == body.substr(0, equals); });
  if (known == Names.end()) return std::nullopt;
  tag.kind = known->second;
  if (tag.isClosing || tag.kind == Kind::Bold) return value.empty() ? std::optional(tag) : std::nullopt;
  if (tag.kind == Kind::Colour || tag.kind == Kind::Alpha) {
    // An alpha value is written like the last two digits of a colour.
    const auto colour = tag.kind == Kind::Colour ? Colour::Parse(value)
                        : value.size() == 3      ? Colour::Parse("#FFFFFF" + std::string(value.substr(1)))
                                                 : std::nullopt;
    if (!colour) return std::nullopt;
    tag.colour = *colour;
    return tag;
  }
  return ReadLength(value, tag) ? std::optional(tag) : std::nullopt;
}

void Apply(const Tag& tag, CharacterStyle& style) {
  switch (tag.kind) {
    case Kind::Bold:
      style.isBold = true;
      break;
    case Kind::Colour:
      style.colour = tag.colour;
      style.hasColour = true;
      break;
    case Kind::Alpha:
      style.colour.a = tag.colour.a;
      break;
    case Kind::Size:
      style.size = tag.number;
      break;
    case Kind::FixedAdvance:
      style.advance = tag.number;
      style.isAdvanceInEms = tag.unit == "em";
      break;
    case Kind::ExtraAdvance:
      style.extraAdvance = tag.number;
      break;
    case Kind::Raise:
      style.raise = tag.number;
      break;
    case Kind::LineHeight:
      style.lineHeight = tag.unit == "%" ? tag.number / 100 : tag.number;
      style.isLineHeightInParts = tag.unit == "%";
      break;
    case Kind::Space:
      break;
  }
}

// The tags that are currently open, in order. A closing tag ends the last open tag of its kind, even if other
// tags were opened after it. The array has a fixed size, because some texts change in every frame and
// shouldn't allocate memory. When it is full, further tags are ignored.
class OpenTags {
 public:
  void Take(const Tag& tag) {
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
    for (std::size_t i = 0; i < _count; ++i) Apply(_open[i], style);
    return style;
  }

 private:
  std::array<Tag, 32> _open;
  std::size_t _count = 0;
};
}  // namespace

void TaggedText::Read(std::string_view text) {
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
    // A bracket that doesn't begin a tag is an ordinary character.
    const std::size_t plain = tag ? bracket : bracket == std::string_view::npos ? text.size() : bracket + 1;
    base::AppendCodePoints(characters, text.substr(0, plain));
    styleOf.resize(characters.size(), style);
    text.remove_prefix(tag ? end + 1 : plain);
    if (!tag) continue;
    if (tag->kind == Kind::Space) {
      gaps.push_back({characters.size(), tag->number});
      continue;
    }
    open.Take(*tag);
    const CharacterStyle now = open.Style();
    const auto known = std::find(styles.begin(), styles.end(), now);
    style = static_cast<std::uint16_t>(known - styles.begin());
    if (known == styles.end()) styles.push_back(now);
  }
}

}  // namespace engine
