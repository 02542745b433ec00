// A vertical background gradient whose middle colour is level with the star or cup in front of it.
#pragma once

#include "engine/scene/component.h"

namespace daily {

class EveningSky final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: upper, lower
  void CentreOn(const engine::Node& target);

 private:
  base::Ref<engine::Node> _upper;
  base::Ref<engine::Node> _lower;
};

}  // namespace daily
