// Base class for the animated parts of the croco quest's scene.
//
// When a clip reaches a cue, OnCue() is called with the cue's key. If it returns false, the event with this
// key is raised. If there is no such event, the key is used as the id of a sound to play.
#pragma once

#include "features/croco/screens/scene/scene_events.h"

namespace croco {

class AnimatedPiece : public engine::Component {
 public:
  using SoundPlayer = std::function<void(std::string_view id)>;
  void OnCreate() override;
  void SetSoundPlayer(SoundPlayer playSound) { _playSound = std::move(playSound); }

 protected:
  virtual bool OnCue(std::string_view key) = 0;  // returns false if it doesn't know the cue
  // Returns false if there is no such event.
  bool RaiseEvent(std::string_view eventKey, ClipVariation variation = {});
  void PlaySoundId(std::string_view id) const;

 private:
  SoundPlayer _playSound;
};

}  // namespace croco
