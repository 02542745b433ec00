#include "features/session_analytics/feature.h"

namespace session_analytics {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace session_analytics
