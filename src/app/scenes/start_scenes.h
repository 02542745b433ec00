// The first two scenes: an empty one until the player's consent is settled, and the loading screen, behind
// which everything gets ready.
#pragma once

#include "app/scenes/scene_context.h"
#include "ui/views/app_icon_views.h"
#include "ui/views/global_fade.h"

namespace app {

class GdprSceneContext final : public SceneContext {
 protected:
  void InitContainer() override;
};

class BootstrapSceneContext final : public BaseSceneContext {
 public:
  void Describe(engine::Fields& fields) override;  // windowsManager, loadingView, globalFade

 protected:
  void InitContainer() override;

 private:
  engine::Routine Load();
  void LoadNextScene();

  base::Ref<ui::LoadingView> _loadingView;
  base::Ref<ui::GlobalFade> _globalFade;
};

}  // namespace app
