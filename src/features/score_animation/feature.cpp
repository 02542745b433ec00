#include "features/score_animation/feature.h"

namespace score_animation {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace score_animation
