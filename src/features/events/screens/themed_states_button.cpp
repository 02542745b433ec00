#include "features/events/screens/themed_states_button.h"

#include <algorithm>

#include "engine/draw/graphic.h"
#include "engine/motion/animate.h"
#include "engine/scene/fields.h"
#include "features/events/event_instance.h"

namespace events {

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

}  // namespace events
