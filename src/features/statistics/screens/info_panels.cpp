/*
 * Puts calculated statistics into the panels of a page. A panel remembers its state when it gets a
 * value, so that it can redraw itself when the theme or its fields change. A section then asks its
 * panels whether they are missing and swaps them for a dash if they all are. The panel for beaten
 * players builds its sentence from a localised template, in which the number gets its own colour.
 */
#include "features/statistics/screens/info_panels.h"

#include "platform/analytics/difficulty_label.h"
#include "ui/texts/plain_text.h"
#include "ui/themes/theme_manager.h"

namespace statistics {

// --- panel with a number

void InfoPanelViewController::Describe(engine::Fields& fields) {
  fields("value", _value);
  fields("dynamics", _dynamics);
  fields("change", _change);
  fields("arrow", _arrow);
  fields("colour", _colour);
  fields("missingColour", _missingColour);
}

void InfoPanelViewController::OnCreate() {
  // The colours of the arrow and the change come from the theme, so they must be looked up again
  // when it changes.
  if (auto* themes = ui::ThemeManager::Instance())
    Listen(themes->OnThemeChanged, [this] { RefreshDynamics(); });
}

void InfoPanelViewController::SetValue(const PanelValue& value) {
  _value->SetText(value.Value);
  _change->SetText(value.Dynamics);
  _state = value.State;
  // A value equal to a default-constructed PanelValue counts as missing. StatisticsSection relies
  // on this flag.
  _isMissing = value == PanelValue();
  ShowValueColour();
  RefreshDynamics();
}

void InfoPanelViewController::ShowValueColour() {
  // OnFieldsChanged also leads here, possibly before the reference to the text is set.
  if (_value) _value->SetColour(_isMissing ? _missingColour : _colour);
}

void InfoPanelViewController::RefreshDynamics() {
  _dynamics->SetActive(_state != DynamicsState::None);
  const bool isBetter = _state == DynamicsState::Better;
  // A vertical scale of -1 flips the arrow, so one picture serves for both directions.
  _arrow->node().SetScale({1, isBetter ? 1.0f : -1.0f});
  const auto colour = ui::ThemeManager::GetColorStatic(isBetter ? "VardGreen" : "VardRed");
  if (!colour) return;
  _arrow->SetColour(*colour);
  _change->SetColour(*colour);
}

// --- card with several panels

void StatisticsSection::Describe(engine::Fields& fields) {
  fields("panels", _panels);
  fields("missing", _missing);
}

void StatisticsSection::HideMissingPanels() {
  const auto panels = _panels->GetAllInChildren<InfoPanelViewController>();
  // Call this after the panels have got their values, because it reads the flags set by SetValue.
  // all_of is true for an empty list, so a card without panels shows the dash too.
  const bool areMissing = std::ranges::all_of(panels, &InfoPanelViewController::IsMissing);
  _panels->SetActive(!areMissing);
  _missing->SetActive(areMissing);
}

// --- comparison with other players

std::string AddColourToPlaceholder(std::string_view sentence, base::Colour colour) {
  constexpr std::u32string_view Placeholder = U"{0}";
  constexpr std::u32string_view SpacesAndPercentSign = U" \u00A0%";
  // Searching by code point treats the no-break space as one character. In UTF-8 it takes two
  // bytes.
  const std::u32string characters = base::ToCodePoints(sentence);
  const std::size_t start = characters.find(Placeholder);
  if (start == characters.npos) throw std::invalid_argument("Key not found");
  // In "You beat {0} % of players", `start` is 9 and `end` is 15, so "{0} % " is coloured. If
  // nothing else follows, the search returns npos, which min() cuts to the length of the sentence.
  const std::size_t end = std::min(
      characters.find_first_not_of(SpacesAndPercentSign, start + Placeholder.size()), characters.size());
  const std::string textBefore = base::ToUtf8(characters.substr(0, start));
  const std::string colouredText = base::ToUtf8(characters.substr(start, end - start));
  const std::string textAfter = base::ToUtf8(characters.substr(end));
  return textBefore + "<color=" + colour.ToHex() + ">" + colouredText + "</color>" + textAfter;
}

void UsersBeatenPanelController::Describe(engine::Fields& fields) {
  fields("text", _text);
  fields("picture", _picture);
  fields("key", _valueLocKey);
  fields("valueColour", _valueColour);
}

void UsersBeatenPanelController::SetValue(base::LevelDifficulty difficulty, std::optional<int> usersBeaten) {
  _value = usersBeaten;
  node().SetActive(usersBeaten.has_value());
  if (usersBeaten) _picture->SetPicture("difficulties/" + platform::GetDifficultyName(difficulty));
  UpdateValueText();
}

void UsersBeatenPanelController::UpdateValueText() {
  if (!_value) return;
  const std::string sentence = ui::LocalizationController::Instance()->GetValueByKey(_valueLocKey);
  // The colour tags must be added before the number is filled in, because Format replaces the
  // placeholder that they are attached to.
  _text->SetText(ui::ToDisplayText(base::Format(AddColourToPlaceholder(sentence, _valueColour), *_value)));
}

}  // namespace statistics
