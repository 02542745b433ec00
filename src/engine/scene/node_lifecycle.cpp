#include "engine/scene/node_lifecycle.h"

#include <functional>

#include "engine/canvas/layout_system.h"
#include "engine/draw/renderer.h"
#include "engine/engine.h"
#include "engine/motion/routine.h"
#include "engine/motion/tween.h"
#include "engine/scene/component.h"

namespace engine {

NodeLifecycle::NodeLifecycle(Engine& engine)
    : _engine(engine),
      _frameHooks{{{"OnUpdate", &Component::OnUpdate, {}},
                   {"OnLateUpdate", &Component::OnLateUpdate, {}},
                   {"OnFollow", &Component::OnFollow, {}}}} {}

void NodeLifecycle::Call(Component& component, std::string_view hook, void (Component::*call)()) {
  RunSafely(component, hook, [&] { (component.*call)(); });
}

// --- activation

void NodeLifecycle::UpdateActiveStates(Node& subtree) {
  const bool isParentActive = subtree._isRoot || (subtree._parent && subtree._parent->_isActive);
  const bool isActive = isParentActive && subtree._isSelfActive && !subtree._isDestroyed;
  if (isActive == subtree._isActive) return;
  // A hook may show or hide other nodes, which calls this function again. The nested call appends its nodes
  // to `_changedNodes`, and removes them again before it returns.
  const std::size_t firstChanged = _changedNodes.size();
  SetSubtreeActive(subtree, isActive, _changedNodes);
  _engine.GetRenderer().RequestRedraw();
  if (isActive) {
    CreateAndEnable(firstChanged);
    // Request a new layout after calling the hooks, because one of them may have calculated the layout before
    // the subtree was complete.
    subtree.RequestLayout();
  } else {
    DisableComponents(firstChanged);
  }
  _changedNodes.resize(firstChanged);
}

// Activates or deactivates the node and its descendants, except for subtrees that are switched off. Adds all
// changed nodes to `changedNodes`, parents first.
void NodeLifecycle::SetSubtreeActive(Node& node, bool isActive, std::vector<Node*>& changedNodes) {
  node._isActive = isActive;
  changedNodes.push_back(&node);
  for (const auto& component : node._components) {
    if (isActive) {
      AddToFrameHooks(*component);
      QueueStart(*component);
    } else {
      RemoveFromFrameHooks(*component);
    }
  }
  for (Node* child : node._children)
    if (child->_isSelfActive && child->_isActive != isActive)
      SetSubtreeActive(*child, isActive, changedNodes);
}

// Adds the component to the lists of components that are called in every frame. When a subtree becomes
// active, this is done for all of its components before any hook is called. This way, components created by
// the hooks are updated last.
void NodeLifecycle::AddToFrameHooks(Component& component) {
  const TypeInfo& type = component.Type();
  const std::array<bool, 3> overridesHook{type.hasUpdate, type.hasLateUpdate, type.hasFollow};
  for (std::size_t i = 0; i < _frameHooks.size(); ++i) {
    int& index = component._hookIndices[i];
    const bool isAlreadyAdded = index >= 0;
    if (!overridesHook[i] || isAlreadyAdded) continue;
    index = static_cast<int>(_frameHooks[i].components.size());
    _frameHooks[i].components.push_back(&component);
  }
}

void NodeLifecycle::RemoveFromFrameHooks(Component& component) {
  for (std::size_t i = 0; i < _frameHooks.size(); ++i) {
    int& index = component._hookIndices[i];
    if (index < 0) continue;
    _frameHooks[i].components[static_cast<std::size_t>(index)] = nullptr;
    index = -1;
  }
}

void NodeLifecycle::QueueStart(Component& component) {
  if (component._isStarted || component._isStartQueued) return;
  component._isStartQueued = true;
  _unstartedComponents.push_back(&component);
}

void NodeLifecycle::CreateAndEnable(std::size_t firstChanged) {
  ForEachActiveComponent(firstChanged, &NodeLifecycle::CreateIfNew);
  ForEachActiveComponent(firstChanged, &NodeLifecycle::Enable);
}

void NodeLifecycle::ForEachActiveComponent(std::size_t firstChanged,
                                           void (NodeLifecycle::*action)(Component&)) {
  for (std::size_t nodeIndex = firstChanged; nodeIndex < _changedNodes.size(); ++nodeIndex) {
    const Node& node = *_changedNodes[nodeIndex];
    for (std::size_t i = 0; i < node._components.size(); ++i) {
      // The action calls hooks, and each of them may hide or destroy this node or later ones.
      if (!node._isActive) break;
      (this->*action)(*node._components[i]);
    }
  }
}

void NodeLifecycle::DisableComponents(std::size_t firstChanged) {
  for (std::size_t nodeIndex = firstChanged; nodeIndex < _changedNodes.size(); ++nodeIndex) {
    const Node& node = *_changedNodes[nodeIndex];
    for (std::size_t i = 0; i < node._components.size(); ++i) Disable(*node._components[i]);
  }
}

void NodeLifecycle::OnComponentAdded(Component& component) {
  if (!component.node().IsActive()) return;
  AddToFrameHooks(component);
  QueueStart(component);
  CreateIfNew(component);
  Enable(component);
  component.node().RequestLayout();
}

void NodeLifecycle::MakeRoot(Node& node) {
  node._isRoot = true;
  UpdateActiveStates(node);
}

void NodeLifecycle::OnEnabledChanged(Component& component) {
  if (component._isEnabled)
    Enable(component);
  else
    Disable(component);
}

void NodeLifecycle::CreateIfNew(Component& component) {
  if (component._isCreated) return;
  component._isCreated = true;
  Call(component, "OnCreate", &Component::OnCreate);
}

void NodeLifecycle::Enable(Component& component) {
  if (component._isRunning || !component._isCreated || !component.IsActiveAndEnabled()) return;
  component._isRunning = true;
  // If OnStart was skipped because the component was disabled, this schedules it again.
  QueueStart(component);
  Call(component, "OnEnable", &Component::OnEnable);
}

void NodeLifecycle::Disable(Component& component) {
  if (component._isRunning) {
    component._isRunning = false;
    Call(component, "OnDisable", &Component::OnDisable);
  }
  // If only the component is disabled, its routines continue. If its node is hidden, they stop. If the node
  // is being destroyed, Disconnect() stops them after the last hooks.
  const bool isNodeHidden = !component.node().IsActive() && !component.node().IsDestroyed();
  if (isNodeHidden) _engine.GetRoutines().StopAll(component);
}

// --- frames

void NodeLifecycle::StartNewComponents() {
  // If OnStart creates more components, they are started in the same loop.
  for (std::size_t i = 0; i < _unstartedComponents.size(); ++i) {
    Component& component = *_unstartedComponents[i];
    component._isStartQueued = false;
    if (!component._isRunning || component._isStarted) continue;
    component._isStarted = true;
    Call(component, "OnStart", &Component::OnStart);
  }
  _unstartedComponents.clear();
}

void NodeLifecycle::CallOnRunningComponents(FrameHook& frameHook) {
  // Components that are added during the loop are first called in the next frame.
  const std::size_t count = frameHook.components.size();
  for (std::size_t i = 0; i < count; ++i) {
    Component* component = frameHook.components[i];
    const bool isReady = component && component->_isRunning && component->_isStarted;
    if (isReady) Call(*component, frameHook.name, frameHook.function);
  }
}

void NodeLifecycle::Update() {
  CallOnRunningComponents(_frameHooks[0]);
}
void NodeLifecycle::LateUpdate() {
  CallOnRunningComponents(_frameHooks[1]);
  CallOnRunningComponents(_frameHooks[2]);
}

// --- destruction

// Marks the node and its descendants as destroyed, and adds them to `destroyedNodes`, parents first.
void NodeLifecycle::MarkSubtreeDestroyed(Node& node, std::vector<Node*>& destroyedNodes) {
  node._isDestroyed = true;
  destroyedNodes.push_back(&node);
  for (Node* child : node._children) MarkSubtreeDestroyed(*child, destroyedNodes);
}

void NodeLifecycle::Destroy(Node& node) {
  if (node._isDestroyed) return;
  std::vector<Node*> destroyedNodes;
  MarkSubtreeDestroyed(node, destroyedNodes);
  node.RequestRedraw();
  if (node._parent) {
    node._parent->RequestLayout();
    // Keep the node's parent pointer for now, so that hooks and log entries can still get the node's path.
    std::erase(node._parent->_children, &node);
  }
  UpdateActiveStates(node);
  for (const Node* destroyedNode : destroyedNodes) CallOnDestroy(*destroyedNode);
  for (Node* destroyedNode : destroyedNodes) Disconnect(*destroyedNode);
  node._parent = nullptr;
  _destroyed.emplace_back(&node);
}

void NodeLifecycle::CallOnDestroy(const Node& node) {
  for (std::size_t i = 0; i < node._components.size(); ++i) {
    Component& component = *node._components[i];
    if (component._isCreated) Call(component, "OnDestroy", &Component::OnDestroy);
  }
}

// Stops everything that could still call the node's components or refer to them.
void NodeLifecycle::Disconnect(Node& node) {
  for (std::size_t i = 0; i < node._components.size(); ++i) {
    Component& component = *node._components[i];
    _engine.GetRoutines().StopAll(component);
    component._owned.Clear();
    component.ClearReferences();
  }
  node.ClearReferences();
}

// Removes the null pointers that removed components have left in the lists of the frame hooks.
void NodeLifecycle::RemoveEmptySlots() {
  for (std::size_t hook = 0; hook < _frameHooks.size(); ++hook) {
    std::vector<Component*>& components = _frameHooks[hook].components;
    std::erase(components, nullptr);
    for (std::size_t i = 0; i < components.size(); ++i)
      components[i]->_hookIndices[hook] = static_cast<int>(i);
  }
}

void NodeLifecycle::DeleteDestroyedNodes() {
  RemoveEmptySlots();
  if (_destroyed.empty()) return;
  _engine.GetLayout().RemoveDestroyed();
  std::erase_if(_unstartedComponents, [](Component* component) { return component->node().IsDestroyed(); });
  _engine.GetTweens().RemoveDestroyed();
  // Destructors may destroy more nodes.
  while (!_destroyed.empty()) {
    std::vector<std::unique_ptr<Node>> nodesToDelete;
    nodesToDelete.swap(_destroyed);
  }
}

}  // namespace engine
