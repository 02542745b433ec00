// The story book's two sounds, from config/sounds/book.xml.
#pragma once

#include <optional>
#include <string>

#include "ui/sound/playback_controller.h"

namespace book {

// The click sound can be replaced for each object, but the flip sound is fixed.
class BookSounds {
 public:
  BookSounds(ui::PlaybackController& playback, const std::optional<std::string>& overrideClickSoundId)
      : _playback(playback), _click(overrideClickSoundId.value_or("EventsBookStoryClick")) {}

  void PlayClickSound() const { _playback.PlaySound(_click); }
  void PlayFlipAnimationSound() const { _playback.PlaySound(Flip); }
  void StopFlipAnimationSound() const { _playback.StopAllSounds(Flip); }

 private:
  static constexpr std::string_view Flip = "EventsBookStoryFlipAnimation";

  // Held by reference, so the playback controller must outlive this object. The click id is a copy
  // and has no such condition.
  ui::PlaybackController& _playback;
  std::string _click;
};

}  // namespace book
