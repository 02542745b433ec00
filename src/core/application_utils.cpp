/*
 * Compares versions, computes checksums and passes a few requests on to the current engine.
 * Versions are split at the dots and compared as numbers from left to right, where the first
 * difference decides. "1.10" is therefore newer than "1.2".
 */
#include "core/application_utils.h"

#include <charconv>
#include <optional>

#include "base/text.h"
#include "engine/device/device.h"
#include "engine/device/window.h"
#include "engine/engine.h"

namespace core {

namespace {
// A part beyond the end counts as 0, which makes "1.2" equal to "1.2.0". A part has to be a number
// up to its last character, so "3b" yields std::nullopt.
std::optional<int> ParsePart(const std::vector<std::string>& parts, std::size_t index) {
  if (index >= parts.size()) return 0;
  int value = 0;
  const std::string& part = parts[index];
  const auto [end, error] = std::from_chars(part.data(), part.data() + part.size(), value);
  return error == std::errc() && end == part.data() + part.size() ? std::optional(value) : std::nullopt;
}
}  // namespace

int CompareVersions(std::string_view first, std::string_view second) {
  // An empty version is older than any other text: if only `first` is empty, this is 1 - 0 = 1.
  if (first.empty() || second.empty())
    return static_cast<int>(first.empty()) - static_cast<int>(second.empty());
  const auto a = base::Split(first, '.');
  const auto b = base::Split(second, '.');
  for (std::size_t i = 0; i < std::max(a.size(), b.size()); ++i) {
    // None is less than every number.
    const auto partOfFirst = ParsePart(a, i);
    const auto partOfSecond = ParsePart(b, i);
    if (partOfFirst != partOfSecond) return partOfFirst < partOfSecond ? 1 : -1;
    // Both parts are unreadable here, so later parts no longer count: "1.x.5" and "1.y.7" are the
    // same.
    if (!partOfFirst) return 0;
  }
  return 0;
}

std::uint8_t CalculateChecksum(std::span<const std::uint8_t> bytes) {
  unsigned sum = 0;
  for (const std::uint8_t byte : bytes) sum += byte;
  return static_cast<std::uint8_t>(sum);
}

std::uint8_t CalculateChecksum(std::string_view text) {
  // Splits each code point into its bytes, lowest first. Leading zero bytes add nothing, so the
  // loop can stop early. For U+20AC, it adds 172 and 32.
  unsigned sum = 0;
  for (char32_t point : base::ToCodePoints(text))
    for (; point > 0; point >>= 8) sum += point & 255;
  return static_cast<std::uint8_t>(sum);
}

bool ApplicationUtils::IsInternetConnection() {
  return engine::Engine::Current().GetDevice().reachability != engine::Reachability::None;
}

void ApplicationUtils::OpenURL(std::string address) {
  engine::Engine::Current().GetDevice().OpenAddress(std::move(address));
}

void ApplicationUtils::GoToBackground() {
  engine::Engine::Current().GetWindow().Minimise();
}
void ApplicationUtils::Quit() {
  engine::Engine::Current().Quit();
}

}  // namespace core
