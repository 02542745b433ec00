// Follow another node after all updates: its world position, or its world scale times a factor. Disabled, the
// node stays where it is.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace engine {

class FollowPosition final : public Component {
 public:
  void Describe(Fields& fields) override;  // source
  void OnFollow() override;
  base::Ref<Node> source;
};

class FollowScale final : public Component {
 public:
  void Describe(Fields& fields) override;  // source, factor
  void OnFollow() override;
  base::Ref<Node> source;
  base::Vec2 factor{1, 1};
};

}  // namespace engine
