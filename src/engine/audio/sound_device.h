// Plays sounds on the computer's speakers, using OpenAL. Opening the sound device can take a while, so this
// happens on another thread while the game starts. Until the device is open, or if there is none, the game
// runs without sound.
#pragma once

#include <future>
#include <memory>
#include <vector>

#include "engine/audio/sound.h"

namespace engine {

class SoundDevice {
 public:
  struct VoiceSettings {
    float volume = 1;
    float speed = 1;
    bool loops = false;
  };

  static constexpr int NoVoice = -1;

  SoundDevice();
  ~SoundDevice();
  SoundDevice(const SoundDevice&) = delete;
  SoundDevice& operator=(const SoundDevice&) = delete;

  bool IsReady();
  // Waits until the device is open or turns out to be missing, but no longer than `maxWait`.
  void WaitUntilOpened(std::chrono::seconds maxWait);
  // Starts a sound at `fromSecond` and returns the index of the voice that plays it. Returns NoVoice if no
  // voice is free or the device isn't open.
  int Play(Sound& sound, float fromSecond, const VoiceSettings& settings);
  void SetSettings(int voice, const VoiceSettings& settings);
  void Stop(int voice);
  float PlayedSeconds(int voice) const;
  void SetPaused(bool isPaused);

 private:
  struct Closer {
    void operator()(void* context) const;  // also closes the device
  };
  using Context = std::unique_ptr<void, Closer>;  // an ALCcontext
  static Context Open();
  struct Voice {
    unsigned source;  // an OpenAL id
    bool isUsed;
  };
  struct LoadedSound {
    base::Ref<Sound> sound;
    unsigned buffer;
  };
  int ReserveVoice();  // returns NoVoice if no voice is free
  unsigned GetBuffer(Sound& sound);
  void DeleteUnusedBuffers();

  std::future<Context> _opening;
  Context _context;
  std::vector<Voice> _voices;
  std::vector<LoadedSound> _loadedSounds;
};

}  // namespace engine
