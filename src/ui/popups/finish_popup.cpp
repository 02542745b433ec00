#include "ui/popups/finish_popup.h"

#include "engine/canvas/layout_system.h"
#include "ui/texts/localized_text.h"

namespace ui {

void FinishPopup::Describe(engine::Fields& fields) {
  CardPopup::Describe(fields);
  fields("text", _text);
  fields("content", _contentParent);
  fields.Optional("timer", _timer);
  fields.Optional("timerText", _timerText);
}

void FinishPopup::OpenFinish(FinishPopupSettings settings) {
  _settings = std::move(settings);
  OpenCard(std::move(_settings.Card));
}

void FinishPopup::ShowLogic(Action onComplete) {
  CardPopup::ShowLogic({});
  SetTextIfNotEmpty(_text, _settings.Text);
  SetTextIfNotEmpty(Caption(), _settings.ButtonCaption);
  if (_timer) _timer->SetActive(_settings.TimerText.has_value());
  SetTextIfNotEmpty(_timerText, _settings.TimerText.value_or(""));
  if (_settings.Content.IsSet()) {
    _content = _settings.Content.Make(*_contentParent);
    if (_settings.FillContent) _settings.FillContent(*_content);
  }
  _contentParent->SetActive(!_contentParent->Children().empty());
  engine::LayoutNow(node());
  Run(onComplete);
}

void FinishPopup::HideLogic(Action onComplete) {
  if (_content) _content->Destroy();
  _settings = {};
  CardPopup::HideLogic(std::move(onComplete));
}

void FinishPopup::OnButtonClicked() {
  RequestButtonSound();
  const base::Ref self(this);
  Run(Action(_settings.OnButton));
  if (self) ClosePopUp();
}

}  // namespace ui
