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
  countdown.SetUnits(std::move(unitsPrefix), event.Assets().TextKeySuffix());
  const auto getTimeLeft = [event = event.weak_from_this()] {
    const auto runningEvent = event.lock();
    return core::LocalTime::FromUnix(runningEvent ? runningEvent->FinishDate() : 0) - core::LocalNow();
  };
  countdown.Start(getTimeLeft, std::move(onEnd));
}

// --- CommonEventsLocalizedText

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

// --- CommonEventsThemedStatesButton

void CommonEventsThemedStatesButton::Element::Describe(engine::Fields& fields) {
  fields("graphic", graphic);
  fields("key", key);
  fields("useAlpha", keepsOwnAlpha);
}

void CommonEventsThemedStatesButton::StateColours::Describe(engine::Fields& fields) {
  fields("state", state);
  fields("alpha", alpha);
  fields("element", elements);
}

void CommonEventsThemedStatesButton::Describe(engine::Fields& fields) {
  VardButton::Describe(fields);
  fields("animated", _isAnimated);
  fields("duration", _animationDuration);
  fields("look", _stateColours);
  fields("stopsAtGap", _stopsAtMissingColour);
}

void CommonEventsThemedStatesButton::Initialize(EventInstance& event) {
  if (_isInitialized) return;
  _isInitialized = true;
  _event = event.weak_from_this();
  if (auto* themes = ui::ThemeManager::Instance())
    Listen(themes->OnThemeChanged, [this] { ApplyColours(true); });
  ApplyColours(true);
}

void CommonEventsThemedStatesButton::OnDisable() {
  _transition.Complete();
  VardButton::OnDisable();
}

void CommonEventsThemedStatesButton::OnStateChanged(engine::ControlState state, bool isImmediate) {
  VardButton::OnStateChanged(state, isImmediate);
  if (state == _shownState) return;
  _shownState = state;
  ApplyColours(isImmediate || !_isAnimated);
}

// Returns the colours for the current state. If there are none, returns those for the normal state, or null.
const CommonEventsThemedStatesButton::StateColours* CommonEventsThemedStatesButton::FindShownColours() const {
  for (const engine::ControlState state : {_shownState, engine::ControlState::Normal}) {
    const auto colours = std::ranges::find(_stateColours, state, &StateColours::state);
    if (colours != _stateColours.end()) return &*colours;
  }
  return nullptr;
}

void CommonEventsThemedStatesButton::ApplyColours(bool isImmediate) {
  _transition.Complete();
  const auto event = _event.lock();
  const StateColours* stateColours = FindShownColours();
  if (!event || !stateColours) return;
  if (!isImmediate) _transition = engine::MakeSequence(*this);
  for (const Element& element : stateColours->elements) {
    auto colour = event->Assets().GetColor(element.key);
    const bool canApply = colour && element.graphic;
    if (!canApply && _stopsAtMissingColour) return;
    if (!canApply) continue;
    if (!element.keepsOwnAlpha) colour->a = stateColours->alpha;
    ApplyColour(*element.graphic, *colour, isImmediate);
  }
}

void CommonEventsThemedStatesButton::ApplyColour(engine::Graphic& graphic, base::Colour colour,
                                                 bool isImmediate) {
  constexpr float atStart = 0;
  if (isImmediate)
    graphic.SetColour(colour);
  else
    _transition.Insert(atStart, engine::ColourTo(graphic, colour, _animationDuration));
}

// --- CommonEventsGiftBox

void CommonEventsGiftBox::Describe(engine::Fields& fields) {
  fields("box", _box);
  fields("startAngle", _startAngle);
  fields("targetAngle", _targetAngle);
  fields("delay", _delay);
  fields("duration", _duration);
  fields("cycles", _cycles);
  fields("point1", _curvePoint1);
  fields("point2", _curvePoint2);
}

void CommonEventsGiftBox::OnEnable() {
  if (!_box) return;
  _box->SetRotation(_startAngle);
  const base::Curve easing{_curvePoint1.x, _curvePoint1.y, _curvePoint2.x, _curvePoint2.y};
  _wobble = engine::MakeSequence(*this);
  _wobble.AppendInterval(_delay);
  float direction = _startAngle >= 0 ? -1 : 1;
  for (int swing = 0; swing < _cycles; ++swing, direction = -direction)
    _wobble.Append(engine::RotateTo(*_box, direction * _targetAngle, _duration).SetEase(easing));
  _wobble.Append(engine::RotateTo(*_box, _startAngle, _duration).SetEase(easing));
  constexpr int forever = -1;
  _wobble.SetLoops(forever);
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
