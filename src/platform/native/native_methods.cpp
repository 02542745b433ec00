/*
 * Keeps callable methods in a table by module and method name, and reports unknown names as
 * NativeError.
 */
#include "platform/native/native_methods.h"

namespace platform {

void NativeMethods::Put(std::string_view module, std::string_view method, Method answer) {
  // Creates the module's entry on first use and replaces an earlier method of the same name.
  _modules[std::string(module)].insert_or_assign(std::string(method), std::move(answer));
}

NativeValue NativeMethods::Call(std::string_view module, std::string_view method, Arguments arguments) const {
  const auto methods = _modules.find(module);
  if (methods == _modules.end()) throw NativeError("unknown native module " + std::string(module));
  const std::string name = std::string(module) + "." + std::string(method);
  const auto found = methods->second.find(method);
  if (found == methods->second.end()) throw NativeError("unknown native method " + name);
  try {
    return found->second(arguments);
  } catch (const NativeError& error) {
    // Puts "module.method: " before the reason. Other exception types pass through unchanged.
    throw NativeError(name + ": " + error.what());
  }
}

}  // namespace platform
