#include "platform/native/android_invoker.h"

#include <regex>

#include "core/services/project_context.h"

namespace platform {

bool AndroidInvoker::IsPresent() {
  return core::ProjectContext::GetInstance<INativeLayer>() != nullptr;
}

NativeValue AndroidInvoker::Call(AndroidModule module, std::string_view method,
                                 std::span<const NativeValue> arguments) {
  auto* layer = core::ProjectContext::GetInstance<INativeLayer>();
  if (!layer) throw NativeError("no native layer is bound");
  return layer->Call(base::NameOf(module), method, arguments);
}

std::string AndroidInvoker::GetModuleVersion(AndroidModule module) {
  const auto answer = CallStatic<std::string>(module, "GetModuleVersion");
  std::smatch version;
  return std::regex_search(answer, version, std::regex(R"(\d{1,2}\.\d{1,2}(\.\d{1,3})?)")) ? version.str()
                                                                                           : answer;
}

}  // namespace platform
