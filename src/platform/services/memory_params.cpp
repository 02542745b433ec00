/*
 * Asks the native system module for the memory values as JSON text and converts them to a
 * MemoryParams. A standard exception in either step becomes an empty result.
 */
#include "platform/services/memory_params.h"

#include "core/json/json.h"
#include "platform/native/android_invoker.h"

template <>
struct core::JsonRecord<platform::MemoryParams> {
  using Params = platform::MemoryParams;
  // These texts are the keys in the native module's answer, so they must stay the same even if a
  // member is renamed.
  static constexpr std::tuple Fields{
      JsonField{"available", &Params::available}, JsonField{"total", &Params::total},
      JsonField{"threshold", &Params::threshold}, JsonField{"isLowMemory", &Params::isLowMemory}};
};

namespace platform {

std::optional<MemoryParams> GetMemoryParams() {
  try {
    return core::FromJson<MemoryParams>(
        AndroidInvoker::CallStatic<std::string>(AndroidModule::System, "GetMemoryParams"));
  } catch (const std::exception&) {
    return {};
  }
}

}  // namespace platform
