// Copies the position, size and anchors of its own node to another node. No layout uses this at the moment.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/node.h"

namespace daily {

class DailyChallengeRectDuplication final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: target
  void OnStart() override { OnRectChanged(); }
  void OnRectChanged() override;

 private:
  base::Ref<engine::Node> _target;
};

}  // namespace daily
