// The machine's loudspeaker. It is opened beside the start of the game, for that can take a while; until
// then, and where there is none, nothing sounds and nobody notices.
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
  void WaitUntilOpened(std::chrono::seconds atMost);  // ready or known to be missing
  // A voice that plays from that second on; −1 when none is free.
  int Play(Sound& sound, float fromSecond, const Tone& tone);
  void Tune(int voice, const Tone& tone);
  void Stop(int voice);
  float PlayedSeconds(int voice) const;
  void SetPaused(bool isPaused);

 private:
  struct Closer {
    void operator()(void* context) const;  // its device, too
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
  std::vector<unsigned> _voices;  // their names at the device
  std::vector<bool> _isUsed;
  std::vector<Loaded> _loaded;
};

}  // namespace engine
