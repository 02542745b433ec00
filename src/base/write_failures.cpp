#include "base/write_failures.h"

namespace base {

Signal<>& WriteFailed() {
  static Signal<> failed;
  return failed;
}

}  // namespace base
