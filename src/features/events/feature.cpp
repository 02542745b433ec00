#include "features/events/feature.h"

namespace events {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace events
