// Births, updates and deaths of nodes and components: who has been created, enabled and started, who wants
// every frame, and what is to be freed when the frame is over. Only the engine and Node talk to it.
#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/scene/node.h"

namespace engine {

class NodeLife {
 public:
  explicit NodeLife(Engine& engine) : _engine(engine) {}

  // Brings the subtree's active flags in line with its own flag and its parent's, and calls the hooks: all
  // OnCreate, parents first, then all OnEnable; or all OnDisable.
  void Refresh(Node& subtree);
  void Added(Component& component);
  void EnabledChanged(Component& component);
  void Destroy(Node& node);
  void StartNow(Component& component);
  void MakeRoot(Node& node);  // active without a parent, from this call on

  // Steps of a frame.
  void StartNew();
  void Update();
  void LateUpdate();
  void FreeDestroyed();

 private:
  void Create(const std::vector<Node*>& nodes);
  void Enable(Component& component);
  void Disable(Component& component);
  void Call(Component& component, std::string_view hook, void (Component::*call)());
  void Run(std::vector<Component*>& list, std::string_view hook, void (Component::*call)());
  void End(Component& component);

  Engine& _engine;
  std::vector<Component*> _unstarted;
  std::vector<Component*> _updated;  // holes where somebody left; closed after the step
  std::vector<Component*> _lateUpdated;
  std::vector<std::unique_ptr<Node>> _destroyed;
};

}  // namespace engine
