#include "engine/canvas/constraints.h"

#include "engine/engine.h"
#include "engine/scene/node.h"

namespace engine {

void Constraint::Describe(Fields& fields) {
  fields("source", source);
}

void Constraint::OnEnable() {
  _following = engine().LateUpdated.Subscribe([this] {
    if (const Node* leader = source.Get()) Follow(*leader);
  });
}

void FollowPosition::Follow(const Node& leader) {
  node().SetWorldPosition(leader.WorldPosition());
}

void FollowScale::Describe(Fields& fields) {
  Constraint::Describe(fields);
  fields("factor", factor);
}

void FollowScale::Follow(const Node& leader) {
  const base::Vec2 above = node().Parent() ? node().Parent()->WorldScale() : base::Vec2{1, 1};
  // Below something flattened nothing can be seen, and no scale would help.
  if (above.x != 0 && above.y != 0) node().SetScale(leader.WorldScale() * factor / above);
}

}  // namespace engine
