// Births, updates and deaths of nodes and components: who has been created, enabled and started, who wants
// every frame, and what is to be freed when the frame is over. Only the engine and Node talk to it.
#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/node.h"

namespace engine {

class LayoutFile;

class NodeLife {
 public:
  explicit NodeLife(Engine& engine);

  // The files that somebody still makes nodes of, by name: a month of the calendar has a hundred templates
  // that are the same two.
  std::map<std::string, std::weak_ptr<const LayoutFile>> layouts;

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
  void LateUpdate();  // then whatever follows other nodes
  bool HasNew() const { return !_unstarted.empty(); }
  void FreeDestroyed();

 private:
  // One hook that comes in every frame, and who has it, in the order in which their nodes became active.
  struct Turn {
    std::string_view hook;
    void (Component::*call)();
    std::vector<Component*> components;  // with holes where somebody left; closed after the frame
  };

  void Join(Component& component);
  void Leave(Component& component);
  void SetSubtreeActive(Node& node, bool isActive);
  void Create(std::size_t firstTurned);
  void Enable(Component& component);
  void Disable(Component& component);
  void Call(Component& component, std::string_view hook, void (Component::*call)());
  void Run(Turn& turn);
  void End(Component& component);

  Engine& _engine;
  std::vector<Node*> _turned;  // whose hooks are being called; kept, so that showing a node allocates nothing
  std::vector<Component*> _unstarted;
  std::array<Turn, 3> _turns;
  std::vector<std::unique_ptr<Node>> _destroyed;
};

}  // namespace engine
