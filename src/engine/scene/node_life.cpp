#include "engine/scene/node_life.h"

#include <functional>

#include "engine/canvas/layout_system.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/motion/routine.h"
#include "engine/motion/tween.h"
#include "engine/scene/component.h"

namespace engine {

NodeLife::NodeLife(Engine& engine)
    : _engine(engine),
      _turns{{{"OnUpdate", &Component::OnUpdate, {}},
              {"OnLateUpdate", &Component::OnLateUpdate, {}},
              {"OnFollow", &Component::OnFollow, {}}}} {}

void NodeLife::Call(Component& component, std::string_view hook, void (Component::*call)()) {
  Guard(component, hook, [&] { (component.*call)(); });
}

// --- active or not

void NodeLife::Refresh(Node& subtree) {
  const bool isActive = !subtree._isDestroyed && subtree._isSelfActive &&
                        (subtree._isRoot || (subtree._parent && subtree._parent->_isActive));
  if (isActive == subtree._isActive) return;

  // A hook that shows or hides something uses the end of the list and leaves it as it was.
  const std::size_t first = _turned.size();
  SetSubtreeActive(subtree, isActive);
  _engine.GetRenderer().MarkChanged();

  if (isActive) {
    Create(first);
    // After the hooks: one of them may have laid out the subtree before all of it existed.
    subtree.MarkLayout();
  } else {
    for (std::size_t each = first; each < _turned.size(); ++each)
      for (std::size_t i = 0; i < _turned[each]->_components.size(); ++i)
        Disable(*_turned[each]->_components[i]);
  }
  _turned.resize(first);
}

void NodeLife::SetSubtreeActive(Node& node, bool isActive) {
  node._isActive = isActive;
  _turned.push_back(&node);
  for (const auto& component : node._components) isActive ? Join(*component) : Leave(*component);
  for (Node* child : node._children)
    if (child->_isSelfActive && child->_isActive != isActive) SetSubtreeActive(*child, isActive);
}

// Before any hook, so that whoever is made by one has its turn later.
void NodeLife::Join(Component& component) {
  const TypeInfo& type = component.Type();
  const std::array<bool, 3> wants{type.hasUpdate, type.hasLateUpdate, type.hasFollow};
  for (std::size_t i = 0; i < _turns.size(); ++i) {
    if (!wants[i] || component._slots[i] >= 0) continue;
    component._slots[i] = static_cast<int>(_turns[i].components.size());
    _turns[i].components.push_back(&component);
  }
  if (component._isStarted || std::exchange(component._awaitsStart, true)) return;
  _unstarted.push_back(&component);
}

void NodeLife::Leave(Component& component) {
  for (std::size_t i = 0; i < _turns.size(); ++i)
    if (const int slot = std::exchange(component._slots[i], -1); slot >= 0)
      _turns[i].components[static_cast<std::size_t>(slot)] = nullptr;
}

void NodeLife::Create(std::size_t firstTurned) {
  // A hook may hide or destroy what comes later in the list: each is looked at again before its turn.
  for (std::size_t each = firstTurned; each < _turned.size(); ++each)
    for (std::size_t i = 0; _turned[each]->_isActive && i < _turned[each]->_components.size(); ++i) {
      Component& component = *_turned[each]->_components[i];
      if (std::exchange(component._isCreated, true)) continue;
      Call(component, "OnCreate", &Component::OnCreate);
    }
  for (std::size_t each = firstTurned; each < _turned.size(); ++each)
    for (std::size_t i = 0; _turned[each]->_isActive && i < _turned[each]->_components.size(); ++i)
      Enable(*_turned[each]->_components[i]);
}

void NodeLife::Added(Component& component) {
  if (!component.node().IsActive()) return;
  Join(component);
  component._isCreated = true;
  Call(component, "OnCreate", &Component::OnCreate);
  Enable(component);
  component.node().MarkLayout();
}

void NodeLife::MakeRoot(Node& node) {
  node._isRoot = true;
  Refresh(node);
}

void NodeLife::EnabledChanged(Component& component) {
  if (component._isEnabled)
    Enable(component);
  else
    Disable(component);
}

void NodeLife::Enable(Component& component) {
  if (component._isRunning || !component._isCreated || !component.IsActiveAndEnabled()) return;
  component._isRunning = true;
  Join(component);  // what was disabled when its turn to start came is new again
  Call(component, "OnEnable", &Component::OnEnable);
}

void NodeLife::Disable(Component& component) {
  if (std::exchange(component._isRunning, false)) Call(component, "OnDisable", &Component::OnDisable);
  // A component that is merely disabled keeps its routines; of one that is destroyed they end last.
  if (!component.node().IsActive() && !component.node().IsDestroyed())
    _engine.GetRoutines().StopAll(component);
}

// --- frames

void NodeLife::StartNow(Component& component) {
  if (!component._isCreated || std::exchange(component._isStarted, true)) return;
  Call(component, "OnStart", &Component::OnStart);
}

void NodeLife::StartNew() {
  // What an OnStart creates is started in the same pass.
  for (std::size_t i = 0; i < _unstarted.size(); ++i) {
    Component& component = *_unstarted[i];
    component._awaitsStart = false;
    if (component._isRunning) StartNow(component);
  }
  _unstarted.clear();
}

void NodeLife::Run(Turn& turn) {
  // Whoever joins during the step has its first turn in the next frame.
  const std::size_t count = turn.components.size();
  for (std::size_t i = 0; i < count; ++i)
    if (Component* component = turn.components[i];
        component && component->_isRunning && component->_isStarted)
      Call(*component, turn.hook, turn.call);
}

void NodeLife::Update() {
  Run(_turns[0]);
}
void NodeLife::LateUpdate() {
  Run(_turns[1]);
  Run(_turns[2]);
}

// --- the end

void NodeLife::Destroy(Node& node) {
  if (node._isDestroyed) return;
  std::vector<Node*> all;
  const std::function<void(Node&)> collect = [&](Node& each) {
    each._isDestroyed = true;
    all.push_back(&each);
    for (Node* child : each._children) collect(*child);
  };
  collect(node);
  node.MarkDrawing();
  if (node._parent) {
    node._parent->MarkLayout();
    // The node still knows its parent, so that hooks and the log see where it was.
    std::erase(node._parent->_children, &node);
  }
  Refresh(node);

  for (Node* each : all)
    for (std::size_t i = 0; i < each->_components.size(); ++i)
      if (Component& component = *each->_components[i]; component._isCreated)
        Call(component, "OnDestroy", &Component::OnDestroy);
  for (Node* each : all) {
    for (std::size_t i = 0; i < each->_components.size(); ++i) End(*each->_components[i]);
    each->EndReferences();
  }
  node._parent = nullptr;
  _destroyed.emplace_back(&node);
}

void NodeLife::End(Component& component) {
  _engine.GetRoutines().StopAll(component);
  component._owned.Clear();
  component.EndReferences();
}

void NodeLife::FreeDestroyed() {
  for (std::size_t i = 0; i < _turns.size(); ++i) {
    std::vector<Component*>& components = _turns[i].components;
    std::erase(components, nullptr);
    for (std::size_t slot = 0; slot < components.size(); ++slot)
      components[slot]->_slots[i] = static_cast<int>(slot);
  }
  if (_destroyed.empty()) return;
  _engine.GetLayout().ForgetDestroyed();
  std::erase_if(_unstarted, [](Component* component) { return component->node().IsDestroyed(); });
  _engine.GetTweens().ForgetDestroyed();
  // What is freed may end more.
  while (!_destroyed.empty()) {
    const auto destroyed = std::exchange(_destroyed, {});
  }
}

}  // namespace engine
