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
}

void InfoPanelViewController::OnCreate() {
  if (auto* themes = ui::ThemeManager::Instance())
    Listen(themes->OnThemeChanged, [this] { RefreshDynamics(); });
}

void InfoPanelViewController::SetValue(const PanelValue& value) {
  _value->SetText(value.Value);
  _change->SetText(value.Dynamics);
  _state = value.State;
  RefreshDynamics();
}

void InfoPanelViewController::RefreshDynamics() {
  _dynamics->SetActive(_state != DynamicsState::None);
  const bool isBetter = _state == DynamicsState::Better;
  _arrow->node().SetScale({1, isBetter ? 1.0f : -1.0f});
  const auto colour = ui::ThemeManager::GetColorStatic(isBetter ? "VardGreen" : "VardRed");
  if (!colour) return;
  _arrow->SetColour(*colour);
  _change->SetColour(*colour);
}

// --- comparison with other players

void UsersBeatenPanelController::Describe(engine::Fields& fields) {
  fields("text", _text);
  fields("picture", _picture);
  fields("key", _valueLocKey);
  fields("valueColour", _valueColour);
}

void UsersBeatenPanelController::SetValue(base::LevelDifficulty difficulty, std::optional<int> usersBeaten) {
  _value = usersBeaten;
  node().SetActive(usersBeaten.has_value());
  if (usersBeaten)
    _picture->SetPicture("illustrations/difficulty-" + platform::GetDifficultyName(difficulty));
  UpdateValueText();
}

void UsersBeatenPanelController::UpdateValueText() {
  if (!_value) return;
  const std::string sentence = ui::LocalizationController::Instance()->GetValueByKey(_valueLocKey);
  _text->SetText(ui::ToDisplayText(base::Format(AddColourToPlaceholder(sentence, _valueColour), *_value)));
}

}  // namespace statistics
