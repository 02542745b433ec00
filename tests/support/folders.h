// Where tests and benchmarks find what the build has made, and the checkout.
#pragma once

#include "base/programs.h"

namespace test {

inline base::Path AssetsFolder() {
  return base::ProgramFolder() / "assets";
}

inline base::Path CheckoutFolder() {
  return base::ProgramFolder() / CHECKOUT_FROM_PROGRAMS;
}

}  // namespace test
