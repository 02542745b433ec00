#include "engine/audio/audio.h"

#include <gmock/gmock.h>
#include <sys/stat.h>

#include <cstring>
#include <thread>

#include "engine/audio/sound_device.h"
#include "tests/support/game_test.h"
#include "tests/support/programs_folder.h"

namespace engine {
namespace {

// The format chunks of WAV files with 8000 samples per second.
constexpr std::string_view Stereo16Bit("\1\0\2\0\x40\x1f\0\0\0\0\0\0\4\0\x10\0", 16);
constexpr std::string_view Mono8Bit("\1\0\1\0\x40\x1f\0\0\0\0\0\0\1\0\x08\0", 16);
constexpr std::string_view MonoFloats("\3\0\1\0\x40\x1f\0\0\0\0\0\0\4\0\x20\0", 16);

std::vector<std::uint8_t> CreateWav(std::string_view format, std::string_view samples) {
  using std::string_literals::operator""s;
  const auto createChunk = [](std::string_view name, std::string_view content) {
    return std::string(name) + static_cast<char>(content.size()) + "\0\0\0"s + std::string(content);
  };
  const std::string file = "RIFF\0\0\0\0WAVE"s + createChunk("LIST", "odd") + '\0' +
                           createChunk("fmt ", format) + createChunk("data", samples);
  return {file.begin(), file.end()};
}

std::vector<std::int16_t> GetSamples(const Sound& sound) {
  return {sound.Samples().begin(), sound.Samples().end()};
}

TEST(Sound, IsReadFromWavFilesWith8Or16Bits) {
  using std::string_view_literals::operator""sv;
  using testing::ElementsAre;
  const auto stereo = Sound::FromWav(CreateWav(Stereo16Bit, "\1\0\xff\xff\0\x80\2\1"sv), "stereo");
  ASSERT_TRUE(stereo);
  EXPECT_THAT(GetSamples(*stereo), ElementsAre(1, -1, -32768, 258));
  EXPECT_FLOAT_EQ(stereo->Seconds(), 2 / 8000.0f);
  const auto mono = Sound::FromWav(CreateWav(Mono8Bit, "\x80\xff\0"sv), "mono");
  ASSERT_TRUE(mono);
  EXPECT_THAT(GetSamples(*mono), ElementsAre(0, 32512, -32768));
}

TEST(Sound, IsNotReadFromDamagedOrOtherFiles) {
  test::LogWatch log;
  log.Expect("cut off");
  log.Expect("floats: unreadable sound: not uncompressed");
  log.Expect("empty");
  auto truncatedFile = CreateWav(Mono8Bit, "\x80\xff");
  truncatedFile.pop_back();
  EXPECT_FALSE(Sound::FromWav(truncatedFile, "cut off"));
  EXPECT_FALSE(Sound::FromWav(CreateWav(MonoFloats, "1234"), "floats"));
  EXPECT_FALSE(Sound::FromWav({}, "empty"));
}

class AudioTest : public test::GameTest {
 protected:
  int CountFramesUntilSilence() {
    int frames = 0;
    for (; _source->IsPlaying() && frames < 1000; ++frames) _engine.Frame();
    return frames;
  }
  std::unique_ptr<Sound> _halfSecond = std::make_unique<Sound>(1, 8000, std::vector<std::int16_t>(4000));
  std::unique_ptr<AudioSource> _source = _engine.GetAudio().MakeSource();
};

TEST_F(AudioTest, PlaysForTheLengthOfTheSoundEvenIfItIsMuted) {
  _source->Play();
  EXPECT_FALSE(_source->IsPlaying()) << "there is no sound yet";
  _source->SetSound(_halfSecond.get());
  _source->SetMute(true);
  _source->Play();
  EXPECT_NEAR(CountFramesUntilSilence(), 30, 1);
}

TEST_F(AudioTest, IsPlayingDuringTheDelayAndAtItsOwnSpeed) {
  const int delayFrames = 30, soundFrames = 30;
  _source->SetSound(_halfSecond.get());
  _source->SetSpeed(2);
  _source->Play(0.5f);
  EXPECT_NEAR(CountFramesUntilSilence(), delayFrames + soundFrames / 2, 1);
}

TEST_F(AudioTest, CanBeSlowedDownAndPausesInTheBackground) {
  const int soundFrames = 30;
  _source->SetSound(_halfSecond.get());
  _source->SetSpeed(2);
  _source->Play();
  const int playedFrames = 6, remainingFrames = soundFrames - 2 * playedFrames;
  RunFrames(playedFrames);
  _source->SetSpeed(0.5f);
  _engine.SetPaused(true);
  RunFrames(100);
  _engine.SetPaused(false);
  EXPECT_NEAR(CountFramesUntilSilence(), 2 * remainingFrames, 1);
}

TEST_F(AudioTest, RepeatsUntilLoopingIsTurnedOff) {
  const int soundFrames = 30;
  _source->SetSound(_halfSecond.get());
  _source->SetLoop(true);
  _source->Play();
  RunFrames(70);
  EXPECT_TRUE(_source->IsPlaying());
  _source->SetLoop(false);
  EXPECT_NEAR(CountFramesUntilSilence(), 3 * soundFrames - 70, 1);
}

TEST_F(AudioTest, StopsIfItsSoundIsUnloaded) {
  _source->SetSound(_halfSecond.get());
  _source->SetLoop(true);
  _source->Play();
  _halfSecond.reset();
  EXPECT_FALSE(_source->IsPlaying());
}

void WaitUntilPlayed(const SoundDevice& device, int voice, float seconds) {
  for (int i = 0; i < 200 && device.PlayedSeconds(voice) <= seconds; ++i)
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  EXPECT_GT(device.PlayedSeconds(voice), seconds);
}

// Returns the recorded samples, starting with the first one that isn't silent.
std::vector<std::int16_t> ReadRecording(const base::Path& recording) {
  const base::Bytes file = base::ReadFile(recording).value();
  const std::size_t dataStart = std::string(file.begin(), file.end()).find("data") + 8;
  std::vector<std::int16_t> samples((file.size() - dataStart) / 2);
  std::memcpy(samples.data(), file.data() + dataStart, samples.size() * 2);
  samples.erase(samples.begin(), std::ranges::find_if(samples, [](int sample) { return sample != 0; }));
  return samples;
}

// Makes OpenAL write all sounds to the file `recording`, in real time, instead of playing them.
void RecordSoundsTo(const base::Path& recording) {
  const base::Path settings = recording.parent_path() / "sound.conf";
  // Turn off dithering, which would add noise to the silence before the first sound.
  base::WriteFileSafely(settings, "[general]\nsample-type = int16\ndither = false\n[wave]\nfile = " +
                                      recording.string() + "\n");
  setenv("ALSOFT_CONF", settings.c_str(), 1);
  setenv("ALSOFT_DRIVERS", "wave", 1);
}

std::unique_ptr<SoundDevice> OpenRecordingDevice(const base::Path& recording) {
  RecordSoundsTo(recording);
  auto device = std::make_unique<SoundDevice>();
  device->WaitUntilOpened(std::chrono::seconds(60));
  return device;
}

constexpr std::int16_t ToneSample = 1000;

// The tone lasts a minute, because on a busy machine the test may be late to check how much was played.
Sound CreateLongTone() {
  const int channels = 2, samplesPerSecond = 8000, seconds = 60;
  return Sound(channels, samplesPerSecond,
               std::vector<std::int16_t>(channels * samplesPerSecond * seconds, ToneSample));
}

TEST(SoundDevice, PlaysASoundThatStartsSlightlyLateAtFullVolume) {
  const base::Path recording = test::SharedTemporaryFolder() / "sound.wav";
  Sound tone = CreateLongTone();
  std::unique_ptr<SoundDevice> device = OpenRecordingDevice(recording);
  ASSERT_TRUE(device->IsReady());
  const float secondsLate = 1e-6f;
  const int voice = device->Play(tone, secondsLate, {});
  WaitUntilPlayed(*device, voice, 0.1f);
  device.reset();
  const auto recordedSamples = ReadRecording(recording);
  ASSERT_GT(recordedSamples.size(), 200u);
  const std::size_t afterAMillisecond = 100;
  EXPECT_GT(recordedSamples[afterAMillisecond], ToneSample / 2) << "the sound must not fade in";
}

TEST(SoundDevice, PlaysSeveralSoundsAtTheSameTime) {
  Sound tone = CreateLongTone();
  const auto device = OpenRecordingDevice(test::SharedTemporaryFolder() / "sound.wav");
  ASSERT_TRUE(device->IsReady());
  const float fromStart = 0, fromHalfASecond = 0.5f;
  const int fastVoice = device->Play(tone, fromHalfASecond, {.speed = 2});
  const int loopingVoice = device->Play(tone, fromStart, {.loops = true});
  ASSERT_GE(fastVoice, 0);
  EXPECT_NE(fastVoice, loopingVoice);
  WaitUntilPlayed(*device, fastVoice, fromHalfASecond);
  device->Stop(fastVoice);
  EXPECT_EQ(device->Play(tone, fromStart, {}), fastVoice) << "the free voice is used again";
}

// Opens a device and destroys it again before it is ready. It never becomes ready, because it writes to a
// pipe that nobody reads.
void DestroyDeviceWhileItOpens() {
  const core::TemporaryFolder folder;
  const base::Path pipeWithoutReader = folder.path / "sound.wav";
  const mode_t ownerOnly = 0600;
  mkfifo(pipeWithoutReader.c_str(), ownerOnly);
  RecordSoundsTo(pipeWithoutReader);
  const SoundDevice deviceThatNeverOpens;
}

// Runs in a separate process, because it tests how a process ends.
TEST(SoundDevice, DoesNotCloseTheSoundLibraryWhileItIsStillOpening) {
  constexpr int EndedWithoutCleanup = 7, EndedByCleanup = 1;
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  const auto exitWhileOpening = [] {
    // The sound library's exit handler must not run while another thread is still opening the device.
    // Therefore, SoundDevice must end the process before any exit handlers run. This handler runs before the
    // library's own, and makes the test fail.
    std::atexit([] { std::_Exit(EndedByCleanup); });
    DestroyDeviceWhileItOpens();
    std::exit(EndedWithoutCleanup);
  };
  EXPECT_EXIT(exitWhileOpening(), testing::ExitedWithCode(EndedWithoutCleanup), "")
      << "SoundDevice must end the process before the exit handlers clean up";
}

}  // namespace
}  // namespace engine
