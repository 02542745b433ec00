#include "engine/audio/sound.h"

#include <optional>
#include <string>

#include "base/little_endian.h"
#include "base/runtime.h"

namespace engine {

namespace {
using Bytes = std::span<const std::uint8_t>;

bool HasTextAt(Bytes file, std::size_t offset, std::string_view text) {
  return file.size() >= offset + text.size() &&
         std::equal(text.begin(), text.end(), file.begin() + static_cast<std::ptrdiff_t>(offset));
}

// Returns the content of the first chunk called `name`, or std::nullopt if there is none or the file ends too
// early.
std::optional<Bytes> FindChunk(Bytes file, std::string_view name) {
  constexpr std::size_t FileHeaderSize = 12;
  constexpr std::size_t ChunkHeaderSize = 8;
  for (std::size_t offset = FileHeaderSize; offset + ChunkHeaderSize <= file.size();) {
    const std::size_t size = base::LoadNumber<std::uint32_t>(&file[offset + 4]);
    if (size > file.size() - offset - ChunkHeaderSize) return std::nullopt;
    if (HasTextAt(file, offset, name)) return file.subspan(offset + ChunkHeaderSize, size);
    const std::size_t padding = size % 2;
    offset += ChunkHeaderSize + size + padding;
  }
  return std::nullopt;
}

constexpr std::uint32_t PcmFormat = 1;
constexpr std::uint32_t ExtensibleFormat = 0xFFFE;  // the actual format follows at byte 24 of the chunk

constexpr std::size_t MinFormatSize = 16;

struct WavFormat {
  std::uint32_t encoding, channels, sampleRate, bitsPerSample;
};

WavFormat ReadFormat(Bytes chunk) {
  std::uint32_t encoding = base::LoadNumber<std::uint16_t>(&chunk[0]);
  if (encoding == ExtensibleFormat && chunk.size() >= 26)
    encoding = base::LoadNumber<std::uint16_t>(&chunk[24]);
  return {.encoding = encoding,
          .channels = base::LoadNumber<std::uint16_t>(&chunk[2]),
          .sampleRate = base::LoadNumber<std::uint32_t>(&chunk[4]),
          .bitsPerSample = base::LoadNumber<std::uint16_t>(&chunk[14])};
}

// Returns why the game can't play this format, or an empty string if it can.
std::string_view FindFormatError(const WavFormat& format) {
  const bool isMonoOrStereo = format.channels == 1 || format.channels == 2;
  const bool has8Or16Bits = format.bitsPerSample == 8 || format.bitsPerSample == 16;
  if (format.encoding != PcmFormat || !isMonoOrStereo || !has8Or16Bits)
    return "not uncompressed mono or stereo sound with 8 or 16 bits";
  if (format.sampleRate < 1000 || format.sampleRate > 192000) return "unsupported sample rate";
  return "";
}

// Returns the samples as 16-bit numbers. 8-bit samples are converted.
std::vector<std::int16_t> ReadSamples(Bytes data, const WavFormat& format) {
  const std::size_t bytesPerSample = format.bitsPerSample / 8;
  std::vector<std::int16_t> samples(data.size() / bytesPerSample / format.channels * format.channels);
  for (std::size_t i = 0; i < samples.size(); ++i)
    samples[i] = bytesPerSample == 2 ? base::LoadNumber<std::int16_t>(&data[i * 2])
                                     : static_cast<std::int16_t>((data[i] - 128) * 256);
  return samples;
}
}  // namespace

Sound::Sound(int channels, int rate, std::vector<std::int16_t> samples)
    : _channels(channels), _rate(rate), _samples(std::move(samples)) {}

std::unique_ptr<Sound> Sound::FromWav(Bytes file, std::string_view name) {
  const auto formatChunk = FindChunk(file, "fmt ");
  const auto data = FindChunk(file, "data");
  const bool isWav = HasTextAt(file, 0, "RIFF") && HasTextAt(file, 8, "WAVE");
  if (!isWav || !formatChunk || formatChunk->size() < MinFormatSize || !data) {
    base::LogError(name, "unreadable sound: incomplete, or not a WAV file");
    return nullptr;
  }
  const WavFormat format = ReadFormat(*formatChunk);
  if (const std::string_view error = FindFormatError(format); !error.empty()) {
    base::LogError(name, "unreadable sound: " + std::string(error));
    return nullptr;
  }
  return std::make_unique<Sound>(static_cast<int>(format.channels), static_cast<int>(format.sampleRate),
                                 ReadSamples(*data, format));
}

float Sound::Seconds() const {
  return static_cast<float>(_samples.size()) / static_cast<float>(_channels * _rate);
}

}  // namespace engine
