#include "engine/canvas/constraints.h"

#include "engine/scene/node.h"

namespace engine {

void FollowPosition::Describe(Fields& fields) {
  fields("source", source);
}

void FollowPosition::OnFollow() {
  if (source) node().SetWorldPosition(source->WorldPosition());
}

void FollowScale::Describe(Fields& fields) {
  fields("source", source);
  fields("factor", factor);
}

void FollowScale::OnFollow() {
  const base::Vec2 above = node().Parent() ? node().Parent()->WorldScale() : base::Vec2{1, 1};
  // Below something flattened nothing can be seen, and no scale would help.
  if (source && above.x != 0 && above.y != 0) node().SetScale(source->WorldScale() * factor / above);
}

}  // namespace engine
