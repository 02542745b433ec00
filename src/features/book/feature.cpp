#include "features/book/feature.h"

namespace book {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace book
