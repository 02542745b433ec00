#include "features/events/screens/event_widgets.h"

#include <algorithm>

#include "engine/draw/graphic.h"
#include "engine/motion/animate.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"
#include "engine/text/text.h"
#include "features/events/event_instance.h"
#include "ui/texts/countdown_text.h"
#include "ui/texts/localization_controller.h"

namespace events {

void BindToEvent(engine::Node& root, EventInstance& event) {
  for (IEventBound* bound : root.GetAllInChildren<IEventBound>()) bound->Initialize(event);
}

void StartTimer(ui::Countdown& countdown, EventInstance& event, std::string unitsPrefix,
                std::function<void()> onEnd) {
  countdown.SetUnits(std::move(unitsPrefix), event.Assets().TextsType());
  const auto left = [event = event.weak_from_this()] {
    const auto running = event.lock();
    return core::LocalTime::FromUnix(running ? running->FinishDate() : 0) - core::LocalNow();
  };
  countdown.Start(left, std::move(onEnd));
}

// --- CommonEventsLocalizedText

void CommonEventsLocalizedText::Describe(engine::Fields& fields) {
  fields("key", _key);
  fields.Optional("text", _text);
}

void CommonEventsLocalizedText::Initialize(EventInstance& event) {
  if (std::exchange(_isInitialized, true)) return;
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

// --- CommonEventsThemedStatesButton

void CommonEventsThemedStatesButton::Element::Describe(engine::Fields& fields) {
  fields("graphic", graphic);
  fields("key", key);
  fields("useAlpha", useAlpha);
}

void CommonEventsThemedStatesButton::Look::Describe(engine::Fields& fields) {
  fields("state", state);
  fields("alpha", alpha);
  fields("element", elements);
}

void CommonEventsThemedStatesButton::Describe(engine::Fields& fields) {
  VardButton::Describe(fields);
  fields("animated", _isAnimated);
  fields("duration", _animationDuration);
  fields("look", _looks);
  fields("stopsAtGap", _stopsAtGap);
}

void CommonEventsThemedStatesButton::Initialize(EventInstance& event) {
  if (std::exchange(_isInitialized, true)) return;
  _event = event.weak_from_this();
  if (auto* themes = ui::ThemeManager::Instance()) Listen(themes->OnThemeChanged, [this] { Paint(true); });
  Paint(true);
}

void CommonEventsThemedStatesButton::OnDisable() {
  _transition.Complete();
  VardButton::OnDisable();
}

void CommonEventsThemedStatesButton::OnStateChanged(engine::ControlState state, bool atOnce) {
  VardButton::OnStateChanged(state, atOnce);
  if (std::exchange(_shownState, state) != state) Paint(atOnce || !_isAnimated);
}

void CommonEventsThemedStatesButton::Paint(bool atOnce) {
  _transition.Complete();
  const auto event = _event.lock();
  auto look = std::ranges::find(_looks, _shownState, &Look::state);
  if (look == _looks.end()) look = std::ranges::find(_looks, engine::ControlState::Normal, &Look::state);
  if (!event || look == _looks.end()) return;
  if (!atOnce) _transition = engine::MakeSequence(*this);
  for (const Element& element : look->elements) {
    auto colour = event->Assets().GetColor(element.key);
    const bool isGap = !colour || !element.graphic;
    if (isGap && _stopsAtGap) return;
    if (isGap) continue;
    if (!element.useAlpha) colour->a = look->alpha;
    if (atOnce)
      element.graphic->SetColour(*colour);
    else
      _transition.Insert(0, engine::ColourTo(*element.graphic, *colour, _animationDuration));
  }
}

// --- CommonEventsGiftBox

void CommonEventsGiftBox::Describe(engine::Fields& fields) {
  fields("box", _box);
  fields("startAngle", _startAngle);
  fields("targetAngle", _targetAngle);
  fields("delay", _delay);
  fields("duration", _duration);
  fields("cycles", _cycles);
  fields("point1", _point1);
  fields("point2", _point2);
}

void CommonEventsGiftBox::OnEnable() {
  if (!_box) return;
  _box->SetRotation(_startAngle);
  const base::Curve curve{_point1.x, _point1.y, _point2.x, _point2.y};
  _wobble = engine::MakeSequence(*this);
  _wobble.AppendInterval(_delay);
  float side = _startAngle >= 0 ? -1 : 1;
  for (int swing = 0; swing < _cycles; ++swing, side = -side)
    _wobble.Append(engine::RotateTo(*_box, side * _targetAngle, _duration).SetEase(curve));
  _wobble.Append(engine::RotateTo(*_box, _startAngle, _duration).SetEase(curve));
  _wobble.SetLoops(-1);
}

void CommonEventsGiftBox::OnDisable() {
  _wobble.Kill();
  if (_box) _box->SetRotation(_startAngle);
}

void CommonEventsGiftBox::SetStartAngle(float angle) {
  _startAngle = angle;
  if (!_wobble.IsActive()) return;
  OnDisable();
  OnEnable();
}

}  // namespace events
