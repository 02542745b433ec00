#include "engine/scene/node_life.h"

#include "engine/canvas/layout_system.h"
#include "engine/engine.h"
#include "engine/motion/routine.h"
#include "engine/scene/component.h"

namespace engine {

namespace {
// The active ones below and including `node`, parents first, siblings in order.
void CollectActive(Node& node, std::vector<Node*>& out) {
  if (!node.IsActive()) return;
  out.push_back(&node);
  for (Node* child : node.Children()) CollectActive(*child, out);
}

void LeaveList(std::vector<Component*>& list, int& slot) {
  if (slot >= 0) list[static_cast<std::size_t>(slot)] = nullptr;
  slot = -1;
}
}  // namespace

void NodeLife::Call(Component& component, std::string_view hook, void (Component::*call)()) {
  Guard(component, hook, [&] { (component.*call)(); });
}

void NodeLife::Refresh(Node& subtree) {
  const bool isActive = !subtree._isDestroyed && subtree._isSelfActive &&
                        (subtree._isRoot || (subtree._parent && subtree._parent->_isActive));
  if (isActive == subtree._isActive) return;

  const std::function<void(Node&, std::vector<Node*>&)> turn = [&](Node& node, std::vector<Node*>& turned) {
    if (&node != &subtree && (!node._isSelfActive || node._isActive == isActive)) return;
    node._isActive = isActive;
    turned.push_back(&node);
    for (Node* child : node._children) turn(*child, turned);
  };
  std::vector<Node*> turned;
  turn(subtree, turned);
  _engine.GetLayout().Mark(subtree);
  subtree.MarkDrawing();

  if (isActive) {
    Create(turned);
    return;
  }
  for (Node* node : turned)
    for (std::size_t i = 0; i < node->_components.size(); ++i) Disable(*node->_components[i]);
}

void NodeLife::Create(const std::vector<Node*>& nodes) {
  // A hook may hide or destroy what comes later in the list: each is looked at again before its turn.
  for (Node* node : nodes)
    for (std::size_t i = 0; node->_isActive && i < node->_components.size(); ++i) {
      Component& component = *node->_components[i];
      if (component._isCreated) continue;
      component._isCreated = true;
      Call(component, "OnCreate", &Component::OnCreate);
    }
  for (Node* node : nodes)
    for (std::size_t i = 0; node->_isActive && i < node->_components.size(); ++i)
      Enable(*node->_components[i]);
}

void NodeLife::Added(Component& component) {
  if (!component.node().IsActive()) return;
  component._isCreated = true;
  Call(component, "OnCreate", &Component::OnCreate);
  Enable(component);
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
  const TypeInfo& type = component.Type();
  if (!component._isStarted) _unstarted.push_back(&component);
  if (type.hasUpdate) {
    component._updateSlot = static_cast<int>(_updated.size());
    _updated.push_back(&component);
  }
  if (type.hasLateUpdate) {
    component._lateUpdateSlot = static_cast<int>(_lateUpdated.size());
    _lateUpdated.push_back(&component);
  }
  Call(component, "OnEnable", &Component::OnEnable);
}

void NodeLife::Disable(Component& component) {
  if (!component.node().IsActive()) _engine.GetRoutines().StopAll(component);
  if (!component._isRunning) return;
  component._isRunning = false;
  LeaveList(_updated, component._updateSlot);
  LeaveList(_lateUpdated, component._lateUpdateSlot);
  Call(component, "OnDisable", &Component::OnDisable);
}

void NodeLife::StartNow(Component& component) {
  if (component._isStarted || !component._isCreated) return;
  component._isStarted = true;
  Call(component, "OnStart", &Component::OnStart);
}

void NodeLife::StartNew() {
  // What an OnStart creates is started in the same pass.
  for (std::size_t i = 0; i < _unstarted.size(); ++i)
    if (Component* component = _unstarted[i]; component && component->_isRunning) StartNow(*component);
  _unstarted.clear();
}

void NodeLife::Run(std::vector<Component*>& list, std::string_view hook, void (Component::*call)()) {
  // Whoever joins during the step has its first turn in the next frame.
  const std::size_t count = list.size();
  for (std::size_t i = 0; i < count; ++i)
    if (Component* component = list[i]; component && component->_isStarted) Call(*component, hook, call);
}

void NodeLife::Update() {
  Run(_updated, "OnUpdate", &Component::OnUpdate);
}
void NodeLife::LateUpdate() {
  Run(_lateUpdated, "OnLateUpdate", &Component::OnLateUpdate);
}

void NodeLife::MakeRoot(Node& node) {
  node._isRoot = true;
  Refresh(node);
}

void NodeLife::End(Component& component) {
  _engine.GetRoutines().StopAll(component);
  component._owned.clear();
  component.EndReferences();
}

void NodeLife::Destroy(Node& node) {
  if (node._isDestroyed) return;
  std::vector<Node*> all;
  const std::function<void(Node&)> collect = [&](Node& each) {
    each._isDestroyed = true;
    all.push_back(&each);
    for (Node* child : each._children) collect(*child);
  };
  node.MarkDrawing();
  if (node._parent) node._parent->MarkLayout();
  collect(node);
  node.Detach();
  Refresh(node);

  for (Node* each : all)
    for (std::size_t i = 0; i < each->_components.size(); ++i)
      if (Component& component = *each->_components[i]; component._isCreated)
        Call(component, "OnDestroy", &Component::OnDestroy);
  for (Node* each : all) {
    for (const auto& component : each->_components) End(*component);
    each->EndReferences();
  }
  _destroyed.emplace_back(&node);
}

void NodeLife::FreeDestroyed() {
  const auto closeHoles = [](std::vector<Component*>& list, int Component::*slot) {
    std::erase(list, nullptr);
    for (std::size_t i = 0; i < list.size(); ++i) list[i]->*slot = static_cast<int>(i);
  };
  closeHoles(_updated, &Component::_updateSlot);
  closeHoles(_lateUpdated, &Component::_lateUpdateSlot);
  if (_destroyed.empty()) return;
  std::erase_if(_unstarted, [](Component* component) { return component->node().IsDestroyed(); });
  // A destructor may destroy more.
  const auto destroyed = std::move(_destroyed);
  _destroyed.clear();
}

}  // namespace engine
