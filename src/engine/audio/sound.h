// A short sound in memory: plain PCM, mono or stereo, decoded when it is loaded.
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
  // `samples`: 16 bits each, left and right in turn when there are two channels.
  Sound(int channels, int rate, std::vector<std::int16_t> samples);
  // Reads a WAV file of 8 or 16 bits. None, and a log line with the name, when it is damaged.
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
