// Scene objects that are used again instead of being made anew: handed out, returned, handed out again. They
// belong to the scene and end with their parent.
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
    TakeIdle,  // what is below the parent already begins in the pool, switched off
    TakeAsIs   // what is active there counts as handed out
  };

  ComponentPool(engine::Template objectTemplate, engine::Node& parent, Existing existing = Existing::Ignore)
      : _objectTemplate(std::move(objectTemplate)), _parent(parent) {
    if (!_objectTemplate.IsSet()) throw std::invalid_argument("objectTemplate");
    if (existing == Existing::Ignore) return;
    for (T* item : parent.GetAllInChildren<T>()) {
      if (&item->node() == &parent) continue;
      const bool isHandedOut = existing == Existing::TakeAsIs && item->node().IsSelfActive();
      if (!isHandedOut) item->node().SetActive(false);
      (isHandedOut ? _active : _idle).push_back(item);
    }
    std::ranges::reverse(_idle);  // the first of them is used first
  }

  // The one returned last, or a new one.
  T& GetObject(bool isActive = true) { return GetObject(_parent, {}, isActive); }
  // The same below another node, and with a name unless that is empty.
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
  // The one that was handed out at this place, or a further one.
  T& GetObject(bool isActive, std::size_t index) {
    return index < Active().size() ? *_active[index] : GetObject(isActive);
  }

  // In the order in which they were handed out.
  const std::vector<base::Ref<T>>& Active() {
    std::erase_if(_active, [](const base::Ref<T>& item) { return !item; });
    return _active;
  }

  // Switching it off ends whatever runs on its behalf. One that was not handed out stays where it is.
  void ReturnToPool(T& item) {
    if (std::erase(_active, &item) == 0) return;
    item.node().SetActive(false);
    _idle.push_back(item);
  }
  // All but the first ones, the last first.
  void ReturnRest(std::size_t restCount = 0) {
    while (Active().size() > restCount) ReturnToPool(*_active.back());
  }

 private:
  engine::Template _objectTemplate;
  engine::Node& _parent;
  std::vector<base::Ref<T>> _idle;
  std::vector<base::Ref<T>> _active;
};

}  // namespace core
