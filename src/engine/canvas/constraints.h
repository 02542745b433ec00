// Follow another node after all updates: its world position, or its world scale times a factor.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace engine {

class FollowPosition final : public Component {
 public:
  void Describe(Fields& fields) override;  // source
  void OnLateUpdate() override;
  base::Ref<Node> source;
};

class FollowScale final : public Component {
 public:
  void Describe(Fields& fields) override;  // source, factor
  void OnLateUpdate() override;
  base::Ref<Node> source;
  base::Vec2 factor{1, 1};
};

}  // namespace engine
