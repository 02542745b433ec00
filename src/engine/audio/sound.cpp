#include "engine/audio/sound.h"

#include <optional>
#include <string>

#include "base/runtime.h"

namespace engine {

namespace {
using Bytes = std::span<const std::uint8_t>;

std::uint32_t ReadNumber(Bytes file, std::size_t offset, std::size_t size) {
  std::uint32_t number = 0;
  for (std::size_t i = 0; i < size; ++i) number |= static_cast<std::uint32_t>(file[offset + i]) << (8 * i);
  return number;
}

bool HasTextAt(Bytes file, std::size_t offset, std::string_view text) {
  return file.size() >= offset + text.size() &&
         std::equal(text.begin(), text.end(), file.begin() + static_cast<std::ptrdiff_t>(offset));
}

// Returns the content of the first chunk called `name`, or std::nullopt if there is none or the file ends too
// early.
std::optional<Bytes> FindChunk(Bytes file, std::string_view name) {
  for (std::size_t offset = 12; offset + 8 <= file.size();) {
    const std::size_t size = ReadNumber(file, offset + 4, 4);
    if (size > file.size() - offset - 8) return std::nullopt;
    if (HasTextAt(file, offset, name)) return file.subspan(offset + 8, size);
    offset += 8 + size + size % 2;
  }
  return std::nullopt;
}

constexpr std::uint32_t PcmFormat = 1;
constexpr std::uint32_t ExtensibleFormat = 0xFFFE;  // the actual format follows at byte 24 of the chunk

std::unique_ptr<Sound> ParseWav(Bytes file, std::string& reason) {
  const auto format = FindChunk(file, "fmt ");
  const auto data = FindChunk(file, "data");
  reason = "incomplete, or not a WAV file";
  if (!HasTextAt(file, 0, "RIFF") || !HasTextAt(file, 8, "WAVE") || !format || format->size() < 16 || !data)
    return nullptr;
  std::uint32_t encoding = ReadNumber(*format, 0, 2);
  if (encoding == ExtensibleFormat && format->size() >= 26) encoding = ReadNumber(*format, 24, 2);
  const std::uint32_t channels = ReadNumber(*format, 2, 2);
  const std::uint32_t sampleRate = ReadNumber(*format, 4, 4);
  const std::uint32_t bitsPerSample = ReadNumber(*format, 14, 2);
  reason = "not uncompressed mono or stereo sound with 8 or 16 bits";
  if (encoding != PcmFormat || channels < 1 || channels > 2 || (bitsPerSample != 8 && bitsPerSample != 16))
    return nullptr;
  reason = "unsupported sample rate";
  if (sampleRate < 1000 || sampleRate > 192000) return nullptr;

  std::vector<std::int16_t> samples(data->size() / (bitsPerSample / 8) / channels * channels);
  for (std::size_t i = 0; i < samples.size(); ++i)
    samples[i] = static_cast<std::int16_t>(bitsPerSample == 16 ? ReadNumber(*data, i * 2, 2)
                                                               : ((*data)[i] - 128) * 256);
  return std::make_unique<Sound>(static_cast<int>(channels), static_cast<int>(sampleRate),
                                 std::move(samples));
}
}  // namespace

Sound::Sound(int channels, int rate, std::vector<std::int16_t> samples)
    : _channels(channels), _rate(rate), _samples(std::move(samples)) {}

std::unique_ptr<Sound> Sound::FromWav(Bytes file, std::string_view name) {
  std::string reason;
  auto sound = ParseWav(file, reason);
  if (!sound) base::LogError(name, "unreadable sound: " + reason);
  return sound;
}

float Sound::Seconds() const {
  return static_cast<float>(_samples.size()) / static_cast<float>(_channels * _rate);
}

}  // namespace engine
