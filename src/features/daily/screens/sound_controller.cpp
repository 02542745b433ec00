#include "features/daily/screens/sound_controller.h"

#include <stdexcept>

#include "ui/sound/playback_controller.h"

namespace daily {

DailyChallengeSoundController::DailyChallengeSoundController(const IDailyChallengeAppStateSender& game,
                                                             const std::vector<AudioData>& sounds,
                                                             ui::PlaybackController& playback)
    : _game(game), _playback(playback) {
  for (const AudioData& sound : sounds) _clips.emplace(sound.Type, sound.Clip);
  for (const auto type : base::GetEnumValues<DailyChallengeSoundType>())
    if (!_clips.contains(type))
      throw std::invalid_argument("no sound clip for " + std::string(base::NameOf(type)));
}

void DailyChallengeSoundController::PlaySound(DailyChallengeSoundType type) const {
  if (_game.IsSound()) _playback.PlaySound(_clips.at(type));
}

}  // namespace daily
