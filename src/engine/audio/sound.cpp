#include "engine/audio/sound.h"

#include <optional>
#include <string>

#include "base/runtime.h"

namespace engine {

namespace {
using Bytes = std::span<const std::uint8_t>;

std::uint32_t ReadNumber(Bytes file, std::size_t at, std::size_t size) {
  std::uint32_t number = 0;
  for (std::size_t i = 0; i < size; ++i) number |= static_cast<std::uint32_t>(file[at + i]) << (8 * i);
  return number;
}

bool HasName(Bytes file, std::size_t at, std::string_view name) {
  return file.size() >= at + name.size() &&
         std::equal(name.begin(), name.end(), file.begin() + static_cast<std::ptrdiff_t>(at));
}

// Returns the content of the first chunk called `name`, or std::nullopt if there is none or the file ends too
// early.
std::optional<Bytes> FindChunk(Bytes file, std::string_view name) {
  for (std::size_t at = 12; at + 8 <= file.size();) {
    const std::size_t size = ReadNumber(file, at + 4, 4);
    if (size > file.size() - at - 8) return std::nullopt;
    if (HasName(file, at, name)) return file.subspan(at + 8, size);
    at += 8 + size + size % 2;
  }
  return std::nullopt;
}

constexpr std::uint32_t PcmFormat = 1;
constexpr std::uint32_t ExtensibleFormat = 0xFFFE;  // the actual format follows at byte 24 of the chunk

std::unique_ptr<Sound> Read(Bytes file, std::string& reason) {
  const auto format = FindChunk(file, "fmt ");
  const auto data = FindChunk(file, "data");
  reason = "incomplete, or not a WAV file";
  if (!HasName(file, 0, "RIFF") || !HasName(file, 8, "WAVE") || !format || format->size() < 16 || !data)
    return nullptr;
  std::uint32_t kind = ReadNumber(*format, 0, 2);
  if (kind == ExtensibleFormat && format->size() >= 26) kind = ReadNumber(*format, 24, 2);
  const std::uint32_t channels = ReadNumber(*format, 2, 2);
  const std::uint32_t rate = ReadNumber(*format, 4, 4);
  const std::uint32_t bits = ReadNumber(*format, 14, 2);
  reason = "not uncompressed mono or stereo sound with 8 or 16 bits";
  if (kind != PcmFormat || channels < 1 || channels > 2 || (bits != 8 && bits != 16)) return nullptr;
  reason = "unsupported sample rate";
  if (rate < 1000 || rate > 192000) return nullptr;

  std::vector<std::int16_t> samples(data->size() / (bits / 8) / channels * channels);
  for (std::size_t i = 0; i < samples.size(); ++i)
    samples[i] =
        static_cast<std::int16_t>(bits == 16 ? ReadNumber(*data, i * 2, 2) : ((*data)[i] - 128) * 256);
  return std::make_unique<Sound>(static_cast<int>(channels), static_cast<int>(rate), std::move(samples));
}
}  // namespace

Sound::Sound(int channels, int rate, std::vector<std::int16_t> samples)
    : _channels(channels), _rate(rate), _samples(std::move(samples)) {}

std::unique_ptr<Sound> Sound::FromWav(Bytes file, std::string_view name) {
  std::string reason;
  auto sound = Read(file, reason);
  if (!sound) base::LogError(name, "unreadable sound: " + reason);
  return sound;
}

float Sound::Seconds() const {
  return static_cast<float>(_samples.size()) / static_cast<float>(_channels * _rate);
}

}  // namespace engine
