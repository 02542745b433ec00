#include "platform/native/android_invoker.h"

#include "core/services/project_context.h"

namespace platform {

namespace {
// Returns the first version number in `text`, such as "1.2" or "12.34.567", or all of `text` if it contains
// none.
std::string_view FindVersion(std::string_view text) {
  const auto skipDigits = [&](std::size_t start, std::size_t maxDigits) {
    return std::min({text.find_first_not_of("0123456789", start), start + maxDigits, text.size()});
  };
  const auto skipDotAndDigits = [&](std::size_t start, std::size_t maxDigits) {
    const bool hasDot = start < text.size() && text[start] == '.';
    if (!hasDot) return start;
    const std::size_t digitsStart = start + 1;
    const std::size_t digitsEnd = skipDigits(digitsStart, maxDigits);
    return digitsEnd > digitsStart ? digitsEnd : start;
  };
  for (std::size_t versionStart = 0; versionStart < text.size(); ++versionStart) {
    const std::size_t majorEnd = skipDigits(versionStart, 2);
    const std::size_t minorEnd = skipDotAndDigits(majorEnd, 2);
    if (majorEnd > versionStart && minorEnd > majorEnd)
      return text.substr(versionStart, skipDotAndDigits(minorEnd, 3) - versionStart);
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
