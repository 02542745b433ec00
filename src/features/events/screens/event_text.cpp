#include "features/events/screens/event_text.h"

#include "engine/scene/fields.h"
#include "engine/scene/node.h"
#include "engine/text/text.h"
#include "features/events/event_instance.h"
#include "ui/texts/localization_controller.h"

namespace events {

void CommonEventsLocalizedText::Describe(engine::Fields& fields) {
  fields("key", _key);
  fields.Optional("text", _text);
}

void CommonEventsLocalizedText::Initialize(EventInstance& event) {
  if (_isInitialized) return;
  _isInitialized = true;
  _event = event.weak_from_this();
  if (!_text) _text = node().Get<engine::Text>();
  Listen(ui::LocalizationController::Instance()->OnLanguageChange, [this] { ManualUpdateLocalization(); });
  ManualUpdateLocalization();
}

void CommonEventsLocalizedText::SetNewKey(std::string key) {
  if (key == _key) return;
  _key = std::move(key);
  ManualUpdateLocalization();
}

void CommonEventsLocalizedText::ManualUpdateLocalization() {
  const auto event = _event.lock();
  if (!event || !_text) return;
  _text->SetText(event->Assets().Text(_key));
  Changed.Invoke();
}

}  // namespace events
