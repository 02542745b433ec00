// The four sounds of the daily challenge.
#pragma once

#include <map>

#include "features/daily/rules/app_state_sender.h"
#include "features/daily/rules/settings.h"

namespace ui {
class PlaybackController;
}

namespace daily {

class DailyChallengeSoundController {
 public:
  // Of two clips for one type the first counts. Throws std::invalid_argument when a type has none.
  DailyChallengeSoundController(const IDailyChallengeAppStateSender& game,
                                const std::vector<AudioData>& sounds, ui::PlaybackController& playback);

  void PlaySound(DailyChallengeSoundType type) const;  // while the player's switch is on
  void Click() const { PlaySound(DailyChallengeSoundType::Click); }

 private:
  const IDailyChallengeAppStateSender& _game;
  ui::PlaybackController& _playback;
  std::map<DailyChallengeSoundType, std::string> _clips;
};

}  // namespace daily
