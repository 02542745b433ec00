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

void CardPopup::SetShownText(const base::Ref<LocalizedText>& text, const std::string& shown) {
  if (!text || shown.empty()) return;
  text->SetKey({});
  text->SetText(shown);
}

void CardPopup::OpenCard(CardPopupSettings settings) {
  _card = std::move(settings);
  node().SetOrder(_card.SortingOrder.value_or(0));
  SetShownText(_title, _card.Title);
  Run(std::exchange(_card.OnOpen, nullptr));
}

void CardPopup::Show(bool playAnimation, Action onComplete) {
  AbstractWindowViewController::Show(playAnimation && _card.IsAnimated, std::move(onComplete));
}

void CardPopup::Hide(bool beforePopup, bool playAnimation, Action onComplete) {
  Action onClosed = beforePopup ? nullptr : std::exchange(_card.OnClosed, nullptr);
  // Call `onComplete` first, so that the window manager finishes closing this popup. Only then call
  // `onClosed`, which may open another popup.
  AbstractWindowViewController::Hide(beforePopup, playAnimation && _card.IsAnimated,
                                     [onComplete = std::move(onComplete), onClosed = std::move(onClosed)] {
                                       Run(onComplete);
                                       Run(onClosed);
                                     });
}

void CardPopup::OnSubscribe() {
  _clicks.Listen(_button->Clicked, [this] { OnButton(); });
}

void CardPopup::RequestButtonSound() {
  _card.ClickSound ? _card.ClickSound() : PlaySound(base::SoundType::Button);
}

void CardPopup::ClosePopUp() {
  if (const Action close = _card.Close) return close();
  Manager().Back();
}

}  // namespace ui
