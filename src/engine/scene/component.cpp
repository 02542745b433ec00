/*
 * Passes a component's requests on to the engine's lifecycle, routines and tweens, which it
 * reaches through its node. SetEnabled alone checks whether there is a node.
 */
#include "engine/scene/component.h"

#include "engine/engine.h"
#include "engine/scene/node_lifecycle.h"

namespace engine {

Engine& Component::engine() const {
  return _node->engine();
}

bool Component::IsActiveAndEnabled() const {
  return _isEnabled && _node->IsActive();
}

void Component::SetEnabled(bool isEnabled) {
  if (_isEnabled == isEnabled) return;
  _isEnabled = isEnabled;
  if (_node) engine().GetLifecycle().OnEnabledChanged(*this);
}

RoutineHandle Component::Start(Routine routine) {
  if (!_node->IsActive()) return {};
  return engine().GetRoutines().Start(std::move(routine), this);
}

void Component::StopRoutines() {
  engine().GetRoutines().StopAll(*this);
}

Tween Component::After(float seconds, std::function<void()> action) {
  // This tween has no value to animate and only serves as a timer, with `action` as its complete
  // callback.
  Tween call = engine().GetTweens().Add(seconds, {});
  return call.LinkTo(*this).OnComplete(std::move(action));
}

}  // namespace engine
