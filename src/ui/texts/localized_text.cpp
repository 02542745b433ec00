/*
 * Keeps a text node in step with the current language and font style. OnCreate connects it to the
 * signals of both controllers; after that, a language change rebuilds the text from the stored key
 * and values, and a font change reapplies the style and the range for shrinking.
 */
#include "ui/texts/localized_text.h"

#include "ui/texts/plain_text.h"

namespace ui {

void LocalizedText::Describe(engine::Fields& fields) {
  Text::Describe(fields);
  fields("key", _key);
  fields("style", _style);
  fields("ownFont", _keepsLayoutFont);
  fields("ownSize", _keepsLayoutSize);
  fields("shrink", _minimumFontScale);
  fields("shrinksFirst", _shrinksFirst);
  fields("hinduDigits", _usesLanguageDigits);
}

void LocalizedText::SetControllers(LocalizationController& localization, FontsController& fonts) {
  // The signals are connected only in OnCreate, which keeps controllers that are already set and
  // otherwise takes the shared ones.
  _localization = localization;
  _fonts = fonts;
  if (!IsCreated()) return;
  UpdateFonts();
  UpdateTextValue();
}

void LocalizedText::OnCreate() {
  if (!_localization) _localization = LocalizationController::Instance();
  if (!_fonts) _fonts = FontsController::Instance();
  if (_localization) Listen(_localization->OnLanguageChange, [this] { UpdateTextValue(); });
  if (_fonts) Listen(_fonts->FontsUpdated, [this] { UpdateFonts(); });
  UpdateFonts();
  UpdateTextValue();
}

void LocalizedText::OnRectChanged() {
  Text::OnRectChanged();
  UpdateAutoSize();
}

float LocalizedText::PreferredHeight() const {
  if (!_shrinksFirst) return Text::PreferredHeight();
  // At its smallest size, the text has as many lines as at its normal size in a wider node.
  const float margins = Margins().left + Margins().right;
  // Margins don't shrink with the text, so they are left out of the division. With a width of 200,
  // margins of 10 on both sides and a scale of 0.85, the result is 180 / 0.85 + 20, about 232.
  return PreferredHeight((node().Size().x - margins) / _minimumFontScale + margins);
}

void LocalizedText::SetFontStyle(ProjectFontStyle style) {
  if (style == _style) return;
  _style = style;
  UpdateFonts();
}

void LocalizedText::UpdateFonts() {
  const StyledFont* font = _fonts && !_keepsLayoutFont ? _fonts->GetFont(_style) : nullptr;
  if (!font) return;
  font->ApplyTo(*this, !_keepsLayoutSize);
  // Zero makes UpdateAutoSize return early, so the size from the layout stays in effect.
  _styleSize = _keepsLayoutSize ? 0 : font->FontSize;
  UpdateAutoSize();
  Changed.Invoke();
}

// Lets the text shrink to fit into its node. If the node has no size, the text keeps its normal font size.
void LocalizedText::UpdateAutoSize() {
  if (_styleSize <= 0) return;
  const bool hasSize = node().Size().x > 0 && node().Size().y > 0;
  // A style size of 40 with a scale of 0.85 allows sizes from 34 to 40.
  SetAutoSize(hasSize ? _styleSize * _minimumFontScale : 0, hasSize ? _styleSize : 0);
}

void LocalizedText::UpdateTextValue() {
  if (!_localization || _key.empty()) return;
  std::string text = _localization->GetValueByKey(_key);
  // An empty translation is treated like a missing key.
  if (text.empty()) text = _localization->GetPlaceholderForMissingKey(_key);
  // Values must be filled in before ToDisplayText, which may reorder the characters of the
  // placeholders.
  if (!_values.empty()) text = base::FormatValues(text, _values);
  SetText(ToDisplayText(*_localization, std::move(text),
                        _usesLanguageDigits ? Digits::OfLanguage : Digits::Western));
  Changed.Invoke();
}

}  // namespace ui
