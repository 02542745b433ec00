// A short sound in memory: PCM samples, mono or stereo. The file is decoded when the sound is loaded.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "base/ref.h"

namespace engine {

class Sound final : public base::Tracked {
 public:
  // In stereo sounds, left and right samples alternate.
  Sound(int channels, int rate, std::vector<std::int16_t> samples);
  // Reads a WAV file with 8 or 16 bits per sample. If the file is damaged or has a different format, logs an
  // error that mentions `name` and returns null.
  static std::unique_ptr<Sound> FromWav(std::span<const std::uint8_t> file, std::string_view name);

  float Seconds() const;
  int Channels() const { return _channels; }
  int Rate() const { return _rate; }
  std::span<const std::int16_t> Samples() const { return _samples; }

 private:
  int _channels;
  int _rate;
  std::vector<std::int16_t> _samples;
};

}  // namespace engine
