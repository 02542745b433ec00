#include "engine/audio/audio.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <thread>

#include "engine/audio/sound_device.h"
#include "tests/support/game_test.h"
#include "tests/support/programs_folder.h"

namespace engine {
namespace {

std::vector<std::uint8_t> Wav(std::string_view format, std::string_view data) {
  using std::string_literals::operator""s;
  const auto part = [](std::string_view name, std::string_view content) {
    return std::string(name) + static_cast<char>(content.size()) + "\0\0\0"s + std::string(content);
  };
  const std::string file =
      "RIFF\0\0\0\0WAVE"s + part("LIST", "odd") + '\0' + part("fmt ", format) + part("data", data);
  return {file.begin(), file.end()};
}

TEST(Sound, ReadsPlainWavFiles) {
  using std::string_view_literals::operator""sv;
  constexpr auto stereo16 = "\1\0\2\0\x40\x1f\0\0\0\0\0\0\4\0\x10\0"sv;
  constexpr auto mono8 = "\1\0\1\0\x40\x1f\0\0\0\0\0\0\1\0\x08\0"sv;
  const auto sound = Sound::FromWav(Wav(stereo16, "\1\0\xff\xff\0\x80\2\1"sv), "stereo");
  ASSERT_TRUE(sound);
  EXPECT_EQ(std::vector(sound->Samples().begin(), sound->Samples().end()),
            (std::vector<std::int16_t>{1, -1, -32768, 258}));
  EXPECT_FLOAT_EQ(sound->Seconds(), 2 / 8000.0f);
  const auto small = Sound::FromWav(Wav(mono8, "\x80\xff\0"sv), "mono");
  ASSERT_TRUE(small);
  EXPECT_EQ(std::vector(small->Samples().begin(), small->Samples().end()),
            (std::vector<std::int16_t>{0, 32512, -32768}));

  test::LogWatch log;
  log.Expect("cut off");
  log.Expect("floats: unreadable sound: not uncompressed");
  log.Expect("empty");
  auto cut = Wav(mono8, "\x80\xff"sv);
  cut.pop_back();
  EXPECT_FALSE(Sound::FromWav(cut, "cut off"));
  EXPECT_FALSE(Sound::FromWav(Wav("\3\0\1\0\x40\x1f\0\0\0\0\0\0\4\0\x20\0"sv, "1234"), "floats"));
  EXPECT_FALSE(Sound::FromWav({}, "empty"));
}

class AudioTest : public test::GameTest {
 protected:
  int FramesUntilSilent(const AudioSource& source) {
    int frames = 0;
    for (; source.IsPlaying() && frames < 1000; ++frames) _engine.Frame();
    return frames;
  }
  std::unique_ptr<Sound> _halfSecond = std::make_unique<Sound>(1, 8000, std::vector<std::int16_t>(4000));
  std::unique_ptr<AudioSource> _source = _engine.GetAudio().MakeSource();
};

TEST_F(AudioTest, PlaysAsLongAsTheClockSays) {
  _source->Play();
  EXPECT_FALSE(_source->IsPlaying());
  _source->SetSound(_halfSecond.get());
  _source->SetMute(true);
  _source->Play();
  EXPECT_NEAR(FramesUntilSilent(*_source), 30, 1);
  _source->SetSpeed(2);
  _source->Play(0.5f);
  EXPECT_NEAR(FramesUntilSilent(*_source), 30 + 15, 1);

  // After six frames, the sound is slowed down. While the game is in the background, it is paused.
  _source->Play();
  RunFrames(6);
  _source->SetSpeed(0.5f);
  _engine.SetPaused(true);
  RunFrames(100);
  _engine.SetPaused(false);
  EXPECT_NEAR(FramesUntilSilent(*_source), 36, 1);
}

TEST_F(AudioTest, LoopsUntilToldOtherwise) {
  _source->SetSound(_halfSecond.get());
  _source->SetLoop(true);
  _source->Play();
  RunFrames(70);
  EXPECT_TRUE(_source->IsPlaying());
  _source->SetLoop(false);
  EXPECT_NEAR(FramesUntilSilent(*_source), 20, 1);
  _source->SetLoop(true);
  _source->Play();
  _halfSecond.reset();
  EXPECT_FALSE(_source->IsPlaying());
}

void PlayUntil(const SoundDevice& device, int voice, float second) {
  for (int i = 0; i < 200 && device.PlayedSeconds(voice) <= second; ++i)
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  EXPECT_GT(device.PlayedSeconds(voice), second);
}

// Returns the recorded samples, starting with the first one that isn't silent.
std::vector<std::int16_t> SamplesOf(const base::Path& recording) {
  const base::Bytes file = base::ReadFile(recording).value();
  const std::size_t begin = std::string(file.begin(), file.end()).find("data") + 8;
  std::vector<std::int16_t> samples((file.size() - begin) / 2);
  std::memcpy(samples.data(), file.data() + begin, samples.size() * 2);
  samples.erase(samples.begin(), std::ranges::find_if(samples, [](int sample) { return sample != 0; }));
  return samples;
}

// Makes OpenAL write all sounds to the file `recording`, in real time, instead of playing them.
void RecordTo(const base::Path& recording) {
  const base::Path settings = recording.parent_path() / "sound.conf";
  // Turn off dithering, which would add noise to the silence before the first sound.
  base::WriteFileSafely(settings, "[general]\nsample-type = int16\ndither = false\n[wave]\nfile = " +
                                      recording.string() + "\n");
  setenv("ALSOFT_CONF", settings.c_str(), 1);
  setenv("ALSOFT_DRIVERS", "wave", 1);
}

TEST(SoundDevice, PlaysWhatIsLoaded) {
  const base::Path recording = test::SharedTemporaryFolder() / "sound.wav";
  RecordTo(recording);
  auto opened = std::make_unique<SoundDevice>();
  SoundDevice& device = *opened;
  device.WaitUntilOpened(std::chrono::seconds(60));
  ASSERT_TRUE(device.IsReady());
  // The sound lasts a minute, because on a busy machine the test may be late to check how much was played.
  Sound tone(2, 8000, std::vector<std::int16_t>(2 * 8000 * 60, 1000));
  const int begun = device.Play(tone, 1e-6f, {});
  PlayUntil(device, begun, 0.1f);
  device.Stop(begun);
  const int first = device.Play(tone, 0.5f, {.speed = 2});
  const int second = device.Play(tone, 0, {.loops = true});
  ASSERT_GE(first, 0);
  EXPECT_NE(first, second);
  PlayUntil(device, first, 0.5f);
  device.Stop(first);
  EXPECT_EQ(device.Play(tone, 0, {}), first);

  opened.reset();
  const auto samples = SamplesOf(recording);
  ASSERT_GT(samples.size(), 200u);
  EXPECT_GT(samples[100], 500) << "a millisecond after its start it is as loud as ever";
}

// Runs in a separate process, because it tests how a process ends.
TEST(SoundDevice, KeepsTheLibraryAliveWhileItIsStillOpening) {
  constexpr int Status = 7;
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  const auto exitWhileOpening = [] {
    // Must not be called: after this handler, the sound library would clean up while another thread is still
    // opening the device.
    std::atexit([] { std::_Exit(1); });
    {
      const core::TemporaryFolder folder;
      const base::Path recording = folder.path / "sound.wav";
      // Opening this pipe blocks, because nobody reads from it.
      mkfifo(recording.c_str(), 0600);
      RecordTo(recording);
      const SoundDevice device;
    }
    std::exit(Status);
  };
  EXPECT_EXIT(exitWhileOpening(), testing::ExitedWithCode(Status), "");
}

}  // namespace
}  // namespace engine
