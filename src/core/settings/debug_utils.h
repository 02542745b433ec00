// Debugging switches for developers, which are read from the stored key-value data. Currently unused.
#pragma once

namespace core {

struct DebugUtils {
  static bool IsLevelDebug(bool byDefault);
  static bool IsWinDebug(bool byDefault);
};

}  // namespace core
