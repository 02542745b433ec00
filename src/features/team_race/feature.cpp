#include "features/team_race/feature.h"

namespace team_race {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace team_race
