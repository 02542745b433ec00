#include "engine/audio/sound_device.h"

#include <al.h>
#include <alc.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <thread>

#include "base/runtime.h"

namespace engine {

namespace {
std::atomic<int> runningThreads = 0;

// Runs `work` on a detached thread, so that the game can always quit. If the sound server doesn't respond,
// opening or closing the device can take a minute or even block forever. With std::async, the game would have
// to wait for that.
template <class Work>
auto RunInBackground(Work work) {
  std::packaged_task<decltype(work())()> task(std::move(work));
  auto result = task.get_future();
  ++runningThreads;
  std::thread([task = std::move(task)]() mutable {
    task();
    task = {};  // closes the device if nobody needs it any more
    --runningThreads;
  }).detach();
  return result;
}

// Ends the process immediately if a background thread is still running when the game exits. During a normal
// exit, OpenAL would free objects that the thread still uses.
void ExitIfThreadsRun(int status, void*) {
  if (runningThreads == 0) return;
  std::fflush(nullptr);
  std::_Exit(status);
}
}  // namespace

void SoundDevice::Closer::operator()(void* context) const {
  auto* const ownContext = static_cast<ALCcontext*>(context);
  ALCdevice* const device = alcGetContextsDevice(ownContext);
  alcDestroyContext(ownContext);
  alcCloseDevice(device);
}

SoundDevice::Context SoundDevice::Open() {
  ALCdevice* const device = alcOpenDevice(nullptr);
  Context context(device ? alcCreateContext(device, nullptr) : nullptr);
  if (device && !context) alcCloseDevice(device);
  return context;
}

SoundDevice::SoundDevice() : _opening(RunInBackground(Open)) {
  on_exit(ExitIfThreadsRun, nullptr);
}

SoundDevice::~SoundDevice() {
  // A sound server that responds at all does so within this time.
  constexpr std::chrono::seconds MaxWait(1);
  WaitUntilOpened(MaxWait);
  if (!_context) return;
  for (const Voice& voice : _voices) alDeleteSources(1, &voice.source);  // also stops the sounds
  for (const LoadedSound& loadedSound : _loadedSounds) alDeleteBuffers(1, &loadedSound.buffer);
  alcMakeContextCurrent(nullptr);
  auto closing = RunInBackground([context = std::move(_context)]() mutable { context.reset(); });
  closing.wait_for(MaxWait);
}

void SoundDevice::WaitUntilOpened(std::chrono::seconds maxWait) {
  if (!_opening.valid() || _opening.wait_for(maxWait) != std::future_status::ready) return;
  _context = _opening.get();
  if (_context && alcMakeContextCurrent(static_cast<ALCcontext*>(_context.get()))) return;
  base::LogInfo("SoundDevice", "no sound device");
  _context.reset();
}

bool SoundDevice::IsReady() {
  WaitUntilOpened(std::chrono::seconds(0));
  return _context != nullptr;
}

// Deletes the buffers of unloaded sounds. A buffer that a voice still uses can't be deleted yet, so a later
// call tries again.
void SoundDevice::DeleteUnusedBuffers() {
  std::erase_if(_loadedSounds, [](const LoadedSound& loadedSound) {
    if (loadedSound.sound) return false;
    alGetError();
    alDeleteBuffers(1, &loadedSound.buffer);
    return alGetError() == AL_NO_ERROR;
  });
}

unsigned SoundDevice::GetBuffer(Sound& sound) {
  for (const LoadedSound& loadedSound : _loadedSounds)
    if (loadedSound.sound == &sound) return loadedSound.buffer;
  DeleteUnusedBuffers();
  ALuint buffer = 0;
  alGenBuffers(1, &buffer);
  const ALenum format = sound.Channels() == 2 ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16;
  const std::span<const std::int16_t> samples = sound.Samples();
  alBufferData(buffer, format, samples.data(), static_cast<ALsizei>(samples.size_bytes()), sound.Rate());
  _loadedSounds.push_back({sound, buffer});
  return buffer;
}

// Reuses an idle voice, or creates a new one.
int SoundDevice::ReserveVoice() {
  auto voice = std::ranges::find(_voices, false, &Voice::isUsed);
  if (voice == _voices.end()) {
    ALuint source = 0;
    alGetError();
    alGenSources(1, &source);
    if (alGetError() != AL_NO_ERROR) return NoVoice;
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    voice = _voices.insert(_voices.end(), {.source = source, .isUsed = false});
  }
  voice->isUsed = true;
  return static_cast<int>(voice - _voices.begin());
}

int SoundDevice::Play(Sound& sound, float fromSecond, const VoiceSettings& settings) {
  // OpenAL fades in every sound that doesn't start at its beginning, which would soften the sharp start of a
  // click. An offset smaller than this only means that the game was a little late, so ignore it.
  constexpr float MinOffsetSeconds = 0.02f;
  if (!IsReady()) return NoVoice;
  const int voice = ReserveVoice();
  if (voice == NoVoice) return NoVoice;
  const ALuint source = _voices[static_cast<std::size_t>(voice)].source;
  alSourcei(source, AL_BUFFER, static_cast<ALint>(GetBuffer(sound)));
  SetSettings(voice, settings);
  if (fromSecond > MinOffsetSeconds) alSourcef(source, AL_SEC_OFFSET, fromSecond);
  alSourcePlay(source);
  return voice;
}

void SoundDevice::SetSettings(int voice, const VoiceSettings& settings) {
  if (voice < 0) return;
  const ALuint source = _voices[static_cast<std::size_t>(voice)].source;
  alSourcef(source, AL_GAIN, settings.volume);
  alSourcef(source, AL_PITCH, settings.speed);
  alSourcei(source, AL_LOOPING, settings.loops ? AL_TRUE : AL_FALSE);
}

void SoundDevice::Stop(int voice) {
  if (voice < 0) return;
  Voice& stoppedVoice = _voices[static_cast<std::size_t>(voice)];
  alSourceStop(stoppedVoice.source);
  alSourcei(stoppedVoice.source, AL_BUFFER, 0);
  stoppedVoice.isUsed = false;
}

float SoundDevice::PlayedSeconds(int voice) const {
  float seconds = 0;
  if (voice >= 0) alGetSourcef(_voices[static_cast<std::size_t>(voice)].source, AL_SEC_OFFSET, &seconds);
  return seconds;
}

void SoundDevice::SetPaused(bool isPaused) {
  if (!IsReady()) return;
  for (const Voice& voice : _voices) {
    if (!voice.isUsed) continue;
    ALint state = 0;
    alGetSourcei(voice.source, AL_SOURCE_STATE, &state);
    if (isPaused && state == AL_PLAYING) alSourcePause(voice.source);
    if (!isPaused && state == AL_PAUSED) alSourcePlay(voice.source);
  }
}

}  // namespace engine
