// The scene that contains the main menu and all other screens outside of levels.
#pragma once

#include "app/scenes/scene_context.h"

namespace app {

class MenuSceneContext final : public BaseSceneContext {
 protected:
  void InitContainer() override;
  void OnUnload() override;

 private:
  bool OpenFirstWindow();
  // Returns false if only a native alert could be shown.
  bool ReportStartFailure();
  void ShowStartFailurePopup();
};

}  // namespace app
