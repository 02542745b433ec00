// Warns the player about the advertisement that precedes a level. Does nothing if no advertisement is ready,
// or if the player hasn't finished the tutorial of the current game mode.
#pragma once

#include "base/terms/game_terms.h"
#include "platform/ads/ads_manager.h"

namespace platform {

class AdWarningController {
 public:
  struct Game {
    std::function<bool(base::GameMode)> IsTutorialComplete;
    // Shows the warning for a moment, and then calls `whenClosed`.
    std::function<void(std::function<void()> whenClosed)> OpenWarning;
  };
  AdWarningController(const AdsManager& ads, Game game) : _ads(ads), _game(std::move(game)) {}

  // Returns false, and calls neither callback, if no warning is shown.
  bool TryShowAdWarning(std::string_view placement, std::function<void()> onClosed,
                        const std::function<void()>& onStart = {}) const;

 private:
  const AdsManager& _ads;
  Game _game;
};

}  // namespace platform
