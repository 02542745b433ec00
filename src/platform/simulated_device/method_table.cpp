#include "platform/simulated_device/method_table.h"

namespace platform {

void MethodTable::AddMethod(std::string_view module, std::string_view method, Method implementation) {
  _modules[std::string(module)].insert_or_assign(std::string(method), std::move(implementation));
}

NativeValue MethodTable::Call(std::string_view module, std::string_view method, Arguments arguments) const {
  const auto methods = _modules.find(module);
  if (methods == _modules.end()) throw NativeError("unknown native module " + std::string(module));
  const std::string name = std::string(module) + "." + std::string(method);
  const auto foundMethod = methods->second.find(method);
  if (foundMethod == methods->second.end()) throw NativeError("unknown native method " + name);
  try {
    return foundMethod->second(arguments);
  } catch (const NativeError& error) {
    throw NativeError(name + ": " + error.what());
  }
}

}  // namespace platform
