// Reuses scene objects instead of creating new ones. The objects belong to the scene and are destroyed with
// their parent node.
//
//   ComponentPool<Bubble> _bubbles(_bubbleTemplate, _board);
//   Bubble& bubble = _bubbles.GetObject();
//   _bubbles.ReturnToPool(bubble);
#pragma once

#include <algorithm>
#include <vector>

#include "engine/scene/component.h"
#include "engine/scene/layout.h"

namespace core {

template <class T>
class ComponentPool {
 public:
  enum class Existing {
    Ignore,
    AddDeactivated,  // adds the parent's existing objects to the pool
    AddUnchanged     // like AddDeactivated, but active objects stay in use
  };

  ComponentPool(engine::Template objectTemplate, engine::Node& parent, Existing existing = Existing::Ignore)
      : _objectTemplate(std::move(objectTemplate)), _parent(parent) {
    if (!_objectTemplate.IsSet()) throw std::invalid_argument("objectTemplate");
    if (existing == Existing::Ignore) return;
    for (T* item : parent.GetAllInChildren<T>()) {
      if (&item->node() == &parent) continue;
      const bool isHandedOut = existing == Existing::AddUnchanged && item->node().IsSelfActive();
      if (!isHandedOut) item->node().SetActive(false);
      (isHandedOut ? _active : _idle).push_back(item);
    }
    std::ranges::reverse(_idle);  // so that the first of them is used first
  }

  // Returns the object that was most recently returned to the pool, or creates one.
  T& GetObject(bool isActive = true) { return GetObject(_parent, {}, isActive); }
  // Takes an object from the pool or creates one, moves it below `parent`, and renames it unless `name` is
  // empty.
  T& GetObject(engine::Node& parent, std::string name, bool isActive = true) {
    std::erase_if(_idle, [](const base::Ref<T>& item) { return !item; });
    T& item = _idle.empty() ? _objectTemplate.Make<T>(parent) : *_idle.back();
    if (!_idle.empty()) _idle.pop_back();
    _active.push_back(item);
    engine::Node& node = item.node();
    if (node.Parent() != &parent) node.SetParent(&parent);
    if (!name.empty()) node.SetName(std::move(name));
    if (isActive) node.SetActive(true);
    return item;
  }
  // Returns Active()[index], or another object from the pool if there is none at this index.
  T& GetObject(bool isActive, std::size_t index) {
    return index < Active().size() ? *_active[index] : GetObject(isActive);
  }

  // The objects that are in use, in the order in which they were taken from the pool.
  const std::vector<base::Ref<T>>& Active() {
    std::erase_if(_active, [](const base::Ref<T>& item) { return !item; });
    return _active;
  }

  // Deactivates the object, which also stops its coroutines. Does nothing if the object isn't in use.
  void ReturnToPool(T& item) {
    if (std::erase(_active, &item) == 0) return;
    item.node().SetActive(false);
    _idle.push_back(item);
  }
  // Keeps the first `keptCount` active objects, and returns all others to the pool.
  void ReturnAllExceptFirst(std::size_t keptCount) {
    while (Active().size() > keptCount) ReturnToPool(*_active.back());
  }

 private:
  engine::Template _objectTemplate;
  engine::Node& _parent;
  std::vector<base::Ref<T>> _idle;
  std::vector<base::Ref<T>> _active;
};

}  // namespace core
