// What a node can do. A component is made by a layout or by Node::Add, and dies with its node.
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
// Whatever runs on its behalf (subscriptions, routines, delayed calls, linked tweens) ends with it.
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

  // Off, it gets no updates and draws nothing; its node keeps its place in the layout.
  bool IsEnabled() const { return _isEnabled; }
  void SetEnabled(bool isEnabled);
  bool IsActiveAndEnabled() const;
  bool IsCreated() const { return _isCreated; }

  // Names each field that a designer sets, once, for loading, copying and looking.
  virtual void Describe(Fields&) {}
  // After a field was written from outside (a theme, a device value; for a new component, before its
  // OnCreate, the layout or the original of a copy).
  virtual void OnFieldsChanged() {}
  // The same when a change of theme wrote colours and nothing else: for those whose other fields cost more.
  virtual void OnColoursChanged() { OnFieldsChanged(); }

  // Once, when the node is first active in the tree. Until then setters only store.
  virtual void OnCreate() {}
  virtual void OnEnable() {}
  // Once, before the first update; all of the scene exists by then. StartNow() asks for it earlier.
  virtual void OnStart() {}
  virtual void OnUpdate() {}
  virtual void OnLateUpdate() {}
  virtual void OnFollow() {}  // after all late updates: for what follows other nodes
  virtual void OnDisable() {}
  virtual void OnDestroy() {}
  virtual void OnRectChanged() {}
  virtual void OnParentChanged() {}
  virtual void OnFocus(bool /*hasFocus*/) {}
  virtual void OnPause(bool /*isPaused*/) {}
  virtual void OnQuit() {}
  virtual void OnSceneLoaded(std::string_view /*scene*/) {}

  void StartNow();

  // The first step runs inside this call. On an inactive node nothing starts and the handle is none.
  RoutineHandle Start(Routine routine);
  void StopRoutines();

  // Runs once in the tween step after that many seconds, scaled by default.
  Tween After(float seconds, std::function<void()> action, bool isUnscaled = false);

  // Until the component is destroyed; see base::Scope.
  template <class... Args, class Handler>
  void Listen(base::Signal<Args...>& signal, Handler handler, base::Caller caller = base::Caller::current()) {
    _owned.Listen(signal, std::move(handler), caller);
  }
  void Own(base::Subscription subscription) { _owned.Own(std::move(subscription)); }
  template <class... Actions>
  auto WhileAlive(Actions... actions) const {
    return _owned.Guard(std::move(actions)...);
  }

  // Which of its fields follow the theme; shared by the copies of a component.
  using ThemeColourList = std::shared_ptr<const std::vector<ThemeColour>>;
  const ThemeColourList& GetThemeColours() const { return _themeColours; }
  void SetThemeColours(ThemeColourList colours) { _themeColours = std::move(colours); }

 private:
  friend class LayoutSystem;
  friend class Node;
  friend class NodeLife;

  Node* _node = nullptr;
  const TypeInfo* _type = nullptr;
  base::Scope _owned;
  ThemeColourList _themeColours;
  bool _isEnabled = true;
  bool _isCreated = false;
  bool _isRunning = false;  // between OnEnable and OnDisable
  bool _isStarted = false;
  bool _knowsSize = false;                // has heard OnRectChanged
  bool _awaitsStart = false;              // is in the list of what is new
  std::array<int, 3> _slots{-1, -1, -1};  // in the lists of those who want every frame
};

}  // namespace engine
