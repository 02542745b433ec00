// Creates the game's sounds, which are soft tones like those of a xylophone. Converts a text file with one
// tone per line to a WAV file. All notes belong to one pentatonic scale, so they always sound good together.
#include <cmath>
#include <cstdio>
#include <numbers>
#include <sstream>

#include "base/files.h"
#include "base/little_endian.h"

using namespace base;

namespace {
constexpr int SamplesPerSecond = 44100;
constexpr double FadeInSeconds = 0.004;   // the tone would click if it started suddenly
constexpr double FadeOutSeconds = 0.015;  // the tone would also click if it ended suddenly

constexpr int MidiNumberOfA4 = 69;
constexpr double FrequencyOfA4 = 440;

struct Tone {
  double start;   // seconds
  double length;  // seconds until the tone is silent
  int midiNumber;
  double volume;
};

// Returns the MIDI number of a note such as "C4", which is middle C. Returns std::nullopt if the note isn't
// in the scale.
std::optional<int> FindMidiNumber(std::string_view note) {
  constexpr std::string_view SemitonesOfOctave = "C D E  G A";  // the spaces are notes outside the scale
  if (note.size() != 2) return std::nullopt;
  const char letter = note[0], octave = note[1];
  const std::size_t semitone = SemitonesOfOctave.find(letter);
  if (semitone == std::string_view::npos || octave < '1' || octave > '8') return std::nullopt;
  return 12 * (octave - '0' + 1) + static_cast<int>(semitone);
}

std::optional<std::vector<Tone>> ReadTones(const std::string& text) {
  std::vector<Tone> tones;
  std::istringstream words(text);
  for (Tone tone; words >> tone.start;) {
    std::string note;
    if (!(words >> tone.length >> note >> tone.volume)) return std::nullopt;
    const std::optional<int> midiNumber = FindMidiNumber(note);
    if (!midiNumber) return std::nullopt;
    tone.midiNumber = *midiNumber;
    tones.push_back(tone);
  }
  const bool isWholeTextValid = words.eof() && !tones.empty();
  return isWholeTextValid ? std::optional(tones) : std::nullopt;
}

// One of the frequencies that make up the sound of a wooden bar. Higher frequencies fade faster.
struct Overtone {
  double frequency;  // as a multiple of the tone's frequency
  double volume;
  double decay;  // the volume falls by a factor of e^decay during the tone
};
constexpr std::array Overtones{Overtone{1, 1, 5}, Overtone{2, 0.16, 8}, Overtone{3.98, 0.10, 16}};

void AddTone(std::vector<double>& samples, const Tone& tone) {
  const double frequency = FrequencyOfA4 * std::exp2((tone.midiNumber - MidiNumberOfA4) / 12.0);
  const auto firstSample = static_cast<std::size_t>(tone.start * SamplesPerSecond);
  const auto sampleCount = static_cast<std::size_t>(tone.length * SamplesPerSecond);
  samples.resize(std::max(samples.size(), firstSample + sampleCount));
  for (std::size_t i = 0; i < sampleCount; ++i) {
    const double time = static_cast<double>(i) / SamplesPerSecond;
    double value = 0;
    for (const Overtone& overtone : Overtones)
      value += overtone.volume * std::exp(-overtone.decay * time / tone.length) *
               std::sin(2 * std::numbers::pi * frequency * overtone.frequency * time);
    const double fading = std::min({1.0, time / FadeInSeconds, (tone.length - time) / FadeOutSeconds});
    samples[firstSample + i] += value * tone.volume * fading;
  }
}

template <class T>
void AppendNumber(Bytes& file, T number) {
  std::array<std::uint8_t, sizeof(T)> bytes;
  StoreNumber(bytes.data(), number);
  file.insert(file.end(), bytes.begin(), bytes.end());
}

void AppendText(Bytes& file, std::string_view text) {
  file.insert(file.end(), text.begin(), text.end());
}

// Creates a mono WAV file with 16-bit samples.
Bytes ToWav(const std::vector<double>& samples) {
  constexpr std::uint16_t BytesPerSample = 2, BitsPerSample = 16, Uncompressed = 1, Channels = 1;
  constexpr std::uint32_t FormatSize = 16, HeaderSizeInRiff = 36;
  const auto dataSize = static_cast<std::uint32_t>(samples.size() * BytesPerSample);
  Bytes file;
  AppendText(file, "RIFF");
  AppendNumber(file, HeaderSizeInRiff + dataSize);
  AppendText(file, "WAVEfmt ");
  AppendNumber(file, FormatSize);
  AppendNumber(file, Uncompressed);
  AppendNumber(file, Channels);
  AppendNumber(file, std::uint32_t{SamplesPerSecond});
  AppendNumber(file, std::uint32_t{SamplesPerSecond * BytesPerSample});
  AppendNumber(file, BytesPerSample);
  AppendNumber(file, BitsPerSample);
  AppendText(file, "data");
  AppendNumber(file, dataSize);
  for (const double sample : samples)
    AppendNumber(file, static_cast<std::uint16_t>(std::lround(std::clamp(sample, -1.0, 1.0) * INT16_MAX)));
  return file;
}
}  // namespace

int main(int argumentCount, char** arguments) {
  if (argumentCount != 3) {
    std::fprintf(stderr, "Usage: make-sounds TONES.txt SOUND.wav\n");
    return 1;
  }
  const char *tonesFile = arguments[1], *soundFile = arguments[2];
  const auto tones = ReadTones(ReadText(tonesFile).value_or(""));
  if (!tones) {
    std::fprintf(stderr,
                 "%s: each line must contain START LENGTH NOTE VOLUME. NOTE is C, D, E, G or A with an "
                 "octave from 1 to 8, such as C4\n",
                 tonesFile);
    return 1;
  }
  std::vector<double> samples;
  for (const Tone& tone : *tones) AddTone(samples, tone);
  if (WriteFileSafely(soundFile, ToWav(samples))) return 0;
  std::fprintf(stderr, "cannot write %s\n", soundFile);
  return 1;
}
