#include "game/screen/board/variants/kakuro_combinations_view.h"

#include <algorithm>
#include <set>

#include "core/services/project_context.h"
#include "game/core/board/i_game_window.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/plain_text.h"

namespace game {

namespace {
constexpr std::size_t MaxTextLength = 39;  // enough for eight combinations of four digits

// Returns the combinations as text, for example "19 28 37 46". If that is too long, returns all digits that
// occur in them, for example "1 2 3 5 7".
std::string FormatCombinations(const RunCombinations& combinations) {
  if (combinations.DigitsOfAllSets.empty()) return "-";
  std::string setsText;
  for (std::size_t i = 0; i < combinations.DigitsOfAllSets.size(); ++i) {
    if (i > 0 && i % static_cast<std::size_t>(combinations.DigitsPerSet) == 0) setsText += ' ';
    setsText += std::to_string(combinations.DigitsOfAllSets[i]);
  }
  if (setsText.size() <= MaxTextLength) return setsText;
  std::string digitsText;
  for (const int digit : std::set(combinations.DigitsOfAllSets.begin(), combinations.DigitsOfAllSets.end()))
    digitsText += (digitsText.empty() ? "" : " ") + std::to_string(digit);
  return digitsText;
}

// Adds the label before the combinations, or after them in Arabic, which is read from right to left.
std::string AddLabel(std::string_view key, const std::string& values) {
  const auto* texts = ui::LocalizationController::Instance();
  if (!texts) return values;
  const std::string label = ui::ToDisplayText(*texts, texts->GetValueByKey(key));
  const std::string boldValues = "<b>" + values + "</b>";
  return texts->IsArabic() ? boldValues + " " + label : label + " " + boldValues;
}
}  // namespace

void KakuroCombinationsView::Describe(engine::Fields& fields) {
  fields("group", _canvasGroup);
  fields("row", _rowText);
  fields("column", _colText);
  fields("fontSizes", _fontSizes);
}

void KakuroCombinationsView::OnStart() {
  const auto updateTexts = [this] { SetCombinations(_rowValuesText, _colValuesText); };
  if (auto* texts = ui::LocalizationController::Instance()) Listen(texts->OnLanguageChange, updateTexts);
  if (auto* window = core::ProjectContext::GetInstance<IGameWindow>())
    Listen(window->OnPause, [this](bool isPaused) { _canvasGroup->SetAlpha(isPaused ? 0 : 1); });
  updateTexts();
}

void KakuroCombinationsView::Show(const KakuroCombinations& combinations) {
  std::string row = FormatCombinations(combinations.Row);
  std::string column = FormatCombinations(combinations.Column);
  if (row != _rowValuesText || column != _colValuesText) SetCombinations(std::move(row), std::move(column));
}

void KakuroCombinationsView::SetCombinations(std::string rowValuesText, std::string colValuesText) {
  _rowValuesText = std::move(rowValuesText);
  _colValuesText = std::move(colValuesText);
  _rowText->SetText(AddLabel("row", _rowValuesText));
  _colText->SetText(AddLabel("col", _colValuesText));
  // Use the same font size for both texts: the smaller of their two automatic sizes.
  for (const auto& text : {_rowText, _colText}) text->SetAutoSize(_fontSizes.x, _fontSizes.y);
  const float size = std::min(_rowText->FontSize(), _colText->FontSize());
  for (const auto& text : {_rowText, _colText}) {
    text->SetAutoSize(0, 0);
    text->SetSize(size);
  }
}

}  // namespace game
