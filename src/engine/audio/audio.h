// Sounds. "Is playing" follows the engine's clock, clip length / speed, so that finish callbacks come also
// without a sound device and with the stepped clock.
#pragma once

#include <memory>
#include <string>

#include "base/ref.h"

namespace engine {

class Engine;

// Plain PCM, mono or stereo, decoded when loaded.
class Sound : public base::Tracked {
 public:
  virtual ~Sound() = default;
  virtual float Seconds() const = 0;
};

class AudioSource : public base::Tracked {
 public:
  virtual ~AudioSource() = default;
  virtual void SetSound(Sound* sound) = 0;
  virtual Sound* GetSound() const = 0;
  virtual void Play(float delay = 0) = 0;
  virtual void Stop() = 0;
  virtual bool IsPlaying() const = 0;
  virtual void SetVolume(float volume) = 0;
  virtual float Volume() const = 0;
  virtual void SetSpeed(float speed) = 0;
  virtual void SetLoop(bool loops) = 0;
  virtual void SetMute(bool isMute) = 0;  // goes on silently
};

class Audio {
 public:
  explicit Audio(Engine& engine);
  ~Audio();
  std::unique_ptr<AudioSource> MakeSource();
  void Step();  // once a frame

 private:
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

}  // namespace engine
