#include "features/cross_promo/feature.h"

namespace cross_promo {

void RegisterTypes(engine::Types&) {}

void Bind(core::Binding&) {}

}  // namespace cross_promo
