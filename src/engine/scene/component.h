// The base class of all components. Components give a node its behaviour and appearance. They are created by
// a layout or by Node::Add, and destroyed together with their node.
//
//   class Spinner final : public Component {
//    public:
//     void Describe(Fields& fields) override { fields("speed", _speed); }
//     void OnUpdate() override { node().SetRotation(node().Rotation() - _speed * engine().DeltaTime()); }
//
//    private:
//     float _speed = 360;
//   };
//
// When a component is destroyed, its subscriptions, routines, delayed calls and linked tweens end.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/ref.h"
#include "base/scope.h"
#include "base/signal.h"
#include "engine/motion/routine.h"
#include "engine/motion/tween.h"

namespace engine {

class Engine;
class Fields;
class Node;
struct ThemeColour;
struct TypeInfo;

class Component : public base::Tracked {
 public:
  Component() = default;
  Component(const Component&) = delete;
  Component& operator=(const Component&) = delete;
  virtual ~Component() = default;

  Node& node() const { return *_node; }
  Engine& engine() const;
  const TypeInfo& Type() const { return *_type; }

  // A disabled component isn't updated or drawn, and has no effect on the layout. Its node still takes up a
  // place in rows, columns and grids.
  bool IsEnabled() const { return _isEnabled; }
  void SetEnabled(bool isEnabled);
  bool IsActiveAndEnabled() const;
  bool IsCreated() const { return _isCreated; }

  // Lists the fields that layouts can set. The engine also uses this list to copy components and to update
  // theme colours.
  virtual void Describe(Fields&) {}
  // Called after fields have been set by a layout, a copy or a theme change. For a new component, this
  // happens before OnCreate.
  virtual void OnFieldsChanged() {}
  // Called when a theme change has only set colours. Override this if OnFieldsChanged does work that isn't
  // needed for a new colour.
  virtual void OnColoursChanged() { OnFieldsChanged(); }

  // Called once, as soon as the component is on an active node. Before that, setters should only store their
  // values.
  virtual void OnCreate() {}
  virtual void OnEnable() {}
  // Called once before the first OnUpdate, when all nodes of the scene exist.
  virtual void OnStart() {}
  virtual void OnUpdate() {}
  virtual void OnLateUpdate() {}
  // Called after all OnLateUpdate functions, for components that follow other nodes.
  virtual void OnFollow() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}
  virtual void OnRectChanged() {}
  virtual void OnParentChanged() {}
  virtual void OnFocus(bool /*hasFocus*/) {}
  virtual void OnPause(bool /*isPaused*/) {}
  virtual void OnQuit() {}

  // Starts a coroutine and runs it up to its first wait. It stops when the component is destroyed or its node
  // becomes inactive. If the node is already inactive, nothing starts and the returned handle is empty.
  RoutineHandle Start(Routine routine);
  void StopRoutines();

  // Calls `action` once, after `seconds`. To ignore the engine's time scale, call SetUnscaled on the result.
  Tween After(float seconds, std::function<void()> action);

  // Subscriptions and callbacks that are passed to these functions end when the component is destroyed. See
  // the functions with the same names in base::Scope.
  template <class... Args, class Handler>
  void Listen(base::Signal<Args...>& signal, Handler handler, base::Caller caller = base::Caller::current()) {
    _owned.Listen(signal, std::move(handler), caller);
  }
  void Own(base::Subscription subscription) { _owned.Own(std::move(subscription)); }
  template <class... Actions>
  auto WhileAlive(Actions... actions) const {
    return _owned.WhileAlive(std::move(actions)...);
  }

  // The fields whose colours follow the theme. Copies of a component share the list.
  using ThemeColourList = std::shared_ptr<const std::vector<ThemeColour>>;
  const ThemeColourList& GetThemeColours() const { return _themeColours; }
  void SetThemeColours(ThemeColourList colours) { _themeColours = std::move(colours); }

 private:
  friend class LayoutSystem;
  friend class Node;
  friend class NodeLifecycle;

  Node* _node = nullptr;
  const TypeInfo* _type = nullptr;
  base::Scope _owned;
  ThemeColourList _themeColours;
  bool _isEnabled = true;
  bool _isCreated = false;
  bool _isRunning = false;  // between OnEnable and OnDisable
  bool _isStarted = false;
  bool _knowsSize = false;      // OnRectChanged has been called
  bool _isStartQueued = false;  // waiting for its OnStart call
  // The component's indices in the lists of components with OnUpdate, OnLateUpdate and OnFollow. −1 means
  // that it isn't in the list.
  std::array<int, 3> _hookIndices{-1, -1, -1};
};

}  // namespace engine
