// The scene outside of levels. What the player finds there depends on the game that they come from.
#pragma once

#include "app/scenes/scene_context.h"

namespace app {

class MenuSceneContext final : public BaseSceneContext {
 protected:
  void InitContainer() override;
  void OnUnload() override;

 private:
  bool OpenFirstWindow();
  void TellFailure();
};

}  // namespace app
