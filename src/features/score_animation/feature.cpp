#include "features/score_animation/feature.h"

#include "core/device/screen_utils.h"
#include "features/score_animation/rules/score_animation_controller.h"
#include "features/score_animation/screens/game_score_animation_component.h"
#include "game/window/components/game_window_components.h"

namespace score_animation {

void RegisterTypes(engine::Types& types) {
  types.Add<ScoreAnimationView>("ScoreAnimationView");
  types.Add<BarScoreAnimation>("BarScoreAnimation");
}

void Bind(core::Binding& project) {
  auto& controller = project.services.BindWithImplementation<game::IScoreAnimationController>(
      std::make_unique<ScoreAnimationController>(project.Get<core::IConfigController>(),
                                                 core::ScreenUtils::IsTablet()));
  const GameScoreAnimationComponent::Services services{.Controller = controller,
                                                       .Signals = project.Get<base::GlobalSignals>()};
  project.Get<game::GameWindowFeatures>().Components.push_back([services](game::GameWindowModel& window) {
    return std::make_unique<GameScoreAnimationComponent>(window, services);
  });
}

}  // namespace score_animation
