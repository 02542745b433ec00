#include "game/window/hint/smart_hint_texts.h"

#include <array>
#include <utility>

#include "base/text.h"
#include "ui/texts/plain_text.h"

namespace game {

namespace {
// Tags in the translated texts, and their replacements. [c1] isn't listed, because its colour depends on the
// theme.
constexpr std::array<std::pair<std::string_view, std::string_view>, 4> Markup{{
    {"[/c1]", "</b></color>"},
    {"[c2]", "<#34C759><b>"},
    {"[/c2]", "</b></color>"},
    {"(N)", "{0}"},
}};

// Replaces each "{0}" with the next digit. If there are more digits than placeholders, ignores the rest.
std::string ReplaceRepeatedPlaceholder(std::string text, const std::vector<int>& digits) {
  constexpr std::string_view Placeholder = "{0}";
  std::size_t position = 0;
  for (const int digit : digits) {
    position = text.find(Placeholder, position);
    if (position == std::string::npos) break;
    text.replace(position, Placeholder.size(), std::to_string(digit));
  }
  return text;
}

std::string ReplaceTags(std::string text, base::Colour zoneColour) {
  constexpr std::size_t HexLengthWithoutAlpha = 7;  // "#RRGGBB"
  const std::string zoneTag = "<" + zoneColour.ToHex().substr(0, HexLengthWithoutAlpha) + "><b>";
  text = base::Replace(std::move(text), "[c1]", zoneTag);
  for (const auto& [mark, tag] : Markup) text = base::Replace(std::move(text), mark, tag);
  return text;
}
}  // namespace

std::string FormatHintText(const ui::LocalizationController& localization, const HintText& text,
                           base::Colour zoneColour) {
  std::string result = localization.GetValueByKey(text.Key + ZoneTextKeySuffix(text.Modifier));
  if (text.HasTags) result = ReplaceTags(std::move(result), zoneColour);
  if (text.RepeatsPlaceholder) {
    result = ReplaceRepeatedPlaceholder(std::move(result), text.Numbers);
  } else if (!text.Numbers.empty()) {
    const std::vector<base::FormatValue> numbersByPlaceholder(text.Numbers.begin(), text.Numbers.end());
    result = base::FormatValues(result, numbersByPlaceholder);
  }
  return ui::ToDisplayText(localization, std::move(result));
}

}  // namespace game
