/*
 * Implements the rows: their visibility, their colours and their reaction to taps. Initialize
 * binds a control to its model and must come first, because the other steps read the settings
 * through that model. The window then shows the rows, updates their layout and subscribes them.
 * Colour changes go through SetSelected, which remembers the state and calls the virtual
 * ShowColours, so a theme change can repeat it.
 */
#include "features/me/screens/me_window_controls.h"

#include "core/device/screen_utils.h"
#include "engine/canvas/groups.h"
#include "features/me/screens/me_window_groups_controller.h"
#include "ui/themes/theme_manager.h"

namespace me {

using ui::ThemeManager;

namespace {
constexpr std::string_view SelectedBackground = "me_window_tablet_selected_color";

void SetThemeColour(engine::Graphic& graphic, std::string_view key) {
  // If the theme has no colour for the key, the graphic keeps the one it has.
  if (const auto colour = ThemeManager::GetColorStatic(key)) graphic.SetColour(*colour);
}

void SetTextKey(ui::LocalizedText& text, const std::string& key) {
  // A text without a key is hidden, so rows can leave out the title or subtitle.
  text.node().SetActive(!key.empty());
  text.SetKey(key);
}
}  // namespace

// --- MeWindowControl

void MeWindowControl::Initialize(MeWindowElementModel& model) {
  _model = &model;
  if (!Settings().Name.empty()) node().SetName(Settings().Name);
  ConfigureHeight();
  OnInitialize();
}

void MeWindowControl::ConfigureHeight() {
  node().Get<engine::LayoutElement>()->SetMinimum({-1, Settings().Height});
}

void MeWindowControl::ShowLogic() {
  _isShown = true;
  node().SetActive(true);
  // A row that reappears starts unselected. Callers that want it selected must call Select
  // afterwards.
  Deselect();
}

void MeWindowControl::HideLogic() {
  _isShown = false;
  node().SetActive(false);
}

void MeWindowControl::UpdateLayout() {
  // Rows without an availability function are left as ShowLogic or HideLogic last set them.
  if (!Settings().GetControlAvailabilityFunc) return;
  const bool isAvailable = _model->IsAvailable();
  // Acts only on a change. Calling ShowLogic on a row that is already shown would clear the
  // selection of the row whose pane is open.
  if (isAvailable && !_isShown) ShowLogic();
  if (!isAvailable && _isShown) HideLogic();
}

void MeWindowControl::SetSelected(bool isSelected) {
  _isSelected = isSelected;
  ShowColours(isSelected);
}

// --- MeWindowControlButton

void MeWindowControlButton::Describe(engine::Fields& fields) {
  fields("button", _button);
  fields("title", _title);
  fields("icon", _icon);
  fields("plate", _iconBackground);
  fields("chevron", _chevron);
}

void MeWindowControlButton::OnInitialize() {
  SetTextKey(*_title, Settings().LocalizationKeyTitle);
  _icon->SetPicture(Settings().Sprite);
  _icon->node().SetActive(!Settings().Sprite.empty());
  _chevron->SetActive(!core::ScreenUtils::IsTablet());
  _button->SetInteractable(Settings().IsInteractable);
}

void MeWindowControlButton::Subscribe() {
  _clickSubscription = _button->Subscribe([this] { OnButtonClick(); });
  // The window only listens for theme changes while it is subscribed, so the colours are refreshed
  // here in case the theme changed before.
  OnThemeChanged();
}

void MeWindowControlButton::OnButtonClick() {
  // The row's own action runs before the pane opens. A row may have both, and the pane area
  // ignores a row that has no pane.
  if (Settings().PressActionDefault) Settings().PressActionDefault(*_model);
  if (_model->PressActionInner) _model->PressActionInner(*_model);
}

void MeWindowControlButton::ShowColours(bool isSelected) {
  const auto pressed = ThemeManager::GetColorStatic(SelectedBackground);
  // A selected row uses the same colour for both states, so a press does not change its look. If
  // either colour is missing from the theme, the button keeps its old ones.
  const auto normal = isSelected ? pressed : ThemeManager::GetColorStatic("me_window_button_background");
  if (normal && pressed) _button->SetButtonColours(*normal, *pressed);
  SetThemeColour(*_title, isSelected ? "me_window_title_text_selected" : "me_window_title_text");
  SetThemeColour(*_icon, Settings().SpriteColor);
  // Some icon backgrounds would be invisible on the selected row.
  SetThemeColour(*_iconBackground, isSelected ? "me_window_button_background" : Settings().SpriteBackColor);
}

// --- MeWindowControlDefaultButton

void MeWindowControlDefaultButton::Describe(engine::Fields& fields) {
  MeWindowControlButton::Describe(fields);
  fields("background", _background);
}

void MeWindowControlDefaultButton::PostUpdateLayout() {
  // Reads the visibility of other rows, which is only up to date once UpdateLayout has run for all
  // of them.
  _model->GroupsController->UpdateGroupLineVisibility(*_model);
  ConfigureGroupBackground();
}

void MeWindowControlDefaultButton::ConfigureGroupBackground() {
  using enum ui::ButtonRounding;
  const MeWindowGroupsController& groups = *_model->GroupsController;
  // A row that is alone in its group is also the first and the last, so this case must be checked
  // first, or only its top would be round. With three visible rows, the results are Top, None and
  // Bottom.
  if (groups.IsOneVisibleElementInGroup(*_model)) return _background->SetRounding(Around);
  if (groups.IsFirstVisibleElement(*_model)) return _background->SetRounding(Top);
  _background->SetRounding(groups.IsLastVisibleElement(*_model) ? Bottom : None);
}

// --- MeWindowControlBigButton

void MeWindowControlBigButton::Describe(engine::Fields& fields) {
  MeWindowControlButton::Describe(fields);
  fields("subtitle", _subtitle);
}

void MeWindowControlBigButton::OnInitialize() {
  MeWindowControlButton::OnInitialize();
  SetTextKey(*_subtitle, Settings().LocalizationKeySubtitile);
}

void MeWindowControlBigButton::ShowColours(bool isSelected) {
  // Must run first, because it gives the icon background of a selected row the normal button
  // colour, which is then replaced below. For an unselected row, it restores the row's own colour.
  MeWindowControlButton::ShowColours(isSelected);
  // The background of the picture covers a large part of the row, so it needs the colour of the selected row.
  if (isSelected) SetThemeColour(*_iconBackground, SelectedBackground);
}

}  // namespace me
