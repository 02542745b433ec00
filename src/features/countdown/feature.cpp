/*
 * Makes the countdown animations available to the engine by name and puts the advertisement
 * controller, together with its configuration, among the project's services.
 */
#include "features/countdown/feature.h"

#include "core/settings/profiles.h"
#include "engine/scene/layout.h"
#include "features/countdown/game_inter_controller.h"
#include "features/countdown/screens/overlays.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/services/vard_app_controller.h"

namespace countdown {

void RegisterTypes(engine::Types& types) {
  // These strings are independent of the C++ names, so renaming a class leaves its registered name
  // unchanged.
  types.Add<GameInterAnimationV1>("GameInterAnimationV1");
  types.Add<GameInterAnimationV3>("GameInterAnimationV3");
  types.Add<GameInterAnimationV4>("GameInterAnimationV4");
  types.Add<Emotion3Animator>("Emotion3Animator");
  types.Add<Emotion4Animator>("Emotion4Animator");
  types.Add<Emotion5Animator>("Emotion5Animator");
}

void Bind(core::Binding& project) {
  // The controller is bound under its interface. Its configuration provider is bound while the
  // arguments are evaluated, so it has already read the remote configuration when the controller's
  // constructor runs.
  project.services.BindWithImplementation<game::IGameInterController>(std::make_unique<GameInterController>(
      GameInterController::Services{
          project.engine, project.Get<platform::VardAppController>(),
          project.Bind<GameInterConfigProvider>(project.Get<core::IConfigController>()),
          project.Get<platform::AdsSudokuManager>(), project.Get<core::GameProfileManager>()},
      engine::LoadRecord<GameInterAnimConfig>(project.engine, "config/countdown")));
}

}  // namespace countdown
