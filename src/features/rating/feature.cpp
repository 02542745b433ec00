#include "features/rating/feature.h"

namespace rating {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace rating
