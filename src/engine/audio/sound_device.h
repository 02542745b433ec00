// The sound output of the computer, which uses OpenAL. Opening it can take a while, so this happens on
// another thread while the game starts. Until it is open, or if there is none, the game runs without sound.
#pragma once

#include <future>
#include <memory>
#include <vector>

#include "engine/audio/sound.h"

namespace engine {

class SoundDevice {
 public:
  struct Tone {
    float volume = 1;
    float speed = 1;
    bool loops = false;
  };

  SoundDevice();
  ~SoundDevice();
  SoundDevice(const SoundDevice&) = delete;
  SoundDevice& operator=(const SoundDevice&) = delete;

  bool IsReady();
  // Returns when the device is open or known to be missing, or after this time.
  void WaitUntilOpened(std::chrono::seconds atMost);
  // Starts a sound at this second and returns the number of the voice that plays it. Returns −1 if no voice
  // is free or the device isn't open.
  int Play(Sound& sound, float fromSecond, const Tone& tone);
  void Tune(int voice, const Tone& tone);
  void Stop(int voice);
  float PlayedSeconds(int voice) const;
  void SetPaused(bool isPaused);

 private:
  struct Closer {
    void operator()(void* context) const;  // also closes the device
  };
  using Context = std::unique_ptr<void, Closer>;  // an ALCcontext
  static Context Open();
  struct Loaded {
    base::Ref<Sound> sound;
    unsigned buffer;
  };
  unsigned BufferOf(Sound& sound);
  void DropUnloaded();

  std::future<Context> _opening;
  Context _context;
  std::vector<unsigned> _voices;  // the OpenAL names of the voices
  std::vector<bool> _isUsed;
  std::vector<Loaded> _loaded;
};

}  // namespace engine
