// Manages the lifecycle of nodes and components: calls hooks such as OnCreate and OnUpdate, and frees
// destroyed nodes at the end of a frame. Game code uses the functions of Node and Component instead.
#pragma once

#include <array>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/scene/node.h"

namespace engine {

class NodeLifecycle {
 public:
  explicit NodeLifecycle(Engine& engine);

  // Call this after `subtree` was switched on or off, moved to another parent or destroyed. Updates whether
  // this node and those below it are active. If they have become active, calls OnCreate on all new
  // components, parents first, and then OnEnable on all enabled ones. If they have become inactive, calls
  // OnDisable.
  void UpdateActiveStates(Node& subtree);
  void OnComponentAdded(Component& component);
  void OnEnabledChanged(Component& component);
  void Destroy(Node& node);
  void MakeRoot(Node& node);  // for a node without a parent; makes it active unless it is switched off

  // --- steps of a frame
  void StartNewComponents();
  void Update();
  void LateUpdate();  // calls OnLateUpdate, then OnFollow
  bool HasNewComponents() const { return !_unstartedComponents.empty(); }
  void DeleteDestroyedNodes();

 private:
  // A function that is called in every frame, and the components that override it. They are listed in the
  // order in which they became active.
  struct FrameHook {
    std::string_view name;
    void (Component::*function)();
    std::vector<Component*> components;  // null where a component was removed; compacted after the frame
  };

  void AddToFrameHooks(Component& component);
  void RemoveFromFrameHooks(Component& component);
  void QueueStart(Component& component);
  void SetSubtreeActive(Node& node, bool isActive, std::vector<Node*>& changedNodes);
  // These functions visit the components of the nodes in `_changedNodes`, starting at index `firstChanged`.
  void CreateAndEnable(std::size_t firstChanged);
  void DisableComponents(std::size_t firstChanged);
  void ForEachActiveComponent(std::size_t firstChanged, void (NodeLifecycle::*action)(Component&));

  void CreateIfNew(Component& component);  // calls OnCreate
  void Enable(Component& component);
  void Disable(Component& component);
  void Call(Component& component, std::string_view hook, void (Component::*call)());
  void CallOnRunningComponents(FrameHook& frameHook);
  void MarkSubtreeDestroyed(Node& node, std::vector<Node*>& destroyedNodes);
  void CallOnDestroy(const Node& node);
  void Disconnect(Node& node);
  void RemoveEmptySlots();

  Engine& _engine;
  // The nodes whose hooks are being called. This is a member so that showing a node doesn't allocate new
  // memory.
  std::vector<Node*> _changedNodes;
  std::vector<Component*> _unstartedComponents;
  std::array<FrameHook, 3> _frameHooks;
  std::vector<std::unique_ptr<Node>> _destroyed;
};

}  // namespace engine
