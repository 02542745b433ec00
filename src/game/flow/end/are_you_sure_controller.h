// Decides whether players must confirm that they don't want a second chance after losing a level.
#pragma once

#include "game/core/play/game_over_settings.h"

namespace core {
class IConfigController;
}

namespace game {

class AreYouSureController {
 public:
  // Reads "enabled_areusure" from the remote configuration. Later changes have no effect.
  explicit AreYouSureController(const core::IConfigController& config);

  bool Enabled = false;
  static bool IsSupported(const GameOverSettings& settings);
};

}  // namespace game
