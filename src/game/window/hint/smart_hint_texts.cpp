#include "game/window/hint/smart_hint_texts.h"

#include <array>
#include <utility>

#include "base/text.h"
#include "ui/texts/plain_text.h"

namespace game {

namespace {
// What the texts write: the place, which begins in a colour of the theme; what decides; and a digit.
constexpr std::array<std::pair<std::string_view, std::string_view>, 4> Markup{{
    {"[/c1]", "</b></color>"},
    {"[c2]", "<#34C759><b>"},
    {"[/c2]", "</b></color>"},
    {"(N)", "{0}"},
}};

// Each place gets the next digit; a translation may have fewer places than there are digits.
std::string FillInTurn(std::string text, const std::vector<int>& digits) {
  std::size_t at = 0;
  for (const int digit : digits) {
    at = text.find("{0}", at);
    if (at == std::string::npos) break;
    text.replace(at, 3, std::to_string(digit));
  }
  return text;
}
}  // namespace

std::string HintTextOf(const ui::LocalizationController& localization, const HintText& text,
                       base::Colour place) {
  std::string written = localization.GetValueByKey(text.Key + ZoneSuffix(text.Modifier));
  if (text.HasTags) {
    written = base::Replace(std::move(written), "[c1]", "<" + place.ToHex().substr(0, 7) + "><b>");
    for (const auto& [mark, tag] : Markup) written = base::Replace(std::move(written), mark, tag);
  }
  if (text.FillsEachPlace) {
    written = FillInTurn(std::move(written), text.Numbers);
  } else {
    const std::vector<base::FormatValue> numbers(text.Numbers.begin(), text.Numbers.end());
    if (!numbers.empty()) written = base::FormatList(written, numbers);
  }
  return ui::ForDisplay(localization, std::move(written));
}

}  // namespace game
