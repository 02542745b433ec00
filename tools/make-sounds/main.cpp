// Creates the game's sounds, which are soft tones like those of a xylophone. Converts a file from
// assets/sounds, which lists one tone per line, to a WAV file. All notes belong to one pentatonic scale, so
// sounds that are played together are always in tune.
#include <cmath>
#include <cstdio>
#include <numbers>
#include <sstream>

#include "base/files.h"
#include "base/little_endian.h"

using namespace base;

namespace {
constexpr int Rate = 44100;
constexpr double Attack = 0.004;   // seconds; the tone would click if it started suddenly
constexpr double FadeOut = 0.015;  // seconds; the tone would also click if it ended suddenly

constexpr int A4 = 69;  // MIDI number

struct Tone {
  double start;   // seconds
  double length;  // seconds until the tone is silent
  int key;
  double volume;
};

// Returns the MIDI number of a note such as "C4", which is middle C. Returns std::nullopt if the note isn't
// in the scale.
std::optional<int> KeyOf(std::string_view note) {
  constexpr std::string_view Octave = "C D E  G A";
  const std::size_t step = note.size() == 2 ? Octave.find(note[0]) : std::string_view::npos;
  if (step == std::string_view::npos || note[1] < '1' || note[1] > '8') return std::nullopt;
  return 12 * (note[1] - '0' + 1) + static_cast<int>(step);
}

std::optional<std::vector<Tone>> ReadTones(const std::string& text) {
  std::vector<Tone> tones;
  std::istringstream words(text);
  for (Tone tone; words >> tone.start;) {
    std::string note;
    if (!(words >> tone.length >> note >> tone.volume) || !KeyOf(note)) return std::nullopt;
    tone.key = *KeyOf(note);
    tones.push_back(tone);
  }
  return words.eof() && !tones.empty() ? std::optional(tones) : std::nullopt;
}

// One of the frequencies that make up the sound of a wooden bar. Higher frequencies fade faster.
struct Overtone {
  double frequency;  // as a multiple of the tone's frequency
  double volume;
  double decay;  // the volume falls by a factor of e^decay during the tone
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
  Append(file, std::uint16_t{1});  // uncompressed samples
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
  if (count != 3) {
    std::fprintf(stderr, "Usage: make-sounds TONES.txt SOUND.wav\n");
    return 1;
  }
  const auto tones = ReadTones(ReadText(words[1]).value_or(""));
  if (!tones) {
    std::fprintf(stderr,
                 "%s: each line must contain START LENGTH NOTE VOLUME. NOTE is C, D, E, G or A with an "
                 "octave from 1 to 8, such as C4\n",
                 words[1]);
    return 1;
  }
  std::vector<double> samples;
  for (const Tone& tone : *tones) Add(samples, tone);
  if (WriteFileSafely(words[2], ToWav(samples))) return 0;
  std::fprintf(stderr, "cannot write %s\n", words[2]);
  return 1;
}
