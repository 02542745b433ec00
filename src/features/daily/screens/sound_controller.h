// Plays the daily challenge's four sounds.
#pragma once

#include <map>

#include "features/daily/host.h"
#include "features/daily/rules/settings.h"

namespace ui {
class PlaybackController;
}

namespace daily {

class DailyChallengeSoundController {
 public:
  // If a type has several clips, the first one is used. Throws std::invalid_argument if a type has no clip.
  DailyChallengeSoundController(const IDailyChallengeAppStateSender& game,
                                const std::vector<AudioData>& sounds, ui::PlaybackController& playback);

  void PlaySound(DailyChallengeSoundType type) const;  // does nothing if the player has turned sounds off
  void Click() const { PlaySound(DailyChallengeSoundType::Click); }

 private:
  const IDailyChallengeAppStateSender& _game;
  ui::PlaybackController& _playback;
  std::map<DailyChallengeSoundType, std::string> _clips;
};

}  // namespace daily
