// Decides whether a player who declines a second chance has to confirm this.
#pragma once

#include "game/core/play/game_over_settings.h"

namespace core {
class IConfigController;
}

namespace game {

class AreYouSureController {
 public:
  // Reads the remote value "enabled_areusure" once.
  explicit AreYouSureController(const core::IConfigController& config);

  bool Enabled = false;
  // Returns false for the puzzle of the day and the Croco Quest.
  static bool IsSupported(const GameOverSettings& settings);
};

}  // namespace game
