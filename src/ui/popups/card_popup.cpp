#include "ui/popups/card_popup.h"

#include "ui/controls/vard_button.h"
#include "ui/sound/playback_controller.h"
#include "ui/texts/localized_text.h"
#include "ui/windows/windows_manager.h"

namespace ui {

void CardPopup::Describe(engine::Fields& fields) {
  AbstractWindowViewController::Describe(fields);
  fields.Optional("title", _title);
  fields("button", _button);
  fields("caption", _caption);
}

void CardPopup::SetTextIfNotEmpty(const base::Ref<LocalizedText>& text, const std::string& displayText) {
  if (!text || displayText.empty()) return;
  text->SetKey({});
  text->SetText(displayText);
}

void CardPopup::OpenCard(CardPopupSettings settings) {
  _cardSettings = std::move(settings);
  node().SetOrder(_cardSettings.SortingOrder.value_or(0));
  SetTextIfNotEmpty(_title, _cardSettings.Title);
  Run(std::exchange(_cardSettings.OnOpen, nullptr));
}

void CardPopup::Show(bool playAnimation, Action onComplete) {
  AbstractWindowViewController::Show(playAnimation && _cardSettings.IsAnimated, std::move(onComplete));
}

void CardPopup::Hide(bool beforePopup, bool playAnimation, Action onComplete) {
  Action onClosed;
  const bool disappears = !beforePopup;  // another popup only covers this one
  if (disappears) onClosed = std::exchange(_cardSettings.OnClosed, nullptr);
  // Call `onComplete` first, so that this popup is closed before `onClosed` opens another one.
  Action onHidden = [onComplete = std::move(onComplete), onClosed = std::move(onClosed)] {
    Run(onComplete);
    Run(onClosed);
  };
  const bool isAnimated = playAnimation && _cardSettings.IsAnimated;
  AbstractWindowViewController::Hide(beforePopup, isAnimated, std::move(onHidden));
}

void CardPopup::OnSubscribe() {
  _clicks.Listen(_button->Clicked, [this] { OnButtonClicked(); });
}

void CardPopup::RequestButtonSound() {
  if (_cardSettings.ClickSound)
    _cardSettings.ClickSound();
  else
    PlaySound(base::SoundType::Button);
}

void CardPopup::ClosePopUp() {
  if (const Action customClose = _cardSettings.Close) return customClose();
  Manager().Back();
}

}  // namespace ui
