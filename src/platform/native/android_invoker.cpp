#include "platform/native/android_invoker.h"

#include "core/services/project_context.h"

namespace platform {

namespace {
// Returns the first version number in `text`, such as "1.2" or "12.34.567", or all of `text` if it contains
// none.
std::string_view FindVersion(std::string_view text) {
  const auto skipDigits = [&](std::size_t at, std::size_t most) {
    return std::min({text.find_first_not_of("0123456789", at), at + most, text.size()});
  };
  const auto skipPart = [&](std::size_t at, std::size_t most) {
    return at < text.size() && text[at] == '.' && skipDigits(at + 1, most) > at + 1 ? skipDigits(at + 1, most)
                                                                                    : at;
  };
  for (std::size_t first = 0; first < text.size(); ++first) {
    const std::size_t dot = skipDigits(first, 2);
    const std::size_t second = skipPart(dot, 2);
    if (dot > first && second > dot) return text.substr(first, skipPart(second, 3) - first);
  }
  return text;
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
  return std::string(FindVersion(CallStatic<std::string>(module, "GetModuleVersion")));
}

}  // namespace platform
