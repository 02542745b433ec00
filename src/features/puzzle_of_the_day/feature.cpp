#include "features/puzzle_of_the_day/feature.h"

namespace puzzle_of_the_day {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace puzzle_of_the_day
