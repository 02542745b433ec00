// Makes the sounds of the game: soft mallet tones, all of one pentatonic scale, so that whatever sounds
// together is in tune. make-sounds FOLDER writes one WAV file for each line of the table.
#include <cmath>
#include <cstdio>
#include <numbers>

#include "base/files.h"
#include "base/little_endian.h"

using namespace base;

namespace {
constexpr int Rate = 44100;
constexpr double Attack = 0.004;   // seconds; a sudden start would click
constexpr double FadeOut = 0.015;  // at the end of each tone, for the same reason

// Keys of a piano: 60 is the middle C.
enum Key { C4 = 60, E4 = 64, G4 = 67, A4 = 69, C5 = 72, D5 = 74, E5 = 76, G5 = 79, A5 = 81 };
enum HighKey { C6 = 84, D6 = 86, E6 = 88, G6 = 91, A6 = 93, C7 = 96 };

struct Tone {
  double start;   // seconds
  double length;  // until it has died away
  int key;
  double volume;
};

struct SoundText {
  const char* name;
  std::vector<Tone> tones;
};

const std::vector<SoundText> Sounds{
    {"Button", {{0, 0.09, C5, 0.30}}},
    {"EditValue", {{0, 0.16, E5, 0.34}, {0.012, 0.16, A5, 0.12}}},
    {"EditNote", {{0, 0.09, A5, 0.20}}},
    {"Erase", {{0, 0.09, D5, 0.26}, {0.05, 0.12, A4, 0.26}}},
    {"Undo", {{0, 0.08, G5, 0.22}, {0.045, 0.08, E5, 0.22}, {0.09, 0.12, C5, 0.22}}},
    {"PencilOn", {{0, 0.10, E5, 0.24}, {0.06, 0.14, A5, 0.24}}},
    {"PencilOff", {{0, 0.10, A5, 0.24}, {0.06, 0.14, E5, 0.24}}},
    {"Error", {{0, 0.16, E4, 0.42}, {0.10, 0.28, C4, 0.42}}},
    {"Hint", {{0, 0.30, E6, 0.20}, {0.08, 0.30, A6, 0.18}, {0.16, 0.45, C7, 0.16}}},
    {"DailyChallengeClick", {{0, 0.14, G5, 0.26}, {0.03, 0.18, C6, 0.14}}},
    {"DiffProgressStar", {{0, 0.35, G5, 0.24}, {0.07, 0.40, D6, 0.22}, {0.14, 0.60, G6, 0.20}}},
    {"MagicWind",
     {{0.00, 0.50, C5, 0.16},
      {0.05, 0.50, D5, 0.16},
      {0.10, 0.50, E5, 0.16},
      {0.15, 0.50, G5, 0.16},
      {0.20, 0.50, A5, 0.15},
      {0.25, 0.55, C6, 0.14},
      {0.30, 0.60, D6, 0.13},
      {0.35, 0.65, E6, 0.12},
      {0.40, 0.80, G6, 0.10}}},
    {"Win",
     {{0.00, 0.50, C5, 0.26},
      {0.12, 0.50, E5, 0.26},
      {0.24, 0.50, G5, 0.26},
      {0.36, 1.60, C6, 0.26},
      {0.36, 1.60, G5, 0.16},
      {0.36, 1.60, E5, 0.14},
      {0.36, 1.60, C4, 0.22},
      {0.60, 1.20, E6, 0.10}}}};

// The voice of a wooden bar: a few overtones, the higher ones gone sooner.
struct Overtone {
  double frequency;  // in multiples of the lowest
  double volume;
  double decay;  // how many times it falls to 1 / e within the tone
};
constexpr std::array Overtones{Overtone{1, 1, 5}, Overtone{2, 0.16, 8}, Overtone{3.98, 0.10, 16}};

void Add(std::vector<double>& samples, const Tone& tone) {
  const double frequency = 440 * std::exp2((tone.key - A4) / 12.0);
  const auto first = static_cast<std::size_t>(tone.start * Rate);
  const auto count = static_cast<std::size_t>(tone.length * Rate);
  samples.resize(std::max(samples.size(), first + count));
  for (std::size_t i = 0; i < count; ++i) {
    const double time = static_cast<double>(i) / Rate;
    double value = 0;
    for (const Overtone& each : Overtones)
      value += each.volume * std::exp(-each.decay * time / tone.length) *
               std::sin(2 * std::numbers::pi * frequency * each.frequency * time);
    const double edges = std::min({1.0, time / Attack, (tone.length - time) / FadeOut});
    samples[first + i] += value * tone.volume * edges;
  }
}

template <class T>
void Append(Bytes& file, T value) {
  std::array<std::uint8_t, sizeof(T)> stored;
  StoreNumber(stored.data(), value);
  file.insert(file.end(), stored.begin(), stored.end());
}

Bytes ToWav(const std::vector<double>& samples) {
  const auto size = static_cast<std::uint32_t>(samples.size() * 2);
  Bytes file;
  const auto word = [&](std::string_view text) { file.insert(file.end(), text.begin(), text.end()); };
  word("RIFF");
  Append(file, 36 + size);
  word("WAVEfmt ");
  Append(file, std::uint32_t{16});
  Append(file, std::uint16_t{1});  // plain samples
  Append(file, std::uint16_t{1});  // one channel
  Append(file, std::uint32_t{Rate});
  Append(file, std::uint32_t{Rate * 2});
  Append(file, std::uint16_t{2});
  Append(file, std::uint16_t{16});
  word("data");
  Append(file, size);
  for (const double sample : samples)
    Append(file, static_cast<std::uint16_t>(std::lround(std::clamp(sample, -1.0, 1.0) * 32767)));
  return file;
}
}  // namespace

int main(int count, char** words) {
  if (count != 2) {
    std::fprintf(stderr, "make-sounds FOLDER\n");
    return 1;
  }
  for (const SoundText& sound : Sounds) {
    std::vector<double> samples;
    for (const Tone& tone : sound.tones) Add(samples, tone);
    const Path file = Path(words[1]) / (std::string(sound.name) + ".wav");
    if (WriteFileSafely(file, ToWav(samples))) continue;
    std::fprintf(stderr, "cannot write %s\n", file.c_str());
    return 1;
  }
}
