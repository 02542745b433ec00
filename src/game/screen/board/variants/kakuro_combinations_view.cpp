#include "game/screen/board/variants/kakuro_combinations_view.h"

#include <algorithm>
#include <set>

#include "core/services/project_context.h"
#include "game/core/board/i_game_window.h"
#include "ui/texts/localization_controller.h"
#include "ui/texts/plain_text.h"

namespace game {

namespace {
constexpr float TextGap = 1.2f;  // minimum distance between the texts for the row and the column

// Returns for example "19   28   37   46", or "-" if there are no sets.
std::string ListDigitSets(const DigitSets& digitSets) {
  constexpr std::string_view Gap = "   ";  // sets must not run together, because their digits are small
  std::string text;
  for (const std::vector<int>& digits : digitSets) {
    if (!text.empty()) text += Gap;
    for (const int digit : digits) text += std::to_string(digit);
  }
  return text.empty() ? "-" : text;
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
  SetCombinations(ListDigitSets(combinations.Row), ListDigitSets(combinations.Column));
  const auto fits = [this] { return FindFontSize() >= _fontSizes.x; };
  if (fits()) return;
  // Shorten the longer text first. The other one may fit then.
  const bool isRowLonger = _rowValuesText.size() > _colValuesText.size();
  if (isRowLonger)
    SetCombinations(ListDistinctDigits(combinations.Row), _colValuesText);
  else
    SetCombinations(_rowValuesText, ListDistinctDigits(combinations.Column));
  if (!fits()) SetCombinations(ListDistinctDigits(combinations.Row), ListDistinctDigits(combinations.Column));
}

void KakuroCombinationsView::SetCombinations(std::string rowValuesText, std::string colValuesText) {
  _rowValuesText = std::move(rowValuesText);
  _colValuesText = std::move(colValuesText);
  _rowText->SetText(AddLabel("row", _rowValuesText));
  _colText->SetText(AddLabel("col", _colValuesText));
  FitTexts();
}

// Gives both texts the same font size. Each has half of the width, unless one needs more.
void KakuroCombinationsView::FitTexts() {
  for (const auto& text : {_rowText, _colText}) text->SetSize(_fontSizes.y);
  const float fontSize = std::clamp(FindFontSize(), _fontSizes.x, _fontSizes.y);
  for (const auto& text : {_rowText, _colText}) text->SetSize(fontSize);
  const float width = node().Size().x;
  const float rowWidth = _rowText->PreferredWidth() + TextGap / 2;
  const float columnWidth = _colText->PreferredWidth() + TextGap / 2;
  const float boundary = std::min(std::max(width / 2, rowWidth), width - columnWidth);
  const auto place = [width](engine::Node& text, float left, float right) {
    text.SetX((left + right - width) / 2);
    text.SetSize(engine::Axis::Horizontal, right - left);
  };
  place(_rowText->node(), 0, boundary);
  place(_colText->node(), boundary, width);
}

// Returns the font size with which the texts fill the whole width.
float KakuroCombinationsView::FindFontSize() const {
  const float textWidth = _rowText->PreferredWidth() + _colText->PreferredWidth();
  return _rowText->FontSize() * (node().Size().x - TextGap) / textWidth;
}

}  // namespace game
