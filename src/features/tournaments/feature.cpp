#include "features/tournaments/feature.h"

namespace tournaments {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace tournaments
