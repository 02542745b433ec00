#include "game/window/hint/smart_hint_texts.h"

#include <array>
#include <utility>

#include "base/text.h"
#include "ui/texts/plain_text.h"

namespace game {

namespace {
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

std::string OpeningTags(base::Colour colour) {
  constexpr std::size_t HexLengthWithoutAlpha = 7;  // "#RRGGBB"
  return "<" + colour.ToHex().substr(0, HexLengthWithoutAlpha) + "><b>";
}

// Replaces the marks in the translated texts.
std::string ReplaceMarks(std::string text, const HintTextColours& colours) {
  const std::array<std::pair<std::string_view, std::string>, 5> replacements{{
      {"[c1]", OpeningTags(colours.Zones)},
      {"[/c1]", "</b></color>"},
      {"[c2]", OpeningTags(colours.Cells)},
      {"[/c2]", "</b></color>"},
      {"(N)", "{0}"},
  }};
  for (const auto& [mark, tags] : replacements) text = base::Replace(std::move(text), mark, tags);
  return text;
}
}  // namespace

std::string FormatHintText(const ui::LocalizationController& localization, const HintText& text,
                           const HintTextColours& colours) {
  std::string result = localization.GetValueByKey(text.Key + ZoneTextKeySuffix(text.Modifier));
  if (text.HasTags) result = ReplaceMarks(std::move(result), colours);
  if (text.RepeatsPlaceholder) {
    result = ReplaceRepeatedPlaceholder(std::move(result), text.Numbers);
  } else if (!text.Numbers.empty()) {
    const std::vector<base::FormatValue> numbersByPlaceholder(text.Numbers.begin(), text.Numbers.end());
    result = base::FormatValues(result, numbersByPlaceholder);
  }
  return ui::ToDisplayText(localization, std::move(result));
}

}  // namespace game
