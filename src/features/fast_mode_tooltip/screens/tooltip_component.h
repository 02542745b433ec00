// Counts the player's taps in a level, and lets the game window show the fast mode tooltip. Does nothing if
// fast mode isn't available.
#pragma once

#include <optional>

#include "core/settings/config_controller.h"
#include "features/fast_mode_tooltip/rules/fast_mode_tooltip_manager.h"
#include "game/flow/play/fast_mode.h"
#include "game/window/components/game_window_component.h"

namespace game {
class GameWindowController;
}

namespace fast_mode_tooltip {

class TooltipComponent final : public game::GameWindowComponentBase {
 public:
  struct Services {
    core::IDataProvider& Store;
    const core::IConfigController& Config;
    const game::FastModeHelper& FastMode;
  };
  TooltipComponent(game::GameWindowModel& window, Services services)
      : GameWindowComponentBase(window), _services(services) {}

  // Shows the tooltip without checking any conditions.
  void ShowTooltip();

 protected:
  void OnInitialize() override;

 private:
  game::GameWindowController& GameWindow() const;
  void OnCellClick(game::CellPosition position);
  bool TryShow();
  bool HasSpaceForTooltip() const;

  Services _services;
  std::optional<FastModeTooltipManager> _manager;
  base::Ref<engine::Node> _tooltipLayout;
};

}  // namespace fast_mode_tooltip
