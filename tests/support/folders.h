// The folders of the built assets and of the source tree, for tests and benchmarks.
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
