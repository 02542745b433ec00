// Follow another node after all updates: its world position, or its world scale times a factor. Disabled, the
// node stays where it is.
#pragma once

#include "base/signal.h"
#include "engine/scene/component.h"
#include "engine/scene/fields.h"

namespace engine {

class Constraint : public Component {
 public:
  void Describe(Fields& fields) override;  // source
  void OnEnable() override;
  void OnDisable() override { _following.Dispose(); }
  base::Ref<Node> source;

 protected:
  virtual void Follow(const Node& leader) = 0;

 private:
  base::Subscription _following;
};

class FollowPosition final : public Constraint {
  void Follow(const Node& leader) override;
};

class FollowScale final : public Constraint {
 public:
  void Describe(Fields& fields) override;  // source, factor
  base::Vec2 factor{1, 1};

 private:
  void Follow(const Node& leader) override;
};

}  // namespace engine
