#include "core/saves/data_provider.h"

#include <charconv>

#include "base/runtime.h"

namespace core {

namespace {
template <class T>
std::string FormatSignificantDigits(T value, int digitCount) {
  char buffer[40];
  const auto end =
      std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::general, digitCount).ptr;
  std::string text(buffer, end);
  std::ranges::replace(text, 'e', 'E');
  return text;
}
}  // namespace

std::string ToStoredText(bool value) {
  return value ? "True" : "False";
}
std::string ToStoredText(char value) {
  return {value};
}
std::string ToStoredText(float value) {
  return FormatSignificantDigits(value, 7);
}
std::string ToStoredText(double value) {
  return FormatSignificantDigits(value, 15);
}

void IDataProvider::ReportUnreadable(std::string_view key) {
  base::LogError("IDataProvider.GetValue", "unreadable value of " + std::string(key));
}

}  // namespace core
