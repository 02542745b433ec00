/*
 * Registers the tooltip's component types by name and adds a factory to the game window's
 * component list, which makes a separate TooltipComponent for each window model passed to it.
 */
#include "features/fast_mode_tooltip/feature.h"

#include "features/fast_mode_tooltip/screens/fast_mode_tooltip_controller.h"
#include "features/fast_mode_tooltip/screens/tooltip_component.h"
#include "game/window/components/game_window_components.h"

namespace fast_mode_tooltip {

void RegisterTypes(engine::Types& types) {
  types.Add<FastModeTooltipController>("FastModeTooltipController");
  types.Add<FastModeTooltipFitter>("FastModeTooltipFitter");
}

void Bind(core::Binding& project) {
  // Services holds references, so the project's objects must outlive the factory that captures
  // this copy.
  const TooltipComponent::Services services{project.Get<core::IDataProvider>(),
                                            project.Get<core::IConfigController>(),
                                            project.Get<game::FastModeHelper>()};
  project.Get<game::GameWindowFeatures>().Components.push_back([services](game::GameWindowModel& window) {
    return std::make_unique<TooltipComponent>(window, services);
  });
}

}  // namespace fast_mode_tooltip
