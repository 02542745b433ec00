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

// Returns for example "19 28 37 46".
std::string ListDigitSets(const DigitSets& digitSets) {
  std::string text;
  for (const std::vector<int>& digits : digitSets) {
    if (!text.empty()) text += ' ';
    for (const int digit : digits) text += std::to_string(digit);
  }
  return text;
}

// Lists all digits that are part of any set, for example "1 2 3 5 7".
std::string ListDistinctDigits(const DigitSets& digitSets) {
  std::set<int> distinctDigits;
  for (const std::vector<int>& digits : digitSets) distinctDigits.insert(digits.begin(), digits.end());
  std::string text;
  for (const int digit : distinctDigits) {
    if (!text.empty()) text += ' ';
    text += std::to_string(digit);
  }
  return text;
}

std::string FormatCombinations(const DigitSets& digitSets) {
  if (digitSets.empty()) return "-";
  const std::string listedSets = ListDigitSets(digitSets);
  const bool fitsInLabel = listedSets.size() <= MaxTextLength;
  return fitsInLabel ? listedSets : ListDistinctDigits(digitSets);
}

// Puts the label before the values, or after them in Arabic.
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
  const auto translateLabels = [this] { SetCombinations(_rowValuesText, _colValuesText); };
  if (auto* texts = ui::LocalizationController::Instance()) Listen(texts->OnLanguageChange, translateLabels);
  if (auto* window = core::ProjectContext::GetInstance<IGameWindow>())
    Listen(window->OnPause, [this](bool isPaused) { _canvasGroup->SetAlpha(isPaused ? 0 : 1); });
  translateLabels();
}

void KakuroCombinationsView::Show(const KakuroCombinations& combinations) {
  std::string rowText = FormatCombinations(combinations.Row);
  std::string columnText = FormatCombinations(combinations.Column);
  const bool hasChanged = rowText != _rowValuesText || columnText != _colValuesText;
  if (hasChanged) SetCombinations(std::move(rowText), std::move(columnText));
}

void KakuroCombinationsView::SetCombinations(std::string rowValuesText, std::string colValuesText) {
  _rowValuesText = std::move(rowValuesText);
  _colValuesText = std::move(colValuesText);
  _rowText->SetText(AddLabel("row", _rowValuesText));
  _colText->SetText(AddLabel("col", _colValuesText));
  FitBothTextsWithOneFontSize();
}

// Gives both texts the same font size, which is small enough for both to fit.
void KakuroCombinationsView::FitBothTextsWithOneFontSize() {
  for (const auto& text : {_rowText, _colText}) text->SetAutoSize(_fontSizes.x, _fontSizes.y);
  const float smallerSize = std::min(_rowText->FontSize(), _colText->FontSize());
  for (const auto& text : {_rowText, _colText}) {
    constexpr float Off = 0;
    text->SetAutoSize(Off, Off);
    text->SetSize(smallerSize);
  }
}

}  // namespace game
