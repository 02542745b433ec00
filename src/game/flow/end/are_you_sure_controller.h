// Whether a player who turns the second chance down is asked once more before the level is lost.
#pragma once

#include "game/core/play/game_over_settings.h"

namespace core {
class IConfigController;
}

namespace game {

class AreYouSureController {
 public:
  // Reads "enabled_areusure" now and never again.
  explicit AreYouSureController(const core::IConfigController& config);

  bool Enabled = false;
  // Not for the puzzle of the day, nor for the croco quest.
  static bool IsSupported(const GameOverSettings& settings);
};

}  // namespace game
