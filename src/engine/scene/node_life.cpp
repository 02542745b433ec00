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
      _frameHooks{{{"OnUpdate", &Component::OnUpdate, {}},
                   {"OnLateUpdate", &Component::OnLateUpdate, {}},
                   {"OnFollow", &Component::OnFollow, {}}}} {}

void NodeLife::Call(Component& component, std::string_view hook, void (Component::*call)()) {
  RunSafely(component, hook, [&] { (component.*call)(); });
}

// --- activation

void NodeLife::Refresh(Node& subtree) {
  const bool isActive = !subtree._isDestroyed && subtree._isSelfActive &&
                        (subtree._isRoot || (subtree._parent && subtree._parent->_isActive));
  if (isActive == subtree._isActive) return;

  // A hook may show or hide other nodes, which calls this function again. The nested call appends its nodes
  // to `_changedNodes`, and removes them again before it returns.
  const std::size_t first = _changedNodes.size();
  SetSubtreeActive(subtree, isActive);
  _engine.GetRenderer().MarkChanged();

  if (isActive) {
    Create(first);
    // Mark the layout after calling the hooks, because one of them may have calculated the layout before the
    // subtree was complete.
    subtree.MarkLayout();
  } else {
    for (std::size_t each = first; each < _changedNodes.size(); ++each)
      for (std::size_t i = 0; i < _changedNodes[each]->_components.size(); ++i)
        Disable(*_changedNodes[each]->_components[i]);
  }
  _changedNodes.resize(first);
}

void NodeLife::SetSubtreeActive(Node& node, bool isActive) {
  node._isActive = isActive;
  _changedNodes.push_back(&node);
  for (const auto& component : node._components)
    isActive ? AddToFrameHooks(*component) : RemoveFromFrameHooks(*component);
  for (Node* child : node._children)
    if (child->_isSelfActive && child->_isActive != isActive) SetSubtreeActive(*child, isActive);
}

// Adds the component to the lists of components that are called in every frame. SetSubtreeActive does this
// for the whole subtree before it calls any hook, so that components created by the hooks are updated last.
void NodeLife::AddToFrameHooks(Component& component) {
  const TypeInfo& type = component.Type();
  const std::array<bool, 3> wants{type.hasUpdate, type.hasLateUpdate, type.hasFollow};
  for (std::size_t i = 0; i < _frameHooks.size(); ++i) {
    if (!wants[i] || component._slots[i] >= 0) continue;
    component._slots[i] = static_cast<int>(_frameHooks[i].components.size());
    _frameHooks[i].components.push_back(&component);
  }
  if (component._isStarted || std::exchange(component._awaitsStart, true)) return;
  _unstarted.push_back(&component);
}

void NodeLife::RemoveFromFrameHooks(Component& component) {
  for (std::size_t i = 0; i < _frameHooks.size(); ++i)
    if (const int slot = std::exchange(component._slots[i], -1); slot >= 0)
      _frameHooks[i].components[static_cast<std::size_t>(slot)] = nullptr;
}

void NodeLife::Create(std::size_t firstChanged) {
  // A hook may hide or destroy nodes later in the list, so check each node again before calling its hooks.
  for (std::size_t each = firstChanged; each < _changedNodes.size(); ++each)
    for (std::size_t i = 0; _changedNodes[each]->_isActive && i < _changedNodes[each]->_components.size();
         ++i) {
      Component& component = *_changedNodes[each]->_components[i];
      if (std::exchange(component._isCreated, true)) continue;
      Call(component, "OnCreate", &Component::OnCreate);
    }
  for (std::size_t each = firstChanged; each < _changedNodes.size(); ++each)
    for (std::size_t i = 0; _changedNodes[each]->_isActive && i < _changedNodes[each]->_components.size();
         ++i)
      Enable(*_changedNodes[each]->_components[i]);
}

void NodeLife::Added(Component& component) {
  if (!component.node().IsActive()) return;
  AddToFrameHooks(component);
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
  // If OnStart was skipped because the component was disabled, this schedules it again.
  AddToFrameHooks(component);
  Call(component, "OnEnable", &Component::OnEnable);
}

void NodeLife::Disable(Component& component) {
  if (std::exchange(component._isRunning, false)) Call(component, "OnDisable", &Component::OnDisable);
  // Routines continue if only the component is disabled, but stop if its node is hidden. If the node is being
  // destroyed, End() stops them after the last hooks.
  if (!component.node().IsActive() && !component.node().IsDestroyed())
    _engine.GetRoutines().StopAll(component);
}

// --- frames

void NodeLife::StartNow(Component& component) {
  if (!component._isCreated || std::exchange(component._isStarted, true)) return;
  Call(component, "OnStart", &Component::OnStart);
}

void NodeLife::StartNew() {
  // If an OnStart creates components, they are started in the same loop.
  for (std::size_t i = 0; i < _unstarted.size(); ++i) {
    Component& component = *_unstarted[i];
    component._awaitsStart = false;
    if (component._isRunning) StartNow(component);
  }
  _unstarted.clear();
}

void NodeLife::Run(FrameHook& frameHook) {
  // Components that are added during the loop are first called in the next frame.
  const std::size_t count = frameHook.components.size();
  for (std::size_t i = 0; i < count; ++i)
    if (Component* component = frameHook.components[i];
        component && component->_isRunning && component->_isStarted)
      Call(*component, frameHook.hook, frameHook.call);
}

void NodeLife::Update() {
  Run(_frameHooks[0]);
}
void NodeLife::LateUpdate() {
  Run(_frameHooks[1]);
  Run(_frameHooks[2]);
}

// --- destruction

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
    // Keep the node's parent pointer for now, so that hooks and log entries can still use its path.
    std::erase(node._parent->_children, &node);
  }
  Refresh(node);

  for (Node* each : all)
    for (std::size_t i = 0; i < each->_components.size(); ++i)
      if (Component& component = *each->_components[i]; component._isCreated)
        Call(component, "OnDestroy", &Component::OnDestroy);
  for (Node* each : all) {
    for (std::size_t i = 0; i < each->_components.size(); ++i) End(*each->_components[i]);
    each->ClearReferences();
  }
  node._parent = nullptr;
  _destroyed.emplace_back(&node);
}

void NodeLife::End(Component& component) {
  _engine.GetRoutines().StopAll(component);
  component._owned.Clear();
  component.ClearReferences();
}

void NodeLife::FreeDestroyed() {
  for (std::size_t i = 0; i < _frameHooks.size(); ++i) {
    std::vector<Component*>& components = _frameHooks[i].components;
    std::erase(components, nullptr);
    for (std::size_t slot = 0; slot < components.size(); ++slot)
      components[slot]->_slots[i] = static_cast<int>(slot);
  }
  if (_destroyed.empty()) return;
  _engine.GetLayout().ForgetDestroyed();
  std::erase_if(_unstarted, [](Component* component) { return component->node().IsDestroyed(); });
  _engine.GetTweens().ForgetDestroyed();
  // Destructors may destroy more nodes.
  while (!_destroyed.empty()) {
    const auto destroyed = std::exchange(_destroyed, {});
  }
}

}  // namespace engine
