// Decides at startup whether the points that the player earns are animated. On tablets, they are never
// animated.
#pragma once

#include "core/settings/config_controller.h"
#include "game/window/window_features.h"

namespace score_animation {

class ScoreAnimationController final : public game::IScoreAnimationController {
 public:
  ScoreAnimationController(const core::IConfigController& config, bool isTablet);

  bool Enabled() const override { return _isEnabled; }
  void SetEnabled(bool isEnabled) { _isEnabled = isEnabled; }

 private:
  bool _isEnabled = false;
};

}  // namespace score_animation
