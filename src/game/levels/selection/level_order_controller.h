// Determines which level order this player gets, if any, from "level_order" in the remote configuration.
#pragma once

#include "game/levels/packs/level_order_files.h"

namespace core {
class IConfigController;
}

namespace game {

class LevelDataUtils;

class LevelOrderController {
 public:
  LevelOrderController(const core::IConfigController& config, bool isAlwaysDisabled,
                       const LevelDataUtils& difficulties);
  game::LevelOrder LevelOrder() const { return _order; }

 private:
  game::LevelOrder _order = game::LevelOrder::Default;
};

}  // namespace game
