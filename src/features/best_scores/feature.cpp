#include "features/best_scores/feature.h"

namespace best_scores {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace best_scores
