#include "platform/native/android_invoker.h"

#include <regex>

#include "core/services/project_context.h"

namespace platform {

namespace {
// Returns the first version number in `text`, such as "1.2" or "12.34.567", or all of `text` if it contains
// none.
std::string FindVersion(const std::string& text) {
  static const std::regex VersionPattern(R"([0-9]{1,2}\.[0-9]{1,2}(\.[0-9]{1,3})?)");
  std::smatch version;
  return std::regex_search(text, version, VersionPattern) ? version.str() : text;
}
}  // namespace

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
  return FindVersion(CallStatic<std::string>(module, "GetModuleVersion"));
}

}  // namespace platform
