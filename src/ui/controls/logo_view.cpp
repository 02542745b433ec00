/*
 * Switches between two texts, the name and the event title, by activating one node and
 * deactivating the other. The classic text is used without a null check, so a layout must have it,
 * while the title is required only once SetEventTitle is called.
 */
#include "ui/controls/logo_view.h"

#include "engine/scene/node.h"

namespace ui {

void LogoView::Describe(engine::Fields& fields) {
  fields.Optional("container", _logoContainer);
  fields.Optional("title", _eventLevelTitle);
  fields("classic", _classicLogoTextField);
  fields.Optional("killer", _killerLogoTextField);
  fields("fixAlignment", _fixAlignment);
  fields("logoColour", _logoColour);
  fields("simpleColour", _simpleColour);
}

void LogoView::OnFieldsChanged() {
  _classicLogoTextField->SetColour(_isSimple ? _simpleColour : _logoColour);
}

void LogoView::OnCreate() {
  _classicLogoTextField->node().SetActive(true);
  if (_killerLogoTextField) _killerLogoTextField->node().SetActive(false);
}

void LogoView::SetKey(std::string key) {
  ShowEventTitle(false);
  _classicLogoTextField->SetKey(std::move(key));
}

void LogoView::SetEventTitle(std::string_view title) {
  ShowEventTitle(true);
  _eventLevelTitle->SetText(title);
}

void LogoView::ShowEventTitle(bool isShown) {
  _classicLogoTextField->node().SetActive(!isShown);
  if (_eventLevelTitle) _eventLevelTitle->node().SetActive(isShown);
}

void LogoView::SetStyle(bool simpleHeader) {
  _isSimple = simpleHeader;
  _classicLogoTextField->SetFontStyle(simpleHeader ? ProjectFontStyle::HeadlineBold
                                                   : ProjectFontStyle::Title2Bold);
  OnFieldsChanged();
}

// Without a LocalizationController, nothing is subscribed and the pivot stays as it is. The direct
// call at the end applies the current language without waiting for a change.
void LogoView::ShowLogic() {
  auto* localization = LocalizationController::Instance();
  if (!localization) return;
  _languageSubscription = localization->OnLanguageChange.Subscribe([this] { OnLocalizationChanged(); });
  OnLocalizationChanged();
}

void LogoView::OnLocalizationChanged() {
  // The pivot is at the container's right edge for Arabic and at its left edge otherwise.
  if (_fixAlignment)
    _logoContainer->SetPivot({LocalizationController::Instance()->IsArabic() ? 1.0f : 0.0f, 0.5f});
}

}  // namespace ui
