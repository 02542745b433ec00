// Gives a node in a pack's layout an id, so that the game can find it without knowing the layout.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/component.h"
#include "engine/scene/fields.h"
#include "engine/scene/node.h"

namespace seasons {

class LiveOpsDetectableComponent final : public engine::Component {
 public:
  static constexpr std::string_view PlayButton = "play_button";

  void Describe(engine::Fields& fields) override { fields("id", _id); }
  void OnCreate() override { _instances.push_back(this); }
  void OnDestroy() override { std::erase(_instances, this); }

  // Returns the component of type T on the oldest node with this id, or null.
  template <class T>
  static T* GetComponent(std::string_view id) {
    for (const LiveOpsDetectableComponent* component : _instances)
      if (component->_id == id) return component->node().Get<T>();
    return nullptr;
  }

 private:
  static inline std::vector<LiveOpsDetectableComponent*> _instances;
  std::string _id;
};

}  // namespace seasons
